#pragma once

#include "boot/events/MessengerComponent.h"
#include "boot/launch/FrameworkAccess.h"
#include "engine/event/EventComponent.h"

namespace boot {

/// Lets somebody hear events only for a while, as a widget does while it is seen. It lists them once:
///
///     void Enabled() override { Listen({true}); }
///     void Disabled() override { Listen({false}); }
///     void TitleBar::Listen(Listening to) {
///         to(AZorvEventName::EVENT_ON_POTION_CHANGE, On<&TitleBar::UpdatePotions>(this));
///         to.Event<game::BuffExcuteDoneEventArgs>(On<&TitleBar::Refresh>(this));
///     }
struct Listening {
    bool begins;

    void operator()(EventId event, RegistFunction handler) const {
        auto& bus = FrameworkAccess::Messenger();
        begins ? bus.RegisterEvent(event, std::move(handler)) : bus.UnRegisterEvent(event, handler);
    }
    void operator()(EventIdNotReturn event, RegistFunctionNotReturn handler) const {
        auto& bus = FrameworkAccess::Messenger();
        begins ? bus.RegisterEventNotReturn(event, std::move(handler)) : bus.UnRegisterEventNotReturn(event, handler);
    }
    template <std::derived_from<engine::Event> T>
    void Event(engine::EventComponent::HandlerOf<T> handler) const {
        auto& events = FrameworkAccess::Event();
        begins ? events.Subscribe<T>(std::move(handler)) : events.Unsubscribe<T>(handler);
    }
};

}  // namespace boot
