#pragma once

#include <cstdint>
#include <functional>
#include <initializer_list>
#include <memory>
#include <string>
#include <utility>

#include "engine/core/Reference.h"

namespace boot {

/// The general payload of an event. What each field carries is agreed between the senders and handlers of an event.
///
///     messenger.SendEvent(AZorvEventName::EVENT_ON_ROLE_GOLD_CHANGE, MessengerInfo::Numbers(gold, isLost));
///
/// It is cleared after the send.
class MessengerInfo : public engine::Reference {
public:
    using Value = engine::Value;

    Value param1, param2, param3, param4, param5, param6, param7, param8, param9, param10;
    std::int32_t intParam1 = 0, intParam2 = 0, intParam3 = 0, intParam4 = 0, intParam5 = 0;
    std::string stringParam1, stringParam2, stringParam3, stringParam4, stringParam5;
    std::function<void()> action1, action2, action3;
    std::function<void(const Value&)> actionOneParam1, actionOneParam2, actionOneParam3;
    std::function<void(const Value&, const Value&)> actionTwoParam1, actionTwoParam2, actionTwoParam3;

    /// One with these numbers as `intParam1`, `intParam2` and so on.
    static std::shared_ptr<MessengerInfo> Numbers(auto... numbers) {
        return Of({static_cast<std::int32_t>(numbers)...});
    }
    /// One with these as `param1`, `param2` and so on.
    static std::shared_ptr<MessengerInfo> Values(auto... values) { return Of({Value(std::move(values))...}); }

    MessengerInfo();
    ~MessengerInfo() override;
    void Clear() override;

private:
    static std::shared_ptr<MessengerInfo> Of(std::initializer_list<std::int32_t> numbers);
    static std::shared_ptr<MessengerInfo> Of(std::initializer_list<Value> values);
};

}  // namespace boot
