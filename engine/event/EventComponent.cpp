#include "engine/event/EventComponent.h"

#include <algorithm>

#include "engine/core/Application.h"

namespace engine {

void EventComponent::Created() {
    m_Delivering = Application::The().During(Phase::Results, [this] { Deliver(); });
}

void EventComponent::Fire(Value sender, std::shared_ptr<Event> event) {
    if (!event) throw InvalidOperation("There is no event to fire");
    if (m_Delivering) m_Delivering->SetIdle(false);
    m_Queue.push_back({Application::The().Clock().Frame(), std::move(sender), std::move(event)});
}

void EventComponent::Deliver() {
    if (m_Queue.empty()) return m_Delivering->SetIdle(true);
    // What is fired meanwhile, or was earlier in this very frame, waits for the next one.
    const std::int64_t now = Application::The().Clock().Frame();
    const auto due = std::ranges::find(m_Queue, now, &Fired::frame) - m_Queue.begin();
    for (std::ptrdiff_t i = 0; i < due; ++i) {
        Fired fired = std::move(m_Queue[static_cast<std::size_t>(i)]);
        const Event& event = *fired.event;
        const auto found = m_Subscribers.find(&typeid(event));
        if (found != m_Subscribers.end()) found->second->Call(fired.sender, fired.event);
        if (fired.event.use_count() == 1) ReferencePool::Release(std::move(fired.event));
    }
    m_Queue.erase(m_Queue.begin(), m_Queue.begin() + due);
}

}  // namespace engine
