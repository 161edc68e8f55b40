#pragma once

#include <cstdint>
#include <memory>

#include "engine/ui/Graphic.h"

namespace engine {

/// The other things that screens are made of besides boards, cut to the size of the element: title bars, ribbons,
/// dotted lines, tails of speech boards, and grounds.
class Cutout : public Graphic {
public:
    enum class Shape {
        Valance,  ///< the title bar of a screen, with scallops below its rectangle
        Ribbon,   ///< a title; its tails hang out on both sides
        Rule,     ///< a dotted line between groups
        Tail,     ///< of a speech board: its root is the side opposite to where it points
        Tag,      ///< a pennant with a tick: something was chosen
        Felt,     ///< the card table
        Rays,     ///< behind one thing to admire
    };

    Cutout() { catchesPointer = false; }

    Shape shape = Shape::Ribbon;
    /// All else lies on it, and nobody touches what it covers.
    bool IsGround() const { return shape == Shape::Felt || shape == Shape::Rays; }
    /// For tails: where the tip is, from 0, 0 at the lower left to 1, 1.
    Vector2 tip{0.5f, 0};
    /// The colour of lower edges, tails and stripes.
    Color second = Color::Hex(0xCDB78E);

    void Draw(DrawList& list) override;
    void CopyTo(engine::Object& other) const override;

private:
    void DrawGround(DrawList& list) const;
    std::shared_ptr<Sprite> Sheet(Vector2 size, Rect& around) const;

    Vector2 m_Size, m_Cut;       // as it is, and that of its picture
    std::int64_t m_Changed = 0;  // the frame in which its size last did
};

}  // namespace engine
