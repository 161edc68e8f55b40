#pragma once

#include <cstdint>
#include <memory>
#include <typeinfo>
#include <unordered_map>
#include <vector>

#include "engine/core/HandlerList.h"
#include "engine/core/Log.h"
#include "engine/core/Reference.h"
#include "engine/scene/Component.h"

namespace engine {

class Turn;

/// Base of framework events. Take one from the `ReferencePool`, fill it, fire it:
///
///     auto event = ReferencePool::Acquire<FormOpened>();
///     event->form = form;
///     events.Fire(this, event);
class Event : public Reference {};

/// Framework events: what is fired arrives a frame later, after the results of that frame, at those who subscribed to
/// the event's class. Compare the event bus, which calls at once.
///
/// Whoever keeps the event shares its ownership; one that nobody kept goes back to the pool after its delivery. An
/// error of one handler is logged and keeps the event from no other.
class EventComponent : public FrameworkComponent {
public:
    /// Handlers take (sender, event), or only the sender, or nothing: void OnOpened(const Value& sender,
    /// const std::shared_ptr<FormOpened>& event).
    template <class T>
    using HandlerOf = Handler<void(const Value&, const std::shared_ptr<T>&)>;

    /// A handler that is subscribed already stays where it is.
    template <std::derived_from<Event> T>
    void Subscribe(HandlerOf<T> handler) {
        auto& known = m_Subscribers[&typeid(T)];
        if (!known) known = std::make_unique<SubscribersOf<T>>();
        auto& handlers = static_cast<SubscribersOf<T>&>(*known).handlers;
        if (!handlers.Has(handler)) handlers.Add(std::move(handler));
    }
    template <std::derived_from<Event> T>
    void Unsubscribe(const HandlerOf<T>& handler) {
        const auto found = m_Subscribers.find(&typeid(T));
        if (found != m_Subscribers.end()) static_cast<SubscribersOf<T>&>(*found->second).handlers.Remove(handler);
    }
    template <std::derived_from<Event> T>
    bool IsSubscribed(const HandlerOf<T>& handler) const {
        const auto found = m_Subscribers.find(&typeid(T));
        return found != m_Subscribers.end() &&
               static_cast<const SubscribersOf<T>&>(*found->second).handlers.Has(handler);
    }
    /// Whether anybody has ever subscribed to it. Else the event need not be made.
    template <std::derived_from<Event> T>
    bool IsKnown() const {
        return m_Subscribers.contains(&typeid(T));
    }

    /// Queues it for the next frame.
    void Fire(Value sender, std::shared_ptr<Event> event);

    void Created() override;

private:
    struct Subscribers {
        virtual ~Subscribers() = default;
        virtual void Call(const Value& sender, const std::shared_ptr<Event>& event) = 0;
    };
    template <class T>
    struct SubscribersOf : Subscribers {
        HandlerList<void(const Value&, const std::shared_ptr<T>&)> handlers;

        void Call(const Value& sender, const std::shared_ptr<Event>& event) override {
            const auto typed = std::static_pointer_cast<T>(event);
            for (const auto& handler : handlers.Snapshot()) {
                try {
                    handler(sender, typed);
                } catch (...) {
                    Log::Failure("An event's handler " + handler.Name() + " failed");
                }
            }
        }
    };
    struct Fired {
        std::int64_t frame;
        Value sender;
        std::shared_ptr<Event> event;
    };

    void Deliver();

    std::unordered_map<const std::type_info*, std::unique_ptr<Subscribers>> m_Subscribers;
    std::vector<Fired> m_Queue;
    std::shared_ptr<Turn> m_Delivering;
};

}  // namespace engine
