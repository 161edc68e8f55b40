#include "boot/events/MessengerInfo.h"

namespace boot {

// Here, so that not every sender compiles them.
MessengerInfo::MessengerInfo() = default;
MessengerInfo::~MessengerInfo() = default;

void MessengerInfo::Clear() {
    *this = {};
}

std::shared_ptr<MessengerInfo> MessengerInfo::Of(std::initializer_list<std::int32_t> numbers) {
    auto info = engine::ReferencePool::Acquire<MessengerInfo>();
    std::int32_t* const places[] = {&info->intParam1, &info->intParam2, &info->intParam3, &info->intParam4,
                                    &info->intParam5};
    auto place = std::begin(places);
    for (const std::int32_t number : numbers) **place++ = number;
    return info;
}

std::shared_ptr<MessengerInfo> MessengerInfo::Of(std::initializer_list<Value> values) {
    auto info = engine::ReferencePool::Acquire<MessengerInfo>();
    Value* const places[] = {&info->param1, &info->param2, &info->param3, &info->param4, &info->param5};
    auto place = std::begin(places);
    for (const Value& value : values) **place++ = value;
    return info;
}

}  // namespace boot
