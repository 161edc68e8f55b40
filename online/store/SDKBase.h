#pragma once

#include <functional>
#include <string>

#include "engine/core/Flow.h"
#include "engine/data/Json.h"
#include "runtime/saves/GameConfig.h"

namespace online {

/// What the game wants of the store that it was got from: the player's login, and what a phone's store gives besides.
class ISDK : public runtime::StorePlatform {
public:
    using TextCallback = std::function<void(const std::string& text)>;

    virtual void StartShock() = 0;
    virtual void Clipboard(const std::string& text) = 0;
    virtual engine::Task<> SDKInit() = 0;
    virtual void SetAppId(const std::string& appId) = 0;
    /// Logs the player in at the store. One of the two is called: with his token, or with why there is none.
    virtual void PreLogin(TextCallback succCallback, TextCallback failCallback) = 0;
    virtual void SDKLoginOut(std::function<void()> callback) = 0;
};

/// Base of the stores. By itself it is a store that knows the device and nobody else.
class SDKBase : public ISDK {
public:
    SDKBase();

    runtime::ClientType GetClientType() override;
    std::string AppId() const override { return m_AppId; }
    void SetAppId(const std::string& appId) override { m_AppId = appId; }
    bool InChina() const override { return true; }
    void ApplicationQuit() override {}

    void StartShock() override;
    /// Tells the player that it was copied.
    void Clipboard(const std::string& text) override;
    void PreLogin(TextCallback succCallback, TextCallback failCallback) override;
    void SDKLoginOut(std::function<void()> callback) override {}

    virtual std::string GetDeviceIdentifier() const;
    virtual std::string GetSDKName() const { return ""; }

    // What a phone's store answers later, by way of `SDKManager::ThirdPart2Holmar`
    virtual void SDKLoginResult(const std::string& userToken) {}
    virtual void SDKLogoutResult(const engine::Json& result) {}

protected:
    static void TellCopied();

    /// Of the login that waits for its answer; a newer one takes its place.
    TextCallback SDKLoginCallback, SDKLoginFailCallback;
    std::function<void()> SDKLoginOutCallback;

private:
    std::string m_AppId;
};

}  // namespace online
