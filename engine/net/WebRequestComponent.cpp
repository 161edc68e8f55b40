/*
 * Hands queued web requests to agents and turns their reports into events. A request waits in a
 * list sorted by priority until `Step` finds a free agent, which then holds it until the helper
 * reports or the request is removed. Whether an agent is free is told by its `request` alone, so
 * that is set before the helper is called and cleared before the helper is reset.
 */
#include "engine/net/WebRequestComponent.h"

#include <algorithm>

#include "engine/core/Application.h"

namespace engine {

WebRequestComponent::WebRequestComponent() : m_Events(Get<EventComponent>()) {
    Get<HttpClient>();
}

int WebRequestComponent::AddWebRequest(const std::string& address, HttpBody body, Value userData,
                                       const std::string& tag, int priority) {
    Request request{++m_LastId, priority, address, tag, std::make_shared<WebRequestInfo>(), std::nullopt};
    request.info->userData = std::move(userData);
    if (auto* form = std::get_if<HttpForm>(&body)) request.info->form = std::move(*form);
    if (auto* raw = std::get_if<HttpBytes>(&body)) request.postData = std::move(raw->bytes);
    // Goes before the first request of strictly lower priority, hence behind its equals: a new 3
    // among 5, 3, 3, 0 lands just before the 0. If none is lower, it goes to the end.
    const auto behind =
        std::ranges::find_if(m_Waiting, [priority](const Request& other) { return other.priority < priority; });
    m_Waiting.insert(behind, std::move(request));
    return m_LastId;
}

bool WebRequestComponent::RemoveWebRequest(int serialId) {
    if (std::erase_if(m_Waiting, [serialId](const Request& each) { return each.id == serialId; })) return true;
    for (const auto& agent : m_Agents) {
        if (!agent->request || agent->request->id != serialId) continue;
        // Cleared before the reset, so that `End` ignores anything the helper still reports.
        agent->request.reset();
        if (agent->helper) agent->helper->Reset();
        return true;
    }
    return false;
}

void WebRequestComponent::Add(WebRequestAgentHelper& helper) {
    // The handlers below keep this pointer. It stays valid when `m_Agents` grows, because each
    // agent is allocated on its own.
    Agent* agent = m_Agents.emplace_back(std::make_unique<Agent>()).get();
    agent->helper = &helper;
    helper.AddWebRequestAgentHelperComplete(On(this, [this, agent](const std::shared_ptr<WebRequestComplete>& done) {
        End(*agent, &WebRequestSucceeded::bytes, done->bytes);
    }));
    helper.AddWebRequestAgentHelperError(On(this, [this, agent](const std::shared_ptr<WebRequestError>& error) {
        End(*agent, &WebRequestFailed::message, error->message);
    }));
}

// Ends the agent's request with an event of type T; `field` says which of its members takes the
// text.
template <class T>
void WebRequestComponent::End(Agent& agent, std::string T::*field, const std::string& text) {
    if (!agent.request) return;
    const Request request = std::move(*agent.request);
    // A moved-from optional still holds a value, so without this the agent would stay busy.
    agent.request.reset();
    auto event = ReferencePool::Acquire<T>();
    event->serialId = request.id;
    event->address = request.address;
    event->tag = request.tag;
    event->userData = request.info->userData;
    (*event).*field = text;
    m_Events.Fire(this, event);
    agent.helper->Reset();
}

void WebRequestComponent::Step() {
    for (const auto& agent : m_Agents) {
        if (m_Waiting.empty()) return;
        // An agent whose helper is gone is passed over, and the request stays for the others. A
        // free agent gets at most one request a frame, even if it reports at once.
        if (agent->request || !agent->helper) continue;
        agent->request = std::move(m_Waiting.front());
        m_Waiting.erase(m_Waiting.begin());
        // A copy: an agent may report inside the call, which ends the request.
        const Request next = *agent->request;
        // Set for any `HttpBytes`, even with no bytes in it, so an empty body is still posted. A
        // form travels in `info` and takes the other branch.
        if (next.postData) {
            agent->helper->Request(next.address, *next.postData, next.info);
        } else {
            agent->helper->Request(next.address, next.info);
        }
    }
}

}  // namespace engine
