#pragma once

#include <cstdint>
#include <optional>
#include <unordered_map>
#include <vector>

#include "boot/events/EventId.h"
#include "engine/core/HandlerList.h"
#include "engine/core/Value.h"

namespace boot {

/// A handler takes the event's payload, called the sender, and may return a value. See engine/core/Handler.h.
using RegistFunction = engine::Handler<engine::Value(const engine::Value& pSender)>;
using RegistFunctionNotReturn = engine::Handler<void(const engine::Value& pSender)>;

/// One value for each handler that completed, in the order of registration; nothing when the event had no handler.
using EventResults = std::optional<std::vector<engine::Value>>;

/// The two handler tables of the event bus and all that happens to them; `MessengerComponent` tells the rules.
class MessengerManager {
public:
    void RegisterEvent(EventId eventName, RegistFunction pFunction);
    void UnRegisterEvent(EventId eventName, const RegistFunction& pFunction);
    EventResults SendEvent(EventId eventName, const engine::Value& pSender);

    void RegisterEventNotReturn(EventIdNotReturn eventName, RegistFunctionNotReturn pFunction);
    void UnRegisterEventNotReturn(EventIdNotReturn eventName, const RegistFunctionNotReturn& pFunction);
    EventResults SendEventNotReturn(EventIdNotReturn eventName, const engine::Value& pSender);

private:
    template <class Signature>
    using Table = std::unordered_map<std::uint32_t, engine::HandlerList<Signature>>;

    Table<engine::Value(const engine::Value&)> m_dispathcerMap;
    Table<void(const engine::Value&)> m_dispathcerMapNotReturn;
};

}  // namespace boot
