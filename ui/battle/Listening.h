#pragma once

#include "boot/events/MessengerComponent.h"
#include "engine/event/EventComponent.h"
#include "runtime/entry/GameEntry.h"

namespace battle {

/// Lets a widget hear events only while it is seen. It lists them once:
///
///     void Enabled() override { Listen({true}); }
///     void Disabled() override { Listen({false}); }
///     void TitleBar::Listen(Listening to) {
///         to(AZorvEventName::EVENT_ON_POTION_CHANGE, On<&TitleBar::UpdatePotions>(this));
///         to.Event<game::BuffExcuteDoneEventArgs>(On<&TitleBar::Refresh>(this));
///     }
struct Listening {
    bool begins;

    void operator()(boot::EventId event, boot::RegistFunction handler) const {
        auto& bus = runtime::GameEntry::Messenger();
        begins ? bus.RegisterEvent(event, std::move(handler)) : bus.UnRegisterEvent(event, handler);
    }
    void operator()(boot::EventIdNotReturn event, boot::RegistFunctionNotReturn handler) const {
        auto& bus = runtime::GameEntry::Messenger();
        begins ? bus.RegisterEventNotReturn(event, std::move(handler)) : bus.UnRegisterEventNotReturn(event, handler);
    }
    template <std::derived_from<engine::Event> T>
    void Event(engine::EventComponent::HandlerOf<T> handler) const {
        auto& events = runtime::GameEntry::Event();
        begins ? events.Subscribe<T>(std::move(handler)) : events.Unsubscribe<T>(handler);
    }
};

}  // namespace battle
