#pragma once

#include <memory>
#include <string>

#include "engine/scene/Component.h"
#include "online/store/IAchievementSDK.h"
#include "online/store/SDKBase.h"

namespace online {

/// The store that the game was got from: `CustomGameEntry::SDKManager().SDK()`.
class SDKManager : public engine::FrameworkComponent {
public:
    SDKBase& SDK() const { return *_sdk; }
    /// Null when the store has no achievements.
    IAchievementSDK* AchievementSDK() const { return dynamic_cast<IAchievementSDK*>(_sdk.get()); }
    /// The game logs in on its own form, as on phones.
    bool IsMobileSDK() const { return true; }
    /// There is a store at all.
    bool IsSDKEnv() const;

    /// From now on it is this one.
    void UseSDK(std::shared_ptr<SDKBase> sdk);

    /// The phone's side answers here: {"FunctionName": "SDKLoginResult", "SDKParams": the player's token}. What can't
    /// be read, or names something else than such an answer, is logged and dropped.
    void ThirdPart2Holmar(const std::string& json);

    void Created() override;

private:
    std::shared_ptr<SDKBase> _sdk;
};

}  // namespace online
