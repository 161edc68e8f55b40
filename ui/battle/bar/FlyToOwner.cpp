#include "ui/battle/bar/FlyToOwner.h"

#include "boot/events/MessengerComponent.h"
#include "boot/events/MessengerInfo.h"
#include "runtime/entry/GameEntry.h"

namespace battle {

void FlyToOwner(boot::EventId kind, engine::Component& picture, std::function<void()> landed) {
    auto flight = engine::ReferencePool::Acquire<boot::MessengerInfo>();
    flight->param1 = &picture;
    flight->param3 = std::make_shared<Landed>(std::move(landed));
    runtime::GameEntry::Messenger().SendEvent(kind, flight);
}

}  // namespace battle
