#include "game/battle/stage/StageOrder.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Application.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Parts.h"

namespace game {

void StageOrder::ToFront(float seconds) {
    m_InFrontUntil = std::max(m_InFrontUntil, engine::Application::The().Clock().Time() + seconds);
}

void StageOrder::LateStep() {
    constexpr int front = 20;
    constexpr float hero = 6.2f;  // from here on outwards
    auto* group = Owner().Get<engine::SortingGroup>();
    if (!group) return;
    const float x = Owner().WorldPosition().x;
    const bool isAbroad = x * Owner().Scale().x < 0;  // soldiers of the left side are mirrored
    const bool isFirst = isAbroad || engine::Application::The().Clock().Time() < m_InFrontUntil;
    const bool isBehindHero = std::abs(x) > hero;
    group->order = isFirst ? front + 1 : isBehindHero ? 0 : 1 + static_cast<int>(std::abs(x));
}

static const engine::PlainParts<StageOrder> Known;

}  // namespace game
