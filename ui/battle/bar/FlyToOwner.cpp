#include "ui/battle/bar/FlyToOwner.h"

#include <algorithm>

#include "boot/events/MessengerComponent.h"
#include "boot/events/MessengerInfo.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/GameEntry.h"

namespace battle {

using config::ItemType;
using runtime::AZorvEventName;
using runtime::GameEntry;

namespace {

struct Flying : engine::FrameworkComponent {
    std::vector<const config::Item_Config*> gains;
};

/// How things of a type fly, and what says that the hero has others than before.
struct Events {
    boot::EventId flight, change;
};
Events EventsOf(ItemType type) {
    using Name = AZorvEventName;
    switch (type) {
        case ItemType::Potion:
            return {Name::EVENT_ON_FLYPOTION_TO_OWNER, Name::EVENT_ON_POTION_CHANGE};
        case ItemType::Remains:
            return {Name::EVENT_ON_FLYREMAINS_TO_OWNER, Name::EVENT_ON_CAHNGE_REMAINS};
        case ItemType::Skill:
            return {Name::EVENT_ON_FLYBOSS_SKILL_TO_OWNER, Name::EVENT_ON_CHANGE_BOSSSKILLS};
        default:
            return {Name::EVENT_ON_FLYCARD_TO_OWNER, Name::EVENT_ON_CHANGE_OWNER_CARDS};
    }
}

void Fly(boot::EventId kind, engine::Component& picture, std::shared_ptr<Landed> landed) {
    auto flight = engine::ReferencePool::Acquire<boot::MessengerInfo>();
    flight->param1 = &picture;
    flight->param3 = std::move(landed);
    GameEntry::Messenger().SendEvent(kind, flight);
}

}  // namespace

void FlyToOwner(boot::EventId kind, engine::Component& picture, std::function<void()> landed) {
    Fly(kind, picture, std::make_shared<Landed>(std::move(landed)));
}

std::shared_ptr<Landed> KeepBack(const config::Item_Config& gain, std::function<void()> landed) {
    const boot::EventId change = EventsOf(gain.ItemType).change;
    engine::Get<Flying>().gains.push_back(&gain);
    GameEntry::Messenger().SendEvent(change);
    return std::make_shared<Landed>([&gain, change, landed = std::move(landed)] {
        auto& gains = engine::Get<Flying>().gains;
        gains.erase(std::ranges::find(gains, &gain));
        if (landed) landed();
        GameEntry::Messenger().SendEvent(change);
    });
}

void FlyToOwner(const config::Item_Config& gain, engine::Component& picture, std::function<void()> landed) {
    FlyToOwner(gain, picture, KeepBack(gain, std::move(landed)));
}

void FlyToOwner(const config::Item_Config& gain, engine::Component& picture, std::shared_ptr<Landed> landed) {
    Fly(EventsOf(gain.ItemType).flight, picture, std::move(landed));
}

std::vector<int> InTheAir(ItemType type) {
    std::vector<int> rows;
    for (const auto* gain : engine::Get<Flying>().gains) {
        if (gain->ItemType == type) rows.push_back(gain->ReferenceId1);
    }
    return rows;
}

}  // namespace battle
