#include "game/road/EventOptions.h"

#include <algorithm>

#include "config/Tables.h"
#include "config/tables/ItemTables.h"
#include "config/tables/RuleTables.h"
#include "game/Game.h"
#include "game/data/DataContainer.h"
#include "game/road/Belongings.h"
#include "runtime/forms/UIExtension.h"

namespace game::EventOptions {

using config::EventSelectionData;
using config::EventType;
using config::ResourceType;

namespace {

constexpr int HpNeeded = 20027;

/// He must be alive afterwards.
bool HasHpFor(const EventSelectionData& option) {
    const BattleRoleData& hero = Hero();
    switch (option.CostAmount > 0 ? option.CostType : ResourceType::None) {
        case ResourceType::HP:
            return hero.CurrentCurHp() > option.CostAmount;
        case ResourceType::HPMax:
            return hero.MaxHp > option.CostAmount;
        default:
            return true;
    }
}

}  // namespace

const config::Item_Config* EvolvedItem(int cardId) {
    const auto& items = *Tables().TBItem;
    const auto* item = items.GetItemConfigByReferenceId(cardId, config::ItemType::Card);
    return item && item->UpgradeItemId > 0 ? items.GetOrDefault(item->UpgradeItemId) : nullptr;
}

std::vector<PokerLocalizationData> CardsThatEvolve() {
    std::vector<PokerLocalizationData> cards = Run().PokerDeckData->PlayerPokerLocalizationDatas();
    std::erase_if(cards, [](const PokerLocalizationData& card) { return !EvolvedItem(card.PokerId); });
    return cards;
}

bool IsOpen(const EventSelectionData& option) {
    const bool isSale = option.CostAmount > 0 && option.LootPool != 0;
    if (isSale && Util::GetLootPools(option.LootPool).empty()) return false;
    const auto* next = option.JumpTo > 0 ? Tables().TBEvent->GetOrDefault(option.JumpTo) : nullptr;
    const auto potions = [] { return Run().PotionData->PotionCount(); };
    const auto relics = [] { return Run().RemainsData->RemainsCountWithoutResident(); };
    switch (next ? next->EventType : EventType::None) {
        case EventType::DeletePotion:
        case EventType::ChoiceDeletePotion:
            return potions() >= 1;
        case EventType::PotionMerge:
            return potions() >= 2;
        case EventType::DeleteRemains:
        case EventType::ChoiceDeleteRemains:
            return relics() >= 1;
        case EventType::RemainsMerge:
            return relics() >= 2;
        case EventType::CardEvolution:
            return !CardsThatEvolve().empty();
        default:
            return true;
    }
}

bool CheckCanClick(const EventSelectionData& option) {
    const bool hasGold = option.CostType != ResourceType::Coin || Hero().CheckConsumeGold(option.CostAmount);
    return HasHpFor(option) && hasGold && IsOpen(option);
}

bool CanPay(const EventSelectionData& option) {
    const BattleRoleData& hero = Hero();
    if (option.CostAmount < 0) return true;
    switch (option.CostType) {
        case ResourceType::Coin:
            return hero.CheckConsumeGold(option.CostAmount);
        case ResourceType::Diamond:
            return hero.CheckConsumeDiamond(option.CostAmount);
        default:
            return HasHpFor(option);
    }
}

bool Pay(const EventSelectionData& option, ResourceChangeType gained) {
    const auto hero = Run().BattleRoleData;
    const int amount = option.CostAmount;
    const bool canPay = CanPay(option);
    // What it sets off outlives the form.
    const engine::Scope::Use inside(Run().WhileAlive());
    switch (option.CostType) {
        case ResourceType::Coin:
            // Whoever has too little hears it there.
            if (amount < 0) {
                Detach(hero->AddGold(-amount, gained));
            } else {
                Detach(hero->ConsumeGold(amount, ResourceChangeType::EventCost));
            }
            return canPay;
        case ResourceType::Diamond:
            if (amount < 0) {
                hero->AddDiamond(-amount, gained);
            } else {
                Detach(hero->ConsumeDiamond(amount, ResourceChangeType::EventCost));
            }
            return canPay;
        case ResourceType::HP:
        case ResourceType::HPMax:
            if (!canPay) {
                runtime::UIExtension::OpenTipsLocalization(HpNeeded);
            } else if (option.CostType == ResourceType::HP) {
                hero->ConsumedHp(amount);
            } else {
                hero->ConsumeHpMax(amount);
            }
            return canPay;
        default:
            return true;
    }
}

Gains Gain(const EventSelectionData& option, config::TargetRangeType pile) {
    Util::Items items;
    for (const int id : option.ItemGet) {
        if (const auto* item = Tables().TBItem->GetOrDefault(id)) items.push_back(item);
    }
    if (option.LootPool != 0) std::ranges::copy(Util::GetItemsByPoolId(option.LootPool, 1), std::back_inserter(items));
    Gains gains;
    for (const auto* item : items) {
        const Deal deal = Take(*item, pile);
        if (deal == Deal::Done) gains.Taken.push_back(item);
        if (deal == Deal::PocketsAreFull) gains.Left.push_back(item);
    }
    return gains;
}

}  // namespace game::EventOptions
