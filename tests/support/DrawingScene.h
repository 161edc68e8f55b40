#pragma once

#include <memory>

#include "engine/draw/DrawList.h"
#include "engine/text/TextLayout.h"

namespace tests {

/// Something of everything that can be drawn, in UI units around the centre: for the eye, for reference pictures and to
/// measure.
class DrawingScene {
public:
    DrawingScene();

    /// Turned and tinted paper figures, some with effects.
    void Crowd(engine::DrawList& list, int count, const engine::Rect& area, float seconds) const;
    /// A fan of cards that tilt in depth.
    void Cards(engine::DrawList& list, engine::Vector2 centre) const;
    /// One figure for each effect, with frames, fills, clips and masks below.
    void Effects(engine::DrawList& list, engine::Vector2 centre) const;
    /// Texts in both languages with every tag.
    void Texts(engine::DrawList& list, engine::Vector2 centre) const;

    std::shared_ptr<engine::Sprite> figure, card, board, coin;
};

/// From UI units to the world.
engine::Affine At(engine::Vector2 place, float degrees = 0, float scale = 1);

}  // namespace tests
