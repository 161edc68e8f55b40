#pragma once

#include <string>
#include <string_view>

#include "engine/art/Drawing.h"

namespace engine {

/// Gathers drawings as SVG text. What is composed once, like a card or the scene of an event, is one text and becomes
/// one picture; a puppet's parts are each a text of their own.
class SvgPainter {
public:
    /// All widths of lines are multiplied by that: figures shown very large get finer lines.
    float lines = 1;
    bool hurt = false;  ///< crosses for eyes
    /// Writes nothing: for who wants to know whether something can be painted, and how large it is.
    bool isDry = false;

    /// Throws `Error` when the palette lacks a colour.
    void Paint(const Drawing& drawing, const Palette& palette);
    /// The outline with the paper rim around it, all in one colour.
    void PaintRim(const Drawing& drawing, const Palette& palette, std::string_view colour = "#FFFFFF",
                  float rim = Drawing::Rim);

    /// Everything until the matching `Leave` is moved, turned clockwise (degrees) and scaled.
    void Enter(Vector2 place, float turn = 0, Vector2 scale = {1, 1});
    void Leave();
    /// SVG of the caller's own: boards, frames.
    void Raw(std::string_view svg) {
        if (!isDry) m_Body += svg;
    }

    const std::string& Body() const { return m_Body; }
    /// The whole text for a picture of that part of the plane with `density` pixels a unit. The area is rounded up to
    /// whole pixels at its right and lower edge.
    std::string Document(const Rect& area, float density = 1) const;

private:
    template <class... Args>
    void Write(std::string_view format, const Args&... args);
    void PaintEye(const Drawing::Line& line, const Palette& palette);

    std::string m_Body;
};

}  // namespace engine
