#include "boot/events/MessengerManager.h"

#include "boot/events/MessengerInfo.h"
#include "boot/log/Logger.h"
#include "engine/core/Error.h"

namespace boot {

using engine::Value;

namespace {

template <class Table, class Handler>
void Remove(Table& table, std::uint32_t id, const Handler& handler) {
    const auto found = table.find(id);
    if (found != table.end() && found->second.Remove(handler) && found->second.Empty()) table.erase(found);
}

template <class Table, class Call>
EventResults Send(Table& table, std::uint32_t id, Call&& call) {
    const auto found = table.find(id);
    if (found == table.end()) return std::nullopt;
    // From here on only the snapshot: handlers may change the table.
    const auto handlers = found->second.Snapshot();
    if (handlers.size() == 0) {
        table.erase(found);
        return std::nullopt;
    }
    std::vector<Value> results;
    results.reserve(handlers.size());
    for (const auto& handler : handlers) {
        if (!handler) continue;  // its owner ended during this send
        try {
            results.push_back(call(handler));
        } catch (const engine::InvalidOperation& why) {
            Logger::Error("Failed " + handler.Name() + "  Error : " + why.what());
        }
    }
    return results;
}

}  // namespace

void MessengerManager::RegisterEvent(EventId eventName, RegistFunction pFunction) {
    m_dispathcerMap[eventName.value].Add(std::move(pFunction));
}

void MessengerManager::UnRegisterEvent(EventId eventName, const RegistFunction& pFunction) {
    Remove(m_dispathcerMap, eventName.value, pFunction);
}

EventResults MessengerManager::SendEvent(EventId eventName, const Value& pSender) {
    EventResults results =
        Send(m_dispathcerMap, eventName.value, [&](const RegistFunction& handler) { return handler(pSender); });
    if (pSender.Is<MessengerInfo>()) engine::ReferencePool::Release(pSender.As<MessengerInfo>());
    return results;
}

void MessengerManager::RegisterEventNotReturn(EventIdNotReturn eventName, RegistFunctionNotReturn pFunction) {
    m_dispathcerMapNotReturn[eventName.value].Add(std::move(pFunction));
}

void MessengerManager::UnRegisterEventNotReturn(EventIdNotReturn eventName, const RegistFunctionNotReturn& pFunction) {
    Remove(m_dispathcerMapNotReturn, eventName.value, pFunction);
}

EventResults MessengerManager::SendEventNotReturn(EventIdNotReturn eventName, const Value& pSender) {
    return Send(m_dispathcerMapNotReturn, eventName.value, [&](const RegistFunctionNotReturn& handler) {
        handler(pSender);
        return Value();
    });
}

}  // namespace boot
