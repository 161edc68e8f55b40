#include "online/HttpRequestManager.h"

#include "boot/log/Logger.h"
#include "engine/net/HttpClient.h"
#include "online/LogText.h"
#include "online/LoginManager.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/saves/GameConfig.h"
#include "runtime/time/TimeUtils.h"

namespace online {

using boot::Logger;
using runtime::CustomGameEntry;

std::string HttpRequestManager::GetServerUrlByApi(const std::string& api, bool isConfigServerPost) const {
    const auto& config = CustomGameEntry::GameConfig();
    return (isConfigServerPost ? config.ExportTestControlServerUrl() : config.ExportGameServerUrlInner()) + api;
}

void HttpRequestManager::HttpPostRequest(const std::string& api, const engine::Json& jsonForm,
                                         HttpCallback httpCallback, bool isConfigServerPost) {
    Logger::Info("入参: api: " + api + " json: " + TextForLog(jsonForm));
    const engine::Scope::Use inside(WhileAlive());
    engine::Detach(Post(api, jsonForm, std::move(httpCallback), isConfigServerPost));
}

engine::Task<> HttpRequestManager::Post(std::string api, engine::Json jsonForm, HttpCallback httpCallback,
                                        bool isConfigServerPost) {
    const std::string url = GetServerUrlByApi(api, isConfigServerPost);
    const std::int64_t requestId = runtime::TimeUtils::BeiJingTimeStampSeconds() + ++requestIdIncrease;
    engine::HttpRequest request = engine::HttpRequest::Post(url, jsonForm.Write());
    request.followRedirects = false;
    request.Header("Content-Type", "application/json;charset=utf-8");
    request.Header("token", CustomGameEntry::Get<LoginManager>().Token);
    request.Header("area", std::to_string(CustomGameEntry::GameConfig().currentServerNum()));
    request.Header("request-id", std::to_string(requestId));
    const engine::HttpAnswer answer = co_await engine::Ask(std::move(request));

    engine::Json json;
    if (answer.Ok() && answer.status < 300) {
        try {
            json = engine::Json::Parse(answer.bytes, api);
        } catch (const engine::Error& why) {
            Logger::Error(why.what());
        }
    }
    const bool isAnswer = json.IsObject();
    if (!answer.Ok()) Logger::Error(answer.error + ", url " + url);
    Logger::Debug("接口返回：" + api + "  " + TextForLog(json));
    if (!httpCallback) co_return;
    httpCallback(isAnswer ? 0 : 1, isAnswer ? json : engine::Json(answer.error));
}

}  // namespace online
