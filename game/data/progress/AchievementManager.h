#pragma once

#include <string>
#include <vector>

#include "config/rows/RuleRows.h"
#include "engine/core/Value.h"
#include "engine/scene/Component.h"
#include "online/store/IAchievementSDK.h"

namespace game {

/// Unlocks achievements at the player's store: `CustomGameEntry::Get<AchievementManager>()`. `AchievementData` has a
/// kind checked whenever it has counted something for it. A store without achievements unlocks none.
class AchievementManager : public engine::FrameworkComponent {
public:
    /// Before the store is asked for anything.
    void Init();
    /// Whether a kill by that buff counts as one by poison.
    bool HasBuffId(int buffId) const;

    /// Unlocks all of that kind whose conditions hold.
    void SetAchievement(config::AchievementCondition condition);
    void SetAchievement(const std::string& achievementId);
    /// Whether its condition holds now; false when there is no such achievement.
    bool CheckCondition(const std::string& achievementId) const;
    /// An empty sign is "==". False, and logged, for what is no sign.
    static bool Compare(int leftValue, int rightValue, const std::string& conditionSign);

    bool HasAchievedInSDK(const std::string& achievementId) const;
    /// Null when there is none.
    const config::Achievement_Config* GetAchievementCfg(const std::string& achievementId) const;
    bool IsTriggerNow(const std::string& achievementId) const;
    /// Locks them again, for tests of a store.
    void ClearAllAchievement();
    /// Null when the store has none.
    online::IAchievementSDK* AchievementSDK() const;

    void Created() override;

private:
    void Unlock(const config::Achievement_Config& row);
    /// The store can be asked now.
    engine::Value OnInitSuccess(const engine::Value& sender);

    std::vector<const config::Achievement_Config*> _poisonKillEnemy;
};

}  // namespace game
