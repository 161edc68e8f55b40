#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "boot/log/Logger.h"
#include "engine/core/Flow.h"
#include "engine/data/Json.h"
#include "engine/data/Record.h"
#include "engine/net/HttpClient.h"
#include "engine/scene/Component.h"
#include "online/ResponsePool.h"

namespace online {

/// Asks the game's own servers, which `WebApi` knows what for. They are reached by https, or by plain http on this
/// machine.
///
/// Whoever hears nothing for five seconds is told so. Once the player is logged in, the server is then asked, under the
/// same number, for the answer that got lost: it may still change what is known of the player.
class HttpRequestManager : public engine::FrameworkComponent {
public:
    /// 0: the server's answer, an object. 1: there is none, and why. -1: none in time; another call may follow.
    using HttpCallback = std::function<void(std::int32_t code, const engine::Json& answer)>;
    using TextCallback = std::function<void(const std::string& text)>;

    static constexpr int COMPENSATE_SECONDS = 5;
    static constexpr const char* compensate_request = "compensate_request";

    /// What came to nothing, so that the game server's answers don't wait for it.
    ResponsePool Responses;

    /// Whether there are any servers to ask.
    bool HasServer() const;
    /// Posts to the control server, where logins begin, or to the game server.
    void HttpPostRequest(const std::string& api, const engine::Json& jsonForm, HttpCallback httpCallback,
                         bool isConfigServerPost);
    void ClearRequestQueue() { Responses.Clear(); }
    std::string GetServerUrlByApi(const std::string& api, bool isConfigServerPost) const;

    /// Gets a text of any server. Both may be left out.
    void HttpGetRequest(const std::string& url, TextCallback succCallback, std::function<void()> failCallback);
    /// The same as a record. A text that is none has failed.
    template <class T>
    void HttpGetRequest(const std::string& url, std::function<void(const T&)> succCallback,
                        std::function<void()> failCallback) {
        const auto read = [succCallback, failCallback](const std::string& text) {
            T record;
            try {
                record = engine::FromJson<T>(engine::Json::Parse(text));
            } catch (const engine::Error& why) {
                boot::Logger::Error(why.what());
                if (failCallback) failCallback();
                return;
            }
            if (succCallback) succCallback(record);
        };
        HttpGetRequest(url, read, failCallback);
    }

private:
    /// What a post shares with the timer that watches it.
    struct CompensateStatus {
        std::string api;
        HttpCallback httpCallback;
        bool isConfigServerPost = false;
        std::int64_t requestId = 0;
        bool result = false;  ///< the caller was told something

        bool IsCompensation() const { return api == compensate_request; }
    };
    using StatusPtr = std::shared_ptr<CompensateStatus>;

    void Begin(const StatusPtr& status, const std::string& body);
    engine::Task<> Post(StatusPtr status, std::string body);
    engine::Task<> Compensate(StatusPtr status);
    engine::Task<> Get(std::string url, TextCallback succCallback, std::function<void()> failCallback);
    void TakeAnswer(CompensateStatus& status, const engine::HttpAnswer& answer);
    void Fail(CompensateStatus& status, const engine::Json& why);

    std::int32_t requestIdIncrease = 0;
};

}  // namespace online
