#include "bots/Taste.h"

#include <algorithm>

#include "config/Tables.h"
#include "config/tables/CardTables.h"
#include "config/tables/ItemTables.h"
#include "config/tables/MainlineTables.h"
#include "config/tables/RuleTables.h"
#include "game/Game.h"
#include "game/data/DataContainer.h"
#include "game/util/Lookups.h"

namespace tests {

using config::EventType;
using config::MainlineType;
using config::ResourceType;
using game::Tables;

namespace {

constexpr int Places = 3;

/// What an event's page does by itself.
float OfDeed(EventType deed) {
    switch (deed) {
        case EventType::DeleteCard:
        case EventType::DuplicateCard:
        case EventType::CardEvolution:
        case EventType::CardMerge:
            return 35;
        case EventType::DeletePotion:
        case EventType::ChoiceDeletePotion:
            return -25;
        case EventType::PotionMerge:
            return -50;
        case EventType::DeleteRemains:
        case EventType::ChoiceDeleteRemains:
            return -60;
        case EventType::RemainsMerge:
            return -120;
        default:
            return 0;
    }
}

/// Whether a card does anything beside its numbers, be it in the hand.
bool IsSpecial(const config::CardData_Config& card) {
    const auto* soldier = game::Util::GetMonsterByCardDataConfig(&card);
    return soldier && (!soldier->GetSkillIds().empty() || card.CardSkill1 > 0 || soldier->AttackFirst > 0 ||
                       soldier->HolyShield > 0 || soldier->HitCombo > 0 || soldier->DamageReduce > 0);
}

/// How much more a card brings than any of its points, for the room that it takes. Pins and points make abilities
/// larger.
float PerPoint(int more, const config::CardData_Config& card, int points) {
    constexpr int Ace = 11;
    constexpr float Ability = 0.25f, AlwaysFits = 1;
    return static_cast<float>(more) / static_cast<float>(std::max(points, 1)) +
           (IsSpecial(card) ? Ability * static_cast<float>(1 + card.CardRank) : 0) + (points == Ace ? AlwaysFits : 0);
}

}  // namespace

float Taste::Of(const config::Item_Config& item) {
    constexpr float NotForSale = 100;  // skills of bosses, for one
    if (item.ItemType == config::ItemType::Potion && game::Run().PotionData->IsMaxPotion()) return -1;
    if (item.ItemType == config::ItemType::Card) return OfOffer(Tables().TbCard->Get(item.ReferenceId1));
    // The dear ones aren't so much better.
    if (item.ItemType == config::ItemType::Remains) return 50 + static_cast<float>(item.Price) / 3;
    return item.Price > 0 ? static_cast<float>(item.Price) : NotForSale;
}

float Taste::Of(const game::Poker& card) {
    const int more = card.ExportAttack() - card.PokerPoint2Attack() + card.ExportHp() - card.PokerPoint2Hp();
    return PerPoint(more, *card.CardDataConfig(), card.ExportCardPoint());
}

float Taste::Of(const config::CardData_Config& card) {
    const auto* soldier = game::Util::GetMonsterByCardDataConfig(&card);
    return soldier ? PerPoint(soldier->Attack + soldier->Life, card, card.CardPoint) : 0;
}

/// Each duel deals from the whole deck, so what isn't clearly better than most of it only stands in the way.
float Taste::OfOffer(const config::CardData_Config& card) {
    constexpr float Usual = 40, Clearly = 0.3f, PerStrength = 10;
    float sum = 0, count = 0;
    for (const auto* own : game::Run().PokerDeckData->PokerConfigs()) {
        if (own) sum += Of(*own), ++count;
    }
    const float better = Of(card) - sum / std::max(count, 1.0f);
    return better < Clearly ? -1 : Usual + PerStrength * better;
}

float Taste::OfHitPoints(int gained) {
    const game::BattleRoleData& hero = game::Hero();
    const int counts = std::min(gained, hero.MaxHp - hero.CurrentHp);
    return 150.0f * static_cast<float>(counts) / static_cast<float>(std::max(hero.CurrentHp, 10));
}

float Taste::OfAny(int lootPool) {
    float sum = 0, weights = 0;
    for (const auto* row : Tables().TBLootPool->GetPool(lootPool)) {
        const auto weight = static_cast<float>(row->Weight);
        sum += weight * Of(Tables().TBItem->Get(row->ItemId));
        weights += weight;
    }
    return weights > 0 ? sum / weights : 0;
}

/// What is won helps for the rest of the way, so less and less.
float Taste::OfFight(const config::Mainline_Config& stop) {
    const int wounds = 10 * stop.WorldLevel + (stop.MainlineType == MainlineType::JYMonster ? 20 : 0);
    auto reward = static_cast<float>(stop.GoldDrop);
    for (const int pool : stop.LootId) reward += OfAny(pool);
    return reward * static_cast<float>(Places + 1 - stop.WorldLevel) / Places + OfHitPoints(-wounds);
}

float Taste::Of(const config::Mainline_Config& stop) {
    constexpr float Surprise = 35;
    const auto purse = static_cast<float>(std::min(game::Hero().Gold, 120));
    switch (stop.MainlineType) {
        case MainlineType::Monster:
        case MainlineType::JYMonster:
            return OfFight(stop);
        case MainlineType::Shop:
        case MainlineType::WorkShop:
            return purse / 2;
        case MainlineType::Event:
            return Surprise;
        default:
            return 0;
    }
}

float Taste::Of(const config::EventSelectionData& option, int pages) {
    constexpr float Lesson = 40, Diamond = 10, MaxHp = 3;
    const auto gained = static_cast<float>(-option.CostAmount);
    float worth = option.UpgradeSkill > 0 ? Lesson : 0;
    if (option.CostType == ResourceType::Coin) worth += gained;
    if (option.CostType == ResourceType::Diamond) worth += gained * Diamond;
    if (option.CostType == ResourceType::HPMax) worth += gained * MaxHp;
    if (option.CostType == ResourceType::HP) worth += OfHitPoints(-option.CostAmount);
    if (option.LootPool > 0) worth += OfAny(option.LootPool) * static_cast<float>(std::max(option.SelectCount, 1));
    const auto* page = pages > 0 ? Tables().TBEvent->GetOrDefault(option.JumpTo) : nullptr;
    return page ? worth + OfPage(*page, pages - 1) : worth;
}

float Taste::OfPage(const config::EventData_Config& page, int pages) {
    if (page.EventType == EventType::Battle) return OfFight(Tables().TBMainline->Get(page.MianlineId1));
    const auto options = page.GetSelectionDatas();
    if (options.empty()) return OfDeed(page.EventType);
    float best = Of(options.front(), pages), sum = 0, weights = 0;
    for (const auto& option : options) {
        const float worth = Of(option, pages);
        best = std::max(best, worth);
        sum += worth * option.Weight;
        weights += option.Weight;
    }
    return OfDeed(page.EventType) + (page.EventType == EventType::RandomChoice ? sum / weights : best);
}

}  // namespace tests
