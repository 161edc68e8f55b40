#include "engine/event/EventComponent.h"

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
    const std::int64_t now = Application::The().Clock().Frame();
    std::size_t count = 0;
    // What was fired in this very frame stays, be it earlier or by these handlers.
    for (; count < m_Queue.size() && m_Queue[count].frame < now; ++count) {
        Fired fired = std::move(m_Queue[count]);
        const Event& event = *fired.event;
        const auto found = m_Subscribers.find(&typeid(event));
        if (found != m_Subscribers.end()) found->second->Call(fired.sender, fired.event);
        if (fired.event.use_count() == 1) ReferencePool::Release(std::move(fired.event));
    }
    m_Queue.erase(m_Queue.begin(), m_Queue.begin() + static_cast<std::ptrdiff_t>(count));
    m_Delivering->SetIdle(m_Queue.empty());
}

}  // namespace engine
