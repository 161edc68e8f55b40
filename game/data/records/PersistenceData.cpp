#include "game/data/records/PersistenceData.h"

#include <utility>

#include "game/data/run/SeededRandomManager.h"
#include "runtime/entry/CustomGameEntry.h"

namespace game {

void PersistenceData::ResetGameData() {
    PersistenceData fresh;
    fresh.RandomSeed = RandomSeed;
    fresh.HeroPersistenceData = std::move(HeroPersistenceData);
    fresh.HandbookUnlockPersistenceData = std::move(HandbookUnlockPersistenceData);
    fresh.CardSetUnlockPersistenceData = std::move(CardSetUnlockPersistenceData);
    *this = std::move(fresh);
}

void PersistenceData::SaveSeed() {
    RandomSeed = runtime::CustomGameEntry::Get<SeededRandomManager>().SetNextSeed();
}

}  // namespace game
