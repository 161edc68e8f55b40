#pragma once

#include "online/store/IAchievementSDK.h"
#include "online/store/SDKBase.h"

namespace online {

/// The Steam client. This build reaches none: its players log in with the token of the settings, and nothing is
/// unlocked.
class SteamWindowsSDK : public SDKBase, public IAchievementSDK {
public:
    SteamWindowsSDK();

    runtime::ClientType GetClientType() override { return runtime::ClientType::Steam; }
    bool InChina() const override { return false; }
    engine::Task<> SDKInit() override;
    void StartShock() override;
    void PreLogin(TextCallback succCallback, TextCallback failCallback) override;
    void SDKLoginResult(const std::string& userToken) override;
    void SDKLoginOut(std::function<void()> callback) override { SDKLoginOutCallback = std::move(callback); }
    void DoSDKLogoutResult(const std::string& result);

    void InitAchievement() override {}
    void DestroyAchievement() override {}
    bool HasAchieved(const std::string&) override { return false; }
    void SetAchievement(const std::string&) override {}
    std::int32_t GetAchievementStep(const std::string&) override { return 0; }
    void ClearAchievement(const std::string&) override {}
    void OnInitSuccess() override {}

    void GetCurrentGameLanguage() {}
    void SeverNeedData() {}
    engine::Task<> InitSteamSDK();
    /// Takes the application's number from "steam_appid.txt", if that is there.
    engine::Task<> LoadSteamAppid();
    /// The code of a language that the store calls by that name, or nothing. As long as the player hasn't chosen one,
    /// the game speaks it too, if it can; else English.
    static std::string TransferLanguage(const std::string& str);

private:
    bool _sdkInit = false;
};

/// Part of scenes that are made for that client.
struct SteamManager : engine::Component {
    static constexpr bool Initialized = false;
};

}  // namespace online
