/*
 * Works out what a run can find and draws from it by weight. A pool's rows pass first through
 * `GetLootPools`, which looks at the state of the run, then, where asked for, through the filters
 * by type and by the hero's races, and last through a draw that takes each row at most once. The
 * draws share one `SeededRandomManager`, so their order is part of the outcome. Asking for a pool
 * is more than reading, as it can unlock packs.
 */
#include "game/util/LootRolls.h"

#include <algorithm>
#include <numeric>
#include <set>

#include <fmt/format.h>

#include "boot/log/Logger.h"
#include "config/Tables.h"
#include "config/tables/CardTables.h"
#include "config/tables/ItemTables.h"
#include "config/tables/MainlineTables.h"
#include "config/tables/MonsterTables.h"
#include "config/tables/SkillTables.h"
#include "engine/data/Text.h"
#include "game/Game.h"
#include "game/data/DataContainer.h"
#include "game/data/run/SeededRandomManager.h"
#include "game/util/ConfigBranches.h"
#include "runtime/entry/CustomGameEntry.h"

namespace game {

using boot::Logger;
using config::Item_Config;
using config::ItemType;
using config::LootPool_Config;
using runtime::CustomGameEntry;

namespace {

/// For the names of error lines.
struct UIBattleResultForm {};

/// Draws rows by their weights, each once.
template <class Row, class Weight>
std::vector<const Row*> DrawRows(std::vector<const Row*> rows, int count, Weight weight) {
    // Runs beside `rows`, index for index. Negative weights become 0, because the sums below must
    // not fall for the binary search to work.
    std::vector<int> weights;
    for (const Row* row : rows) weights.push_back(std::max(0, weight(*row)));
    std::vector<const Row*> drawn;
    for (int i = 0; i < count && !rows.empty(); ++i) {
        std::vector<int> sums(weights.size());
        std::partial_sum(weights.begin(), weights.end(), sums.begin());
        if (sums.back() <= 0) break;
        const int chosen = CustomGameEntry::Get<SeededRandomManager>().Range(0, sums.back());
        // Finds the first sum above the number drawn, which has to be below the total. Weights 2,
        // 0 and 3 give the sums 2, 2 and 5: a 1 takes the first row, a 2 the third. The middle one
        // has no number of its own.
        const auto place = std::ranges::upper_bound(sums, chosen) - sums.begin();
        drawn.push_back(rows[static_cast<std::size_t>(place)]);
        rows.erase(rows.begin() + place);
        // Both lists lose the same place, or the next round would pair rows with the weights of
        // others.
        weights.erase(weights.begin() + place);
    }
    return drawn;
}

/// An ace is two cards. Of both, only the first that is asked for.
bool IsSecondOfAce(const config::CardData_Config& card, std::set<int>& taken) {
    if (card.CardFace != "A" || (card.CardPoint != 1 && card.CardPoint != 11)) return false;
    const auto* twin = Tables().TbCard->GetCardDataConfigByCardPoint(&card, card.CardPoint == 1 ? 11 : 1);
    if (!twin) return false;
    if (taken.contains(card.Id) || taken.contains(twin->Id)) return true;
    // Both ids go in, so whichever row comes later in the pool is refused, even a second row of
    // the same card.
    taken.insert({card.Id, twin->Id});
    return false;
}

// Items must be asked in the order of the pool, as `acesTaken` remembers earlier ones. Abilities
// and relics are decided in their own cases and never reach the limit at the end.
bool CanDrop(const Item_Config& item, std::set<int>& acesTaken) {
    if (!Util::GetIsCanUseCard(item)) return false;
    switch (item.ItemType) {
        case ItemType::Skill: {
            const auto& skill = Tables().TbSkill->Get(item.ReferenceId1);
            return skill.SkillTypeEnums == config::SkillType::BossActiveSkill && !Run().BossSkillData->IsFull() &&
                   !Run().BossSkillData->HasSkill(skill.Id);
        }
        case ItemType::Remains:
            return !Run().RemainsData->HasRemains(item.ReferenceId1);
        case ItemType::Card:
            if (IsSecondOfAce(Tables().TbCard->Get(item.ReferenceId1), acesTaken)) return false;
            break;
        default:
            break;
    }
    // 0 means no limit. With a limit of 2, an item counted once may still come, but not one
    // counted twice.
    return item.MaxNum == 0 || Run().ItemConfigData->GetItemConfigCount(item.Id) < item.MaxNum;
}

// Without a reference there is nothing to compare, so the item suits everyone. Potions are only
// banned for races, relics must also belong to one of the hero's, and cards go by the race of
// their creature.
bool Suits(const Item_Config& item, const std::vector<int>& heroRaces) {
    const auto isHeros = [&](int race) { return std::ranges::find(heroRaces, race) != heroRaces.end(); };
    if (item.ReferenceId1 == 0) return true;
    switch (item.ItemType) {
        case ItemType::Potion:
            return std::ranges::none_of(Tables().TBPotion->Get(item.ReferenceId1).BanId, isHeros);
        case ItemType::Remains: {
            const auto& relic = Tables().TbRemains->Get(item.ReferenceId1);
            return isHeros(relic.RaceId) && std::ranges::none_of(relic.BanId, isHeros);
        }
        case ItemType::Card: {
            const auto& card = Tables().TbCard->Get(item.ReferenceId1);
            const auto id = engine::ReadNumber<int>(card.CardMonster);
            // A card whose text holds no number suits every hero. A number without a row is
            // logged, but the card stays in as well.
            if (!id) return true;
            const auto* creature = Tables().TbMonster->GetOrDefault(*id);
            if (!creature) Logger::Error(fmt::format("卡牌{0}的怪物id{1}在表Monster不存在", card.Id, *id));
            return !creature || isHeros(creature->RaceId);
        }
        default:
            return true;
    }
}

}  // namespace

// Pools

Util::LootRows Util::GetLootPools(int poolId) {
    LootRows rows;
    std::set<int> acesTaken;
    for (const auto* row : Tables().TBLootPool->GetPool(poolId)) {
        if (CanDrop(Tables().TBItem->Get(row->ItemId), acesTaken)) rows.push_back(row);
    }
    return rows;
}

Util::LootRows Util::GetLootPoolsByItemType(int poolId, ItemType itemType) {
    LootRows rows = GetLootPools(poolId);
    std::erase_if(rows, [&](const LootPool_Config* row) {
        const Item_Config& item = Tables().TBItem->Get(row->ItemId);
        return item.ItemType != itemType || item.IsSell <= 0;
    });
    return rows;
}

void Util::RaceCardFilter(LootRows& lootPoolConfigList) {
    const std::vector<int> races = Hero().HeroRace();
    std::erase_if(lootPoolConfigList,
                  [&](const LootPool_Config* row) { return !Suits(Tables().TBItem->Get(row->ItemId), races); });
}

bool Util::GetIsCanUseCard(const Item_Config& itemConfig) {
    if (itemConfig.UnlockPackNum <= 0) return true;
    const std::string pack = std::to_string(itemConfig.UnlockPackNum);
    if (Run().CardSetUnlockData->GetIsUnlock(pack)) return true;
    const auto* lock = CardUnlock_ConfigBranch::Instance().GetOrDefault(pack);
    const HeroData& heroes = *Run().HeroData;
    // All three conditions must be met; one that falls short keeps the pack shut. A pack without a
    // row in this table has no conditions and opens at once.
    if (lock && (heroes.GetPvpProgressModel().currentLevel < lock->UnlockPvpLevel ||
                 heroes.GetMaxAdvanceForAllHero() < lock->UnlockAdvanced ||
                 std::get<0>(heroes.GetHeroLevelProgressModel(lock->UnlockHeroId)) < lock->UnlockHeroLevel)) {
        return false;
    }
    Run().CardSetUnlockData->AddUnlock(pack);
    return true;
}

// Draws

int Util::GetWeightWithPseudorandom(const LootPool_Config& lootPoolConfig, bool pseudorandom) {
    const auto* item = Tables().TBItem->GetOrDefault(lootPoolConfig.ItemId);
    if (!pseudorandom || !item || item->ReferenceId1 == 0) return lootPoolConfig.Weight;
    int owned = 0;
    if (item->ItemType == ItemType::Potion) owned = Run().PotionData->GetPotionCountById(item->ReferenceId1);
    if (item->ItemType == ItemType::Card) owned = Run().PokerDeckData->GetPokerCountByPokerId(item->ReferenceId1);
    // The division is whole: a weight of 10 with two owned becomes 3, and a weight of 2 becomes 0,
    // which takes the row out of the draw. Adding 1 leaves the weight alone when none are owned.
    return lootPoolConfig.Weight / (owned + 1);
}

// The list comes by value, so filtering and drawing leave the caller's own untouched.
Util::Items Util::GetItemsByLootPoolList(LootRows lootPoolConfigList, int count, bool needRaceCardAndRemainsFilter) {
    if (needRaceCardAndRemainsFilter) RaceCardFilter(lootPoolConfigList);
    const auto weight = [](const LootPool_Config& row) { return GetWeightWithPseudorandom(row, true); };
    Items items;
    for (const auto* row : DrawRows(std::move(lootPoolConfigList), count, weight)) {
        items.push_back(&Tables().TBItem->Get(row->ItemId));
    }
    return items;
}

Util::Items Util::GetItemsByPoolId(int poolId, int count) {
    return GetItemsByLootPoolList(GetLootPools(poolId), count, true);
}

Util::Items Util::GetItemsByPoolIdAndItemType(int poolId, ItemType itemType, int count) {
    return GetItemsByLootPoolList(GetLootPoolsByItemType(poolId, itemType), count, true);
}

std::queue<Util::Items> Util::GetAllDropQueueInMainline(int mainlineId) {
    std::queue<Items> offers;
    const auto* node = Tables().TBMainline->GetOrDefault(mainlineId);
    if (!node) {
        Logger::Error<UIBattleResultForm>("mainlineConfig is null !!");
        return offers;
    }
    // Each pool is filtered and drawn on its own, so the same item can turn up in two offers.
    for (const int pool : node->LootId) offers.push(GetItemsByPoolId(pool, node->LootCount));
    return offers;
}

int Util::GetItemIndexByWeightList(const std::vector<float>& weightList) {
    const float sum = std::accumulate(weightList.begin(), weightList.end(), 0.0f);
    if (weightList.empty() || sum <= 0) return -1;
    const float chosen = CustomGameEntry::Get<SeededRandomManager>().Range(0.0f, sum);
    float passed = 0;
    for (std::size_t i = 0; i < weightList.size(); ++i) {
        // With the weights 1, 0 and 3 a number of 0.5 stops at index 0 and one of 1 at index 2,
        // since the sum must be greater, not equal.
        passed += weightList[i];
        if (passed > chosen) return static_cast<int>(i);
    }
    return -1;
}

MonsterSkillExtendType Util::GetMonsterSkillExtendType(int poolId) {
    const LootRows rows = GetLootPools(poolId);
    std::vector<float> weights;
    for (const auto* row : rows) weights.push_back(static_cast<float>(row->Weight));
    const int index = GetItemIndexByWeightList(weights);
    if (index < 0) return MonsterSkillExtendType::Forget;
    // The row's `ItemId` is itself the value of the enum here, though `GetLootPools` has also
    // looked it up as an item.
    return static_cast<MonsterSkillExtendType>(rows[static_cast<std::size_t>(index)]->ItemId);
}

std::vector<int> Util::GetLootMainlineConfig(int worldLevel, int worldStep) {
    const auto* nodes = Tables().TBMainline->GetMainlineConfig(worldLevel, worldStep);
    if (!nodes || nodes->empty()) {
        Logger::Error(" 没有找到对应的主线配置");
        return {};
    }
    // The first node's count stands for the whole stage. At 0 the error is logged and the draw
    // returns an empty list.
    const int count = nodes->front()->SelectCount;
    if (count == 0) Logger::Error("主线选择数量为0");
    std::vector<int> ids;
    for (const auto* node : DrawRows(*nodes, count, [](const config::Mainline_Config& row) { return row.Weight; })) {
        ids.push_back(node->Id);
    }
    return ids;
}

// Goes by the items, without asking pools, packs or limits. A card is listed once for each item
// that leads to it, and references without a row are passed over silently.
std::vector<const config::CardData_Config*> Util::GetAllItemCardDataConfigs() {
    std::vector<const config::CardData_Config*> cards;
    for (const auto* item : Tables().TBItem->DataList()) {
        if (item->ItemType != ItemType::Card || item->ReferenceId1 <= 0) continue;
        if (const auto* card = Tables().TbCard->GetOrDefault(item->ReferenceId1)) cards.push_back(card);
    }
    return cards;
}

}  // namespace game
