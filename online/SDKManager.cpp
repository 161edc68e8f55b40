/*
 * Makes an Android store the current one when the component is created, and hands the game's
 * configuration whichever store is in use. Answers from the phone's side come in as text, are
 * split into a function name and its parameters, and go on to the current store's handler for a
 * login or a logout.
 */
#include "online/SDKManager.h"

#include <fmt/format.h>

#include "boot/log/Logger.h"
#include "online/store/AndroidSDK.h"
#include "runtime/entry/CustomGameEntry.h"

namespace online {

using boot::Logger;
using runtime::CustomGameEntry;

namespace {

struct SDKJsonData {
    std::string FunctionName;
    engine::Json SDKParams;
};

/// Nothing when it isn't one.
std::optional<SDKJsonData> Read(const std::string& text) {
    // An engine::Error from parsing or reading ends here as an empty result, so malformed text
    // doesn't throw into the caller.
    try {
        const engine::Json json = engine::Json::Parse(text);
        return SDKJsonData{json["FunctionName"].AsText(), json["SDKParams"]};
    } catch (const engine::Error&) {
        return {};
    }
}

}  // namespace

void SDKManager::Created() {
    Logger::Info("SDKManager Initialize");
    UseSDK(std::make_shared<AndroidSDK>());
}

void SDKManager::UseSDK(std::shared_ptr<SDKBase> sdk) {
    _sdk = std::move(sdk);
    auto& config = CustomGameEntry::GameConfig();
    // The parameter is empty after the move, so the configuration has to be given the member.
    config.SetPlatform(_sdk);
    config.SetCurrentChannelType();
}

bool SDKManager::IsSDKEnv() const {
    return CustomGameEntry::GameConfig().CurrentChannel != runtime::ClientType::Holmar;
}

void SDKManager::ThirdPart2Holmar(const std::string& json) {
    const auto message = Read(json);
    // Its text may hold a token: only its size and its purpose are logged.
    if (!message) {
        Logger::Error(fmt::format("jsonData is null !!:{} bytes", json.size()));
        return;
    }
    Logger::Info("Holmar 收到跨平台的回调 ：：： " + message->FunctionName);
    const engine::Json& params = message->SDKParams;
    if (message->FunctionName == "SDKLoginResult") {
        // Parameters that aren't text reach the store as an empty token, so it hears of the answer
        // all the same.
        _sdk->SDKLoginResult(params.IsText() ? params.AsText() : "");
    } else if (message->FunctionName == "SDKLogoutResult") {
        _sdk->SDKLogoutResult(params);
    } else {
        Logger::Error("func is null !!:" + message->FunctionName);
    }
}

}  // namespace online
