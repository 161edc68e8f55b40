#include "config/tables/CardTables.h"

#include <fmt/format.h>

#include "engine/core/Log.h"
#include "engine/core/Random.h"

namespace config {

using engine::Log;
using engine::LogLevel;

TbCard::TbCard(ByteBuf& buf) : Table(buf) {
    for (const CardData_Config* card : DataList()) CardSetMap[card->CardSet].push_back(card);
}

TbCard::Cards TbCard::GetCardDataConfigByCardIds(const std::vector<int>& cardIds) const {
    Cards cards;
    for (const int id : cardIds) {
        if (const auto* card = GetOrDefault(id)) {
            cards.push_back(card);
        } else {
            Log::Write(LogLevel::Error, fmt::format("卡牌ID为{0}的卡牌不存在", id));
        }
    }
    return cards;
}

TbCard::Cards TbCard::GetCardDataConfigByCardSetList(const std::vector<int>& cardSetList) const {
    Cards cards;
    for (const int set : cardSetList) {
        const Cards deck = GetCardDataConfigByCountByCardSet(std::to_string(set));
        cards.insert(cards.end(), deck.begin(), deck.end());
    }
    return cards;
}

TbCard::Cards TbCard::GetCardDataConfigByCountByCardSet(const std::string& cardSet) const {
    Cards deck;
    for (const auto* card : GetCardDataConfigByCardSet(cardSet))
        deck.insert(deck.end(), std::max(card->CardCount, 0), card);
    return deck;
}

std::vector<int> TbCard::GetCardIdByCountByCardSet(const std::string& cardSet) const {
    std::vector<int> ids;
    for (const auto* card : GetCardDataConfigByCountByCardSet(cardSet)) ids.push_back(card->Id);
    return ids;
}

const TbCard::Cards& TbCard::GetCardDataConfigByCardSet(const std::string& cardSet) const {
    static const Cards none;
    const auto found = CardSetMap.find(cardSet);
    return found == CardSetMap.end() ? none : found->second;
}

int TbCard::GetCardSetCount(const std::string& cardSet) const {
    return static_cast<int>(GetCardDataConfigByCardSet(cardSet).size());
}

const CardData_Config* TbCard::GetCardDataConfigByCardPoint(const CardData_Config* cardDataConfig,
                                                            int cardPoint) const {
    if (!cardDataConfig || (cardDataConfig->CardPoint != 11 && cardDataConfig->CardPoint != 1)) return cardDataConfig;
    for (const auto* card : GetCardDataConfigByCardSet(cardDataConfig->CardSet)) {
        if (card->CardPoint == cardPoint) return card;
    }
    Log::Write(LogLevel::Error, fmt::format("卡包{0} 不存在点数为{1}的卡牌", cardDataConfig->CardSet, cardPoint));
    return nullptr;
}

bool TbCard::HasCardSetAce(const CardData_Config* cardDataConfig) const {
    return cardDataConfig && cardDataConfig->CardFace == "A" &&
           GetCardDataConfigByCardPoint(cardDataConfig, cardDataConfig->CardPoint == 1 ? 11 : 1);
}

bool TbCard::AddComposed(const CardData_Config& row) {
    if (Add(row)) return true;
    Log::Write(LogLevel::Error, fmt::format("添加组合牌失败，卡牌ID重复，ID为{0}", row.Id));
    return false;
}

const CardData_Config& TbCard::LoginLoadComposeData(std::shared_ptr<CardDataProperty> cardDataProperty) {
    const auto& row = Keep(CardData_Config::SpawnComposeData(std::move(cardDataProperty)));
    if (row.Id > HighestComposeId) {
        Log::Write(LogLevel::Error, fmt::format("a merged card can't have the id {}", row.Id));
    } else {
        AddComposed(row);
    }
    return row;
}

const CardData_Config& TbCard::SpawnTempComposeData(std::shared_ptr<CardDataProperty> cardDataProperty) {
    const auto& row = Keep(CardData_Config::SpawnComposeData(std::move(cardDataProperty)));
    if (AddComposed(row)) {
        TempComposeCardIdList.Add(row.Id);
        OneGameTempComposeCardIdList.Add(row.Id);
    }
    return row;
}

void TbCard::Revert(PendingIds& ids) {
    RemoveIf([&](const CardData_Config& card) { return ids.Contains(card.Id); });
    ids.Clear();
}

void TbCard::ClearAllComposeConfig() {
    RemoveIf([](const CardData_Config& card) { return card.IsCompose; });
}

void TbCard::ClearAllEnemyComposeConfig(int playerUuid, int playerMaxComposePokerCount) {
    RemoveIf([&](const CardData_Config& card) {
        return card.IsCompose && !IsOwnCompose(card.Id, playerUuid, playerMaxComposePokerCount);
    });
}

const CardMerg_Config* TBCardMerg::GetCardMergByRank(int rank) const {
    for (const auto* row : DataList()) {
        if (row->CardRank == rank) return row;
    }
    return nullptr;
}

std::vector<bool> TBCardMerg::GetCardSlotHasSkillByRank(int rank) const {
    std::vector<bool> filled;
    if (const auto* row = GetCardMergByRank(rank)) {
        auto& random = engine::RandomOf(engine::RandomStream::General);
        // Half open, so that a chance of 0 never and a chance of 1 always comes true.
        for (const float chance : row->GetAllSlotRate()) filled.push_back(random.Range(0.0f, 1.0f) < chance);
    }
    return filled;
}

namespace {

template <class Row>
std::vector<const ICardUnlockConfig*> OpenedByHeroLevel(const std::vector<const Row*>& rows, int Row::*storeColumn,
                                                        int heroId, int heroLevel) {
    std::vector<const ICardUnlockConfig*> opened;
    for (const Row* row : rows) {
        if (row->UnlockPvpLevel == 0 && row->UnlockAdvanced == 0 && row->*storeColumn == 0 &&
            (row->UnlockHeroId == 0 || row->UnlockHeroId == heroId) && row->UnlockHeroLevel <= heroLevel) {
            opened.push_back(row);
        }
    }
    return opened;
}

}  // namespace

std::vector<const ICardUnlockConfig*> TbCardUnlock::GetUnlockCardSetByHeroIdAndHeroLevel(int heroId,
                                                                                         int heroLevel) const {
    return OpenedByHeroLevel(DataList(), &CardUnlock_Config::UnlockGem, heroId, heroLevel);
}

std::vector<const ICardUnlockConfig*> TbCardUnlockReview::GetUnlockCardSetByHeroIdAndHeroLevel(int heroId,
                                                                                               int heroLevel) const {
    return OpenedByHeroLevel(DataList(), &CardUnlock_review_Config::StoreId, heroId, heroLevel);
}

}  // namespace config
