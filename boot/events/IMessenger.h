#pragma once

#include "boot/events/MessengerManager.h"

namespace boot {

/// Whoever takes part in the event bus while it is open: it registers its handlers in `OnRegisterEvent` and removes
/// them in `OnUnRegisterEvent`.
struct IMessenger {
    virtual ~IMessenger() = default;
    virtual void OnRegisterEvent() = 0;
    virtual void OnUnRegisterEvent() = 0;
    virtual void SendEvent(EventId eventName, const engine::Value& pSender) = 0;
    virtual void RegisterEvent(EventId eventName, RegistFunction pFunction) = 0;
    virtual void UnRegisterEvent(EventId eventName, const RegistFunction& pFunction) = 0;
};

}  // namespace boot
