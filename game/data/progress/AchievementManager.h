#pragma once

#include "config/Enums.h"
#include "engine/scene/Component.h"

namespace game {

/// Unlocks achievements. Nothing is unlocked yet: this stands in for their conditions.
class AchievementManager : public engine::FrameworkComponent {
public:
    void Init() {}
    /// Checks all of that kind.
    void SetAchievement(config::AchievementCondition condition) {}
};

}  // namespace game
