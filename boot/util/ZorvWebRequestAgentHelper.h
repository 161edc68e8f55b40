#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/core/HandlerList.h"
#include "engine/data/Record.h"
#include "engine/net/WebRequestComponent.h"

namespace boot {

/// The state that the game's servers put into their answers; 200 is success.
struct NetData {
    RECORD(NetData);
    FIELD(std::int32_t, code);
    FIELD(std::string, msg);
};

/// Headers of a request, sent in this order. As the user data of a request they are sent with it.
using WebRequestHeader = engine::Boxed<engine::HttpFields>;

/// Performs the framework's web requests, one at a time, and tells an answer that holds an error state of the server
/// from a good one. Several of them work side by side.
class ZorvWebRequestAgentHelper : public engine::WebRequestAgentHelper {
public:
    void AddWebRequestAgentHelperComplete(CompleteHandler handler) override { m_Complete.Add(std::move(handler)); }
    void RemoveWebRequestAgentHelperComplete(const CompleteHandler& handler) override { m_Complete.Remove(handler); }
    void AddWebRequestAgentHelperError(ErrorHandler handler) override { m_Error.Add(std::move(handler)); }
    void RemoveWebRequestAgentHelperError(const ErrorHandler& handler) override { m_Error.Remove(handler); }

    void Request(const std::string& webRequestUri, const engine::Value& userData) override;
    void Request(const std::string& webRequestUri, const std::string& postData, const engine::Value& userData) override;
    void Reset() override;
    void Dispose() override;

    void Step() override;
    void Destroyed() override { Dispose(); }

private:
    void Send(engine::HttpRequest request, const engine::Value& userData);

    std::shared_ptr<engine::HttpCall> m_HolmarWebRequest;
    engine::HandlerList<void(const std::shared_ptr<engine::WebRequestComplete>&)> m_Complete;
    engine::HandlerList<void(const std::shared_ptr<engine::WebRequestError>&)> m_Error;
    bool m_Disposed = false;
};

}  // namespace boot
