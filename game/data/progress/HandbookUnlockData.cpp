#include "game/data/progress/HandbookUnlockData.h"

#include <algorithm>

#include "config/Tables.h"
#include "config/tables/CardTables.h"
#include "game/Game.h"

namespace game {

namespace {

using Record = HandbookUnlockPersistenceData;

/// Null for `None`.
std::vector<int> Record::*ListOf(EHandbookUnlockType type) {
    switch (type) {
        case EHandbookUnlockType::Potion:
            return &Record::HandbookUnlockPotionIds;
        case EHandbookUnlockType::Remains:
            return &Record::HandbookUnlockRemainsIds;
        case EHandbookUnlockType::Card:
            return &Record::HandbookUnlockCardIds;
        default:
            return nullptr;
    }
}

}  // namespace

void HandbookUnlockData::AddUnlock(EHandbookUnlockType type, int id) {
    const auto list = ListOf(type);
    if (list && !GetIsUnlock(type, id)) (this->*list).push_back(id);
}

void HandbookUnlockData::RemoveUnlock(EHandbookUnlockType type, int id) {
    if (const auto list = ListOf(type)) std::erase(this->*list, id);
}

bool HandbookUnlockData::GetIsUnlock(EHandbookUnlockType type, int id) const {
    const auto list = ListOf(type);
    return list && std::ranges::find(this->*list, id) != (this->*list).end();
}

bool HandbookUnlockData::HasMet(const config::CardData_Config& card) const {
    return std::ranges::any_of(HandbookUnlockCardIds, [&](int id) {
        const auto* seen = Tables().TbCard->GetOrDefault(id);
        return seen && seen->CardMonster == card.CardMonster;
    });
}

}  // namespace game
