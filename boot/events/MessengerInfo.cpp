#include "boot/events/MessengerInfo.h"

namespace boot {

// Here, so that not every sender compiles them.
MessengerInfo::MessengerInfo() = default;
MessengerInfo::~MessengerInfo() = default;

void MessengerInfo::Clear() {
    *this = {};
}

}  // namespace boot
