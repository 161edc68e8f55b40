#include "online/HttpRequestManager.h"

#include <algorithm>
#include <array>
#include <string_view>

#include <fmt/format.h>

#include "online/ErrorLogger.h"
#include "online/LogText.h"
#include "online/LoginManager.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/saves/GameConfig.h"
#include "runtime/time/TimeUtils.h"

namespace online {

using boot::Logger;
using engine::Json;
using engine::Task;
using runtime::CustomGameEntry;

namespace {

/// Their answers change nothing that others depend on.
constexpr std::array<std::string_view, 8> NotEnqueueApi{"channels_login",    "login",
                                                        "query_lamp_notice", "get_cross_world_dialog",
                                                        "get_friend_speak",  "get_alliance_chat",
                                                        "get_world_dialog",  "report_exception"};

/// Nobody reports that reports fail.
std::string MarkOf(const std::string& api) {
    return api == "report_exception" ? ErrorLogger::BAN_REPORT : "";
}

}  // namespace

bool HttpRequestManager::HasServer() const {
    return !GetServerUrlByApi("", true).empty() && !GetServerUrlByApi("", false).empty();
}

std::string HttpRequestManager::GetServerUrlByApi(const std::string& api, bool isConfigServerPost) const {
    const auto& config = CustomGameEntry::GameConfig();
    return (isConfigServerPost ? config.ExportTestControlServerUrl() : config.ExportGameServerUrlInner()) + api;
}

// Posts -------------------------------------------------------------------------------------------------------------

void HttpRequestManager::HttpPostRequest(const std::string& api, const Json& jsonForm, HttpCallback httpCallback,
                                         bool isConfigServerPost) {
    Logger::Info("入参: api: " + api + " json: " + TextForLog(jsonForm));
    const std::int64_t requestId = runtime::TimeUtils::BeiJingTimeStampSeconds() + ++requestIdIncrease;
    if (!isConfigServerPost && std::ranges::count(NotEnqueueApi, api) == 0) Responses.Await(requestId, api);
    const CompensateStatus status{api, std::move(httpCallback), isConfigServerPost, requestId};
    Begin(std::make_shared<CompensateStatus>(status), jsonForm.Write());
}

void HttpRequestManager::Begin(const StatusPtr& status, const std::string& body) {
    const engine::Scope::Use inside(WhileAlive());
    Detach(Post(status, body));
    Detach(Compensate(status));
}

Task<> HttpRequestManager::Post(StatusPtr status, std::string body) {
    engine::HttpRequest request =
        engine::HttpRequest::Post(GetServerUrlByApi(status->api, status->isConfigServerPost), std::move(body));
    request.followRedirects = false;
    request.Header("Content-Type", "application/json;charset=utf-8");
    request.Header("token", CustomGameEntry::Get<LoginManager>().Token);
    request.Header("area", std::to_string(CustomGameEntry::GameConfig().currentServerNum()));
    request.Header("request-id", std::to_string(status->requestId));
    const engine::HttpAnswer answer = co_await engine::Ask(std::move(request));
    TakeAnswer(*status, answer);
}

void HttpRequestManager::TakeAnswer(CompensateStatus& status, const engine::HttpAnswer& answer) {
    if (!answer.Ok()) {
        Logger::Error(fmt::format("{}{}, url {}", MarkOf(status.api), answer.error,
                                  GetServerUrlByApi(status.api, status.isConfigServerPost)));
        if (!status.result || status.IsCompensation()) Fail(status, answer.error);
        return;
    }
    Json fields;
    fields.Set("requestId", status.requestId);
    fields.Set("isConfigServerPost", status.isConfigServerPost);
    fields.Set("api", status.api);
    if (answer.status > 300) {
        Fail(status, fields);
    } else if (answer.status >= 200 && answer.status < 300 && (!status.result || status.IsCompensation())) {
        Json json;
        try {
            json = Json::Parse(answer.bytes, status.api);
        } catch (const engine::Error& why) {
            Logger::Error(MarkOf(status.api) + why.what());
        }
        Logger::Debug("接口返回：" + status.api + "  " + TextForLog(json));
        if (!json.IsObject()) {
            Fail(status, fields);
            return;
        }
        status.result = true;
        for (const auto& [name, value] : fields.AsObject()) json.Set(name, value);
        status.httpCallback(0, json);
    }
}

void HttpRequestManager::Fail(CompensateStatus& status, const Json& why) {
    // While the server is asked a second time, it may still answer.
    if (!status.result || status.IsCompensation()) Responses.GiveUp(status.requestId);
    status.result = true;
    status.httpCallback(1, why);
}

Task<> HttpRequestManager::Compensate(StatusPtr status) {
    co_await engine::Delay(COMPENSATE_SECONDS * 1000, engine::TimeKind::Real);
    if (std::exchange(status->result, true)) co_return;
    const bool asksAgain = !status->IsCompensation() && CustomGameEntry::Get<LoginManager>().IsLogin();
    if (!asksAgain) Responses.GiveUp(status->requestId);
    status->httpCallback(-1, Json::Object());
    if (!asksAgain) co_return;
    Logger::Error("网络异常，发送补偿消息 compensate_request");
    auto again = std::make_shared<CompensateStatus>(*status);
    again->api = compensate_request;
    again->result = false;
    Begin(again, "");
}

// Anything else -----------------------------------------------------------------------------------------------------

void HttpRequestManager::HttpGetRequest(const std::string& url, TextCallback succCallback,
                                        std::function<void()> failCallback) {
    const engine::Scope::Use inside(WhileAlive());
    Detach(Get(url, std::move(succCallback), std::move(failCallback)));
}

Task<> HttpRequestManager::Get(std::string url, TextCallback succCallback, std::function<void()> failCallback) {
    constexpr std::string_view Mark = "\xEF\xBB\xBF";  // of UTF-8, which some servers put in front
    engine::HttpRequest request = engine::HttpRequest::Get(url);
    const engine::HttpAnswer answer = co_await engine::Ask(std::move(request));
    Logger::Info("url:" + url.substr(0, url.find('?')));  // a query may name somebody
    if (!answer.Ok()) {
        Logger::Error(answer.error);
        if (failCallback) failCallback();
        co_return;
    }
    if (succCallback) succCallback(answer.bytes.starts_with(Mark) ? answer.bytes.substr(Mark.size()) : answer.bytes);
}

}  // namespace online
