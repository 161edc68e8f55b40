#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/HandlerList.h"
#include "engine/core/Value.h"
#include "engine/event/EventComponent.h"
#include "engine/net/HttpClient.h"
#include "engine/scene/Object.h"

namespace engine {

/// What an agent is given with a request: the form to post, if there is one, and the caller's own data.
struct WebRequestInfo : Shared {
    std::optional<HttpForm> form;
    Value userData;
};

/// What an agent reports: the answer's bytes, or why there are none.
struct WebRequestComplete : Reference {
    std::string bytes;
    void Clear() override { *this = {}; }
};
struct WebRequestError : Reference {
    std::string message;
    void Clear() override { *this = {}; }
};

/// Performs web requests for the component, one at a time. It reports each of them once,
/// as complete or as an error, and is then reset.
class WebRequestAgentHelper : public Component {
public:
    using CompleteHandler = Handler<void(const std::shared_ptr<WebRequestComplete>&)>;
    using ErrorHandler = Handler<void(const std::shared_ptr<WebRequestError>&)>;

    virtual void AddWebRequestAgentHelperComplete(CompleteHandler handler) = 0;
    virtual void RemoveWebRequestAgentHelperComplete(const CompleteHandler& handler) = 0;
    virtual void AddWebRequestAgentHelperError(ErrorHandler handler) = 0;
    virtual void RemoveWebRequestAgentHelperError(const ErrorHandler& handler) = 0;
    /// GET, or POST of the form that the user data (a `WebRequestInfo`) holds.
    virtual void Request(const std::string& webRequestUri, const Value& userData) = 0;
    virtual void Request(const std::string& webRequestUri, const std::string& postData, const Value& userData) = 0;
    virtual void Reset() = 0;
    virtual void Dispose() = 0;
};

struct WebRequestEvent : Event {
    int serialId = 0;
    std::string address, tag;
    Value userData;
    void Clear() override { *this = {}; }
};
struct WebRequestSucceeded : WebRequestEvent {
    std::string bytes;
    void Clear() override { *this = {}; }
};
struct WebRequestFailed : WebRequestEvent {
    std::string message;
    void Clear() override { *this = {}; }
};

/// Queues web requests for its agents; without an agent they wait. Higher priorities go first, and of these the older.
/// Each request ends in one event of a later frame, unless it is removed.
class WebRequestComponent : public FrameworkComponent {
public:
    WebRequestComponent();

    /// Makes one more agent of that class; requests run side by side on as many as there are.
    template <class T>
    T& AddAgent() {
        T& agent = Object::Create("Web Request Agent - " + std::to_string(m_Agents.size()), &Owner()).Add<T>();
        Add(agent);
        return agent;
    }

    /// The serial id, from 1 on.
    int AddWebRequest(const std::string& address, HttpBody body = {}, Value userData = {}, const std::string& tag = "",
                      int priority = 0);
    /// Ends a request, which then fires no event. False when it is over or never was.
    bool RemoveWebRequest(int serialId);

    void Step() override;

private:
    struct Request {
        int id, priority;
        std::string address, tag;
        std::shared_ptr<WebRequestInfo> info;
        std::optional<std::string> postData;
    };
    struct Agent {
        Ref<WebRequestAgentHelper> helper;
        std::optional<Request> request;
    };

    void Add(WebRequestAgentHelper& helper);
    template <class T>
    void End(Agent& agent, std::string T::*field, const std::string& text);

    EventComponent& m_Events;
    int m_LastId = 0;
    std::vector<Request> m_Waiting;  // in the order in which they go
    std::vector<std::unique_ptr<Agent>> m_Agents;
};

}  // namespace engine
