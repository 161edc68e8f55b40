#pragma once

#include <functional>

#include "engine/core/Flow.h"

namespace game {

/// The moments of a fight at which abilities answer, and the exchange of two front soldiers.
struct GameBattleBuffLogic {
    /// The player's hero, or the enemy's.
    static bool CheckPlayerOrEnemyDie();

    /// Both heroes hear how the points compare: before it counts, and when it does.
    static engine::Task<> BeforeCardPointResultEvent();
    static engine::Task<> CardPointResultEvent();
    /// Each soldier has come into the field; the enemy's last one is told first, the player's front one last.
    static engine::Task<> FireBattleCreateMonsterEvent();

    /// One exchange between those who stand in front. `onBlow` hears the end of each blow and of each wound.
    static engine::Task<> OnAttackLogic(std::function<void()> onBlow);
};

}  // namespace game
