#pragma once

#include "online/store/IAchievementSDK.h"

namespace online {

/// For stores without achievements: each request is a line in the log, and nothing is ever unlocked.
class LocalAchievement : public IAchievementSDK {
public:
    void InitAchievement() override;
    void DestroyAchievement() override;
    bool HasAchieved(const std::string& achievementId) override;
    void SetAchievement(const std::string& achievementId) override;
    std::int32_t GetAchievementStep(const std::string& achievementId) override;
    void ClearAchievement(const std::string& achievementId) override;
    /// Tells the game, the first time only, that achievements can be asked for.
    void OnInitSuccess() override;

private:
    bool _bInited = false;
};

}  // namespace online
