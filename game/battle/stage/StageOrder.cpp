#include "game/battle/stage/StageOrder.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Application.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Parts.h"

namespace game {

void StageOrder::ToFront(float seconds) {
    m_InFrontUntil = std::max(m_InFrontUntil, engine::Application::The().Clock().Time() + seconds);
}

void StageOrder::LateStep() {
    constexpr int front = 20;
    auto* group = Owner().Get<engine::SortingGroup>();
    if (!group) return;
    const float x = Owner().WorldPosition().x;
    const bool isAbroad = x * Owner().Scale().x < 0;  // soldiers of the left side are mirrored
    const bool isFirst = isAbroad || engine::Application::The().Clock().Time() < m_InFrontUntil;
    group->order = 1 + (isFirst ? front : std::min(static_cast<int>(std::abs(x)), front - 2));
}

static const engine::PlainParts<StageOrder> Known;

}  // namespace game
