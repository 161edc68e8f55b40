#pragma once

#include <string>
#include <vector>

#include "engine/data/Record.h"

/// What a save holds of the player's progress. It outlasts every run.
namespace game {

/// An unlocked hero.
struct HeroUnlockModel {
    RECORD(HeroUnlockModel);
    FIELD(int, id);
    FIELD(int, exp);
    FIELD(int, advance);  ///< the highest difficulty that he has passed, and 1; 0 for none
};

/// `HeroData`
struct HeroPersistenceData {
    RECORD(HeroPersistenceData);
    FIELD(int, PvpCups);
    FIELD(std::vector<HeroUnlockModel>, HeroUnlockModels);
};

/// What the player has seen: `HandbookUnlockData`.
struct HandbookUnlockPersistenceData {
    RECORD(HandbookUnlockPersistenceData);
    FIELD(std::vector<int>, HandbookUnlockPotionIds);
    FIELD(std::vector<int>, HandbookUnlockRemainsIds);
    FIELD(std::vector<int>, HandbookUnlockCardIds);
};

/// `CardSetUnlockData`
struct CardSetUnlockPersistenceData {
    RECORD(CardSetUnlockPersistenceData);
    FIELD(std::vector<std::string>, UnlockCardSetIds);
};

}  // namespace game
