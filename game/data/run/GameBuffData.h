#pragma once

#include <string>

#include "engine/core/Flow.h"
#include "game/data/BasePersistenceData.h"
#include "game/duel/Observer.h"

namespace game {

/// The buffs that last for several battles, between them. They are kept, but nobody gets them back yet: what that takes
/// comes later.
class GameBuffData : public Model<GameBuffPersistenceData, &PersistenceData::GameBuffPersistenceData> {
public:
    using Model::Model;

    // Both stand in for buffs that go along with copies of cards.
    void PlayerCopyPokerAddGameBuff(const std::string& copyCardUniqueID, const std::string& newCardUniqueID) {}
    engine::Task<> AddAllCrossGameBuffAndEffecterAttr(ObserverRef triggerObserver) { co_return; }
};

}  // namespace game
