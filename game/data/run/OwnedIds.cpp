#include "game/data/run/OwnedIds.h"

#include <algorithm>

#include <fmt/format.h>

#include "boot/events/MessengerInfo.h"
#include "boot/log/Logger.h"
#include "game/Game.h"
#include "game/data/DataContainer.h"
#include "runtime/entry/GameEntry.h"

namespace game {

bool OwnedIds::Has(const std::vector<int>& ids, int id) {
    return std::ranges::find(ids, id) != ids.end();
}

bool OwnedIds::Add(std::vector<int>& ids, int id, boot::EventId changed, const char* who) {
    if (Has(ids, id)) {
        boot::Logger::Error(fmt::format("{} Error: {} already exists", who, id));
        return false;
    }
    ids.push_back(id);
    runtime::GameEntry::Messenger().SendEvent(changed, boot::MessengerInfo::Numbers(id));
    return true;
}

void OwnedIds::Remove(std::vector<int>& ids, int id, boot::EventId changed) {
    if (std::erase(ids, id)) runtime::GameEntry::Messenger().SendEvent(changed, boot::MessengerInfo::Numbers(id));
}

std::vector<int> OwnedIds::Load(const std::vector<int>& saved, const char* part,
                                const std::function<bool(int id)>& isKnown) {
    std::vector<int> ids;
    for (const int id : saved) {
        if (id == 0 || Has(ids, id)) continue;
        if (isKnown(id)) {
            ids.push_back(id);
        } else {
            Run().LeaveOut(part, id);
        }
    }
    return ids;
}

}  // namespace game
