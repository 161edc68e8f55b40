#include "engine/event/EventComponent.h"

#include <algorithm>
#include <iterator>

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
    const std::int64_t now = Application::The().Clock().Frame();
    const auto later = std::ranges::find(m_Queue, now, &Fired::frame);  // fired earlier in this very frame
    std::vector<Fired> due(std::make_move_iterator(m_Queue.begin()), std::make_move_iterator(later));
    m_Queue.erase(m_Queue.begin(), later);
    for (Fired& fired : due) {
        const Event& event = *fired.event;
        const auto found = m_Subscribers.find(&typeid(event));
        if (found != m_Subscribers.end()) found->second->Call(fired.sender, fired.event);
        if (fired.event.use_count() == 1) ReferencePool::Release(std::move(fired.event));
    }
}

}  // namespace engine
