/*
 * Logs the player in through the store's kit and reports to one of two callbacks. PreLogin keeps
 * the success callback in SDKLoginCallback, hands the other to the Login coroutine and doesn't
 * wait for it. Login turns what the kit throws into a text, so that a single branch at its end
 * decides the outcome.
 */
#include "online/store/TapTapWindowsSDK.h"

#include "boot/log/Logger.h"
#include "online/LoginManager.h"
#include "online/SDKManager.h"
#include "online/store/StoreSettings.h"
#include "runtime/entry/CustomGameEntry.h"

namespace online {

using boot::Logger;
using runtime::CustomGameEntry;

TapTapWindowsSDK::TapTapWindowsSDK(std::shared_ptr<Kit> kit) : m_Kit(std::move(kit)) {
    SetAppId(StoreSettings::The().TapTapWindowsAppId);
}

void TapTapWindowsSDK::PreLogin(TextCallback succCallback, TextCallback failCallback) {
    SDKLoginCallback = std::move(succCallback);
    const engine::Scope::Use inside(CustomGameEntry::Get<SDKManager>().WhileAlive());
    engine::Detach(Login(std::move(failCallback)));
}

// The callback comes by value, since the coroutine can outlive PreLogin's own parameter.
engine::Task<> TapTapWindowsSDK::Login(TextCallback failCallback) {
    co_await engine::NextFrame();
    std::string account, failure;
    try {
        if (!m_Kit) throw engine::Error("this build lacks the store's kit");
        std::vector<std::string> scopes(1, "public_profile");
        account = co_await m_Kit->Login(std::move(scopes));
    } catch (const Kit::CancelledByPlayer&) {
        failure = "用户取消登录";
    } catch (const std::exception& why) {
        failure = std::string("登录失败，出现异常：") + why.what();
    }
    // Both handlers write a text that isn't empty, even if what() is, so an empty one means
    // success.
    if (failure.empty()) {
        Logger::Info("登录成功");
        // Set before the callback runs, which may already read it.
        CustomGameEntry::Get<LoginManager>().openid = account;
        if (SDKLoginCallback) SDKLoginCallback(account);
    } else {
        Logger::Info(failure);
        if (failCallback) failCallback(failure);
    }
}

}  // namespace online
