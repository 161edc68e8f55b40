#pragma once

#include <memory>

#include "config/Row.h"

namespace config {

/// The columns of a card, as saves keep them of merged cards.
struct CardDataProperty {
    RECORD(CardDataProperty);
    COLUMN(int, Id);
    COLUMN(std::string, CardFace);  ///< "A", "J", "Q", "K" or the points in digits
    COLUMN(int, CardPoint);
    COLUMN(int, CardCount);                             ///< copies in a full deck of its set
    COLUMN(std::string, CardSet);                       ///< name of the set: its number in digits
    COLUMN(int, CardRank);                              ///< 1 to 4, also the number of ability places
    FIELD_NOTE("TbMonster", std::string, CardMonster);  ///< id of its creature in digits
    TEXT_ID(DescId);
    TEXT_OF(DescId, Desc);
    COLUMN(int, PalmingTag);  ///< above 0: goes up the sleeve before other cards
    ID_OF(TbSkill, CardSkill1);
    COLUMN(std::string, SkillName);
    ID_OF(TbSkill, CardSkill2);
    COLUMN(std::string, SkillName2);
};

/// A card. An ace is two rows of its set, face "A", worth 11 and 1.
struct CardData_Config : CardDataProperty {
    ROW(CardData_Config, CardDataProperty);

    bool IsCompose = false;                         ///< merged while the game runs
    std::shared_ptr<CardDataProperty> CardSerData;  ///< what a merged card was made from

    std::vector<int> GetSkillIds() const;
    int SkillSlotCount() const { return CardRank >= 1 && CardRank <= 4 ? CardRank : 0; }
    static CardData_Config SpawnComposeData(std::shared_ptr<CardDataProperty> property);
};

/// Attack and hit points that a card has for its points.
struct BaseCard_Config {
    ROW(BaseCard_Config);
    COLUMN(int, Id);  ///< the points
    COLUMN(int, CardPoint);
    COLUMN(int, BaseAttack);
    COLUMN(int, BaseHp);
};

/// Chances that the ability places of a merged card of one rank are filled.
struct CardMerg_Config {
    ROW(CardMerg_Config);
    COLUMN(int, Id);
    COLUMN(int, CardRank);
    COLUMN(float, Slot1);
    COLUMN(float, Slot2);
    COLUMN(float, Slot3);
    COLUMN(float, Slot4);

    std::vector<float> GetAllSlotRate() const { return {Slot1, Slot2, Slot3, Slot4}; }
};

/// What opens a card set; a set without a row is open. 0 is no condition.
struct ICardUnlockConfig {
    int Id = 0;
    std::string CardSet;
    int UnlockPvpLevel = 0;
    int UnlockMainline = 0;
    int UnlockAdvanced = 0;
    int Name = 0;
    int UnlockHeroId = 0;  ///< 0 is any hero
    int UnlockHeroLevel = 0;
};

struct CardUnlock_Config : ICardUnlockConfig {
    ROW(CardUnlock_Config);
    FIELD_OF_BASE("", Id);
    FIELD_OF_BASE("", CardSet);
    FIELD_OF_BASE("", UnlockPvpLevel);
    FIELD_OF_BASE("", UnlockMainline);
    FIELD_OF_BASE("", UnlockAdvanced);
    COLUMN(int, UnlockGem);
    FIELD_OF_BASE("text", Name);
    FIELD_OF_BASE("TbHero", UnlockHeroId);
    FIELD_OF_BASE("", UnlockHeroLevel);
};

struct CardUnlock_review_Config : ICardUnlockConfig {
    ROW(CardUnlock_review_Config);
    FIELD_OF_BASE("", Id);
    FIELD_OF_BASE("", CardSet);
    FIELD_OF_BASE("", UnlockPvpLevel);
    FIELD_OF_BASE("", UnlockMainline);
    FIELD_OF_BASE("", UnlockAdvanced);
    COLUMN(int, StoreId);
    FIELD_OF_BASE("text", Name);
    FIELD_OF_BASE("TbHero", UnlockHeroId);
    FIELD_OF_BASE("", UnlockHeroLevel);
};

}  // namespace config
