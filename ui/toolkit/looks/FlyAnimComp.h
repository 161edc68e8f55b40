#pragma once

#include <functional>
#include <string>

#include "engine/motion/Tween.h"
#include "ui/toolkit/lists/ItemGenerator.h"

namespace toolkit {

/// Card backs that fly from one place to another, one after the other, as when the discard pile becomes the draw pile.
class FlyAnimComp : public engine::Component {
public:
    engine::Ref<engine::Object> m_StartTf, m_EndTf;
    float m_Duration = 1;
    /// Milliseconds of game time between two of them.
    int m_Interval = 50;
    /// How their size changes on the way.
    engine::Curve m_ScaleCurve = engine::Curve::Through({{0, 0}, {1, 1}});
    engine::Ref<ItemGenerator> m_ItemGenerator;
    /// How far their way bends to the side.
    float controlPointHeight = 20;

    /// Which picture a flying card of the player has; the rules say so.
    static inline std::function<std::string()> CardBack = [] { return std::string("PokerBack_1"); };

    /// Ends when the last one has landed, or with this component. The set-up may dress each card before it leaves.
    engine::Task<> Play(int itemCount, ItemGenerator::Setup setupItemFunc = nullptr);

private:
    engine::Task<> SetupItem(engine::Ref<engine::Object> item, int index);
    engine::Tween MoveAlongBezierCurve(engine::Object& item) const;

    ItemGenerator::Setup _setupItemFunc;
};

}  // namespace toolkit
