#pragma once

#include <map>

#include "config/ComposedRows.h"
#include "config/Table.h"
#include "config/rows/CardRows.h"

namespace config {

/// All cards, and those that are merged while the game runs. A merged card belongs to no set.
class TbCard : public Table<CardData_Config, &CardData_Config::Id> {
public:
    using Cards = std::vector<const CardData_Config*>;

    explicit TbCard(ByteBuf& buf);

    /// Unknown ids are logged and left out.
    Cards GetCardDataConfigByCardIds(const std::vector<int>& cardIds) const;
    /// The full decks of the sets with these numbers, one after the other.
    Cards GetCardDataConfigByCardSetList(const std::vector<int>& cardSetList) const;
    /// The full deck of a set: each card as often as its `CardCount` says.
    Cards GetCardDataConfigByCountByCardSet(const std::string& cardSet) const;
    std::vector<int> GetCardIdByCountByCardSet(const std::string& cardSet) const;
    /// Each card of a set once.
    const Cards& GetCardDataConfigByCardSet(const std::string& cardSet) const;
    int GetCardSetCount(const std::string& cardSet) const;

    /// The card that an ace becomes when it counts `cardPoint`; any other card stays itself. Null, with an error line,
    /// when the set lacks the twin.
    const CardData_Config* GetCardDataConfigByCardPoint(const CardData_Config* cardDataConfig, int cardPoint) const;
    /// Whether this is an ace with its twin.
    bool HasCardSetAce(const CardData_Config* cardDataConfig) const;

    // Merged cards. A new one is a preview until `ClearTempComposeData`, and unsaved until
    // `ClearOneGameTempComposeCardData`; the Revert calls take those back.

    /// A merged card of a save or of another player. When its id is taken, or is none that a merged card can have, that
    /// is logged and the table stays as it is; the result is the row all the same.
    const CardData_Config& LoginLoadComposeData(std::shared_ptr<CardDataProperty> cardDataProperty);
    /// A new merged card, to look at. A taken id as above.
    const CardData_Config& SpawnTempComposeData(std::shared_ptr<CardDataProperty> cardDataProperty);
    void ClearTempComposeData() { TempComposeCardIdList.Clear(); }
    void ClearOneGameTempComposeCardData() { OneGameTempComposeCardIdList.Clear(); }
    void RevertComposeData() { Revert(TempComposeCardIdList); }
    void RevertOneGameComposeData() { Revert(OneGameTempComposeCardIdList); }
    void ClearAllComposeConfig();
    /// Leaves this player's own.
    void ClearAllEnemyComposeConfig(int playerUuid, int playerMaxComposePokerCount);

    std::map<std::string, Cards> CardSetMap;
    PendingIds TempComposeCardIdList;
    PendingIds OneGameTempComposeCardIdList;

private:
    bool AddComposed(const CardData_Config& row);
    void Revert(PendingIds& ids);
};

/// Attack and hit points by card points.
class TBBaseCard : public Table<BaseCard_Config, &BaseCard_Config::Id> {
public:
    using Table::Table;
};

class TBCardMerg : public Table<CardMerg_Config, &CardMerg_Config::Id> {
public:
    using Table::Table;

    const CardMerg_Config* GetCardMergByRank(int rank) const;
    /// Draws for each ability place of a merged card whether it is filled. Empty for an unknown rank.
    std::vector<bool> GetCardSlotHasSkillByRank(int rank) const;
};

/// What opens the card sets.
class ICardUnlockExt {
public:
    virtual ~ICardUnlockExt() = default;
    /// Null for a set that is open from the start.
    virtual const ICardUnlockConfig* GetOrDefault(const std::string& cardSet) const = 0;
    /// The sets that a hero's level alone opens.
    virtual std::vector<const ICardUnlockConfig*> GetUnlockCardSetByHeroIdAndHeroLevel(int heroId,
                                                                                       int heroLevel) const = 0;
};

class TbCardUnlock : public Table<CardUnlock_Config, &CardUnlock_Config::CardSet>, public ICardUnlockExt {
public:
    using Table::Table;
    const Row* GetOrDefault(const std::string& cardSet) const override { return Table::GetOrDefault(cardSet); }
    std::vector<const ICardUnlockConfig*> GetUnlockCardSetByHeroIdAndHeroLevel(int heroId,
                                                                               int heroLevel) const override;
};

class TbCardUnlockReview : public Table<CardUnlock_review_Config, &CardUnlock_review_Config::CardSet>,
                           public ICardUnlockExt {
public:
    using Table::Table;
    const Row* GetOrDefault(const std::string& cardSet) const override { return Table::GetOrDefault(cardSet); }
    std::vector<const ICardUnlockConfig*> GetUnlockCardSetByHeroIdAndHeroLevel(int heroId,
                                                                               int heroLevel) const override;
};

}  // namespace config
