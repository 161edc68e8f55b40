#pragma once

#include "engine/draw/Screen.h"
#include "engine/scene/Component.h"

namespace game {

/// On a soldier, which has a sorting group: who stands further out covers who stands in the middle, so that nobody's
/// weapon hides his neighbour's face. Those who fight, or run through the other side's line, cover all others. A long
/// line has no room for everybody before its hero: the last ones wait behind him.
class StageOrder : public engine::Component {
public:
    /// Before all others for that many seconds of the game.
    void ToFront(float seconds);

    /// Only what is seen needs an order.
    void Created() override { SetEnabled(engine::Screen::IsSeen()); }
    void LateStep() override;

private:
    double m_InFrontUntil = 0;
};

}  // namespace game
