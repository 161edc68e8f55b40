#pragma once

#include "config/rows/CardRows.h"
#include "engine/data/Enum.h"
#include "game/data/BasePersistenceData.h"

namespace game {

ENUM(EHandbookUnlockType, None, Potion, Remains, Card);

/// The handbook: which potions, relics and cards the player has met.
class HandbookUnlockData
    : public Model<HandbookUnlockPersistenceData, &PersistenceData::HandbookUnlockPersistenceData> {
public:
    using Model::Model;

    // These don't save.
    void AddUnlock(EHandbookUnlockType type, int id);
    void RemoveUnlock(EHandbookUnlockType type, int id);
    bool GetIsUnlock(EHandbookUnlockType type, int id) const;
    /// Whether the player has seen the card's creature, in whichever deck.
    bool HasMet(const config::CardData_Config& card) const;
};

}  // namespace game
