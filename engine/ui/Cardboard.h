#pragma once

#include <memory>
#include <string>

#include "engine/draw/DrawList.h"

namespace engine {

/// How a piece of cardboard looks: a flat face in an ink line, a darker lower edge, a light stroke, a shadow.
/// Buttons, panels, fields and bars are all made of it. Its measures are UI units.
struct Cardboard {
    Color face = Color::Hex(0xFFF3D6);
    Color edge = Color::Hex(0xCDB78E);
    Color ink = Ink;
    float radius = 18;
    float line = 5;
    float thickness = 9;  ///< of the edge below the face; 0: a flat shape
    bool light = true;
    bool shadow = true;
    bool dashed = false;  ///< flat, with a line in strokes: an empty place

    bool operator==(const Cardboard&) const = default;

    /// `lift` raises the face above its place: the edge grows by as much, so the lower end stays where it is.
    void Draw(DrawList& list, const Affine& world, const Rect& face, const Look& look, float lift = 0) const;

private:
    std::shared_ptr<Sprite> Sheet(Vector2 size, float thickness) const;
};

}  // namespace engine
