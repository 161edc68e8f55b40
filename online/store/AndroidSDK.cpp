#include "online/store/AndroidSDK.h"

#include <cstdint>
#include <utility>
#include <vector>

#include "boot/log/Logger.h"
#include "online/LoginManager.h"
#include "online/store/StoreSettings.h"
#include "runtime/entry/CustomGameEntry.h"

namespace online {

using boot::Logger;

AndroidSDK::AndroidSDK() {
    SetAppId(StoreSettings::The().LoginAppId);
    Logger::Info("AndroidSDK Initialize");
    _androidLogic = boot::AndroidJava::Make("game.brimtal.SDKActivity");
}

bool AndroidSDK::CallNative(const std::string& methodName, const boot::AndroidJavaObject::Args& args) {
    if (_androidLogic) {
        _androidLogic->CallStatic(methodName, args);
    } else {
        Logger::Error("_androidLogic is null");
    }
    return _androidLogic != nullptr;
}

void AndroidSDK::StartShock() {
    if (!runtime::GameConfig::SettingData::IsVibrateOn()) return;
    Logger::Info("StartShock");
    // Milliseconds of rest and of shaking in turn, and no repeat
    const auto pattern = std::make_shared<engine::Boxed<std::vector<std::int64_t>>>(std::vector<std::int64_t>{0, 20});
    CallNative("StartVibrator", {pattern, -1});
}

void AndroidSDK::Clipboard(const std::string& text) {
    if (CallNative("JavaCopy", {text})) TellCopied();
}

void AndroidSDK::PreLogin(TextCallback succCallback, TextCallback failCallback) {
    SDKLoginCallback = std::move(succCallback);
    SDKLoginFailCallback = std::move(failCallback);
    Logger::Debug("PreLogin For AndroSDK");
    CallNative("doLoginTrevan");
}

void AndroidSDK::SDKLoginResult(const std::string& userToken) {
    const auto succeeded = std::exchange(SDKLoginCallback, nullptr);
    const auto failed = std::exchange(SDKLoginFailCallback, nullptr);
    if (userToken.empty()) {
        Logger::Error("The store answered the login without a token");
        if (failed) failed("");
    } else if (succeeded) {
        succeeded(userToken);
    }
}

void AndroidSDK::SDKLogoutResult(const engine::Json&) {
    runtime::CustomGameEntry::Get<LoginManager>().LoginOut(false);
}

}  // namespace online
