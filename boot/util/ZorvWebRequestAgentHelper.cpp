#include "boot/util/ZorvWebRequestAgentHelper.h"

#include <fmt/format.h>

#include "engine/core/Application.h"
#include "engine/core/Log.h"
#include "engine/data/Text.h"

namespace boot {

using engine::HttpRequest;
using engine::Log;
using engine::LogLevel;

namespace {

/// The error that a server reports inside a good answer; empty when there is none.
std::string ErrorIn(const std::string& text) {
    if (text.size() > HttpRequest::MostTextBytes) return {};  // a picture, or nothing that anybody wants to read
    if (text.find("code") == std::string::npos || text.find("msg") == std::string::npos) return {};
    NetData data;
    try {
        const engine::Json json = engine::Json::Parse(text);
        if (!json.IsObject()) return {};
        data = engine::FromJson<NetData>(json);
    } catch (const engine::Error&) {
        return {};  // not that kind of answer
    }
    return data.code == 200 ? "" : fmt::format("code:{} msg:{}", data.code, data.msg);
}

template <class T, class List>
void Report(List& handlers, std::string T::*field, const std::string& text) {
    const auto report = engine::ReferencePool::Acquire<T>();
    (*report).*field = text;
    for (const auto& handler : handlers.Snapshot()) handler(report);
    engine::ReferencePool::Release(report);
}

}  // namespace

void ZorvWebRequestAgentHelper::Request(const std::string& webRequestUri, const engine::Value& userData) {
    const auto* info = userData.Find<engine::WebRequestInfo>();
    const bool isPost = info && info->form;
    Send(isPost ? HttpRequest::Post(webRequestUri, *info->form) : HttpRequest::Get(webRequestUri), userData);
}

void ZorvWebRequestAgentHelper::Request(const std::string& webRequestUri, const std::string& postData,
                                        const engine::Value& userData) {
    Send(HttpRequest::Post(webRequestUri, engine::ValidUtf8(postData)), userData);
}

void ZorvWebRequestAgentHelper::Send(HttpRequest request, const engine::Value& userData) {
    if (m_Complete.Empty() || m_Error.Empty()) {
        Log::Write(LogLevel::Fatal, "Web request agent helper handler is invalid.");
        return;
    }
    const auto* info = userData.Find<engine::WebRequestInfo>();
    if (const auto* header = info ? info->userData.Find<WebRequestHeader>() : nullptr) {
        std::string names = "headers:";
        for (const auto& [name, value] : header->value) {
            request.Header(name, value);
            names += name + "\n";  // values are secrets: tokens, identities
        }
        Log::Write(LogLevel::Debug, names);
    }
    request.mostBytes = 16 << 20;  // pictures come this way, too
    request.mostSeconds = 0;
    m_HolmarWebRequest = engine::Get<engine::HttpClient>().Send(std::move(request));
}

void ZorvWebRequestAgentHelper::Step() {
    if (!m_HolmarWebRequest || !m_HolmarWebRequest->Done()) return;
    const auto request = std::exchange(m_HolmarWebRequest, nullptr);
    const engine::HttpAnswer& answer = request->Answer();
    const std::string error = answer.Ok() ? ErrorIn(answer.bytes) : answer.error;
    if (error.empty()) {
        Report(m_Complete, &engine::WebRequestComplete::bytes, answer.bytes);
    } else {
        Report(m_Error, &engine::WebRequestError::message, error);
    }
}

void ZorvWebRequestAgentHelper::Reset() {
    if (const auto request = std::exchange(m_HolmarWebRequest, nullptr)) request->Release();
}

void ZorvWebRequestAgentHelper::Dispose() {
    if (std::exchange(m_Disposed, true)) return;
    Reset();
}

}  // namespace boot
