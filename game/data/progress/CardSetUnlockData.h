#pragma once

#include "game/data/BasePersistenceData.h"

namespace game {

/// The card sets that the player has opened, in their order. `Util::GetIsCanUseCard` says when one opens.
class CardSetUnlockData : public Model<CardSetUnlockPersistenceData, &PersistenceData::CardSetUnlockPersistenceData> {
public:
    using Model::Model;

    // These save when they change something.
    void AddUnlock(const std::string& id);
    void DeleteUnlock(const std::string& id);
    /// Sets that nothing locks are open, too.
    bool GetIsUnlock(const std::string& cardSet) const;
    const std::vector<std::string>& GetUnlockIds() const { return UnlockCardSetIds; }
};

}  // namespace game
