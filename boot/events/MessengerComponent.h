#pragma once

#include "boot/events/MessengerManager.h"
#include "engine/scene/Component.h"

namespace boot {

/// The event bus: tells handlers at once, before the send returns, that something happened whose sender need not know
/// them. There is one for the whole game.
///
/// - Handlers run in the order of their registration, one registered twice runs twice. A send walks a snapshot, so they
///   may register, remove and send as they like.
/// - A handler ends with its owner; nobody has to remove it, and a removal takes away only an equal one.
/// - An `InvalidOperation` in a handler is logged and the next one runs. Any other error leaves the send.
/// - `SendEvent` clears and pools a `MessengerInfo` afterwards: copy what is needed later. `SendEventNotReturn` never
///   does, so its sender may use the payload again. Where an event has no handler, the result is nothing.
class MessengerComponent : public engine::FrameworkComponent {
public:
    void RegisterEvent(EventId eventName, RegistFunction pFunction) {
        m_messengerManager.RegisterEvent(eventName, std::move(pFunction));
    }
    void UnRegisterEvent(EventId eventName, const RegistFunction& pFunction) {
        m_messengerManager.UnRegisterEvent(eventName, pFunction);
    }
    EventResults SendEvent(EventId eventName, const engine::Value& pSender = {}) {
        return m_messengerManager.SendEvent(eventName, pSender);
    }

    void RegisterEventNotReturn(EventIdNotReturn eventName, RegistFunctionNotReturn pFunction) {
        m_messengerManager.RegisterEventNotReturn(eventName, std::move(pFunction));
    }
    void UnRegisterEventNotReturn(EventIdNotReturn eventName, const RegistFunctionNotReturn& pFunction) {
        m_messengerManager.UnRegisterEventNotReturn(eventName, pFunction);
    }
    EventResults SendEventNotReturn(EventIdNotReturn eventName, const engine::Value& pSender = {}) {
        return m_messengerManager.SendEventNotReturn(eventName, pSender);
    }

private:
    MessengerManager m_messengerManager;
};

}  // namespace boot
