#include "game/data/progress/CardSetUnlockData.h"

#include <algorithm>

#include "game/util/ConfigBranches.h"

namespace game {

void CardSetUnlockData::AddUnlock(const std::string& id) {
    if (std::ranges::find(UnlockCardSetIds, id) != UnlockCardSetIds.end()) return;
    UnlockCardSetIds.push_back(id);
    WriteData();
}

void CardSetUnlockData::DeleteUnlock(const std::string& id) {
    if (std::erase(UnlockCardSetIds, id)) WriteData();
}

bool CardSetUnlockData::GetIsUnlock(const std::string& cardSet) const {
    return std::ranges::find(UnlockCardSetIds, cardSet) != UnlockCardSetIds.end() ||
           !CardUnlock_ConfigBranch::Instance().GetOrDefault(cardSet);
}

}  // namespace game
