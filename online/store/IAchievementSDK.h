#pragma once

#include <cstdint>
#include <string>

namespace online {

/// The achievements that a store keeps for its players. Not every store does.
class IAchievementSDK {
public:
    virtual ~IAchievementSDK() = default;
    virtual void InitAchievement() = 0;
    virtual void DestroyAchievement() = 0;
    virtual bool HasAchieved(const std::string& achievementId) = 0;
    virtual void SetAchievement(const std::string& achievementId) = 0;
    virtual std::int32_t GetAchievementStep(const std::string& achievementId) = 0;
    virtual void ClearAchievement(const std::string& achievementId) = 0;
    virtual void OnInitSuccess() = 0;
};

}  // namespace online
