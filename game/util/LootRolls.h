#pragma once

#include <queue>
#include <vector>

#include "config/rows/CardRows.h"
#include "config/rows/ItemRows.h"

/// What a run finds: draws from the pools of the loot table, by the run's own chance.
namespace game {

/// What becomes of an ability when creatures are merged at an event.
ENUM(MonsterSkillExtendType, Extend = 1, Break, Forget);

namespace Util {

using Items = std::vector<const config::Item_Config*>;
using LootRows = std::vector<const config::LootPool_Config*>;

/// That many things from a pool, each once, that suit the hero; fewer when there are no more.
Items GetItemsByPoolId(int poolId, int count);
/// Only what shops sell, of one type.
Items GetItemsByPoolIdAndItemType(int poolId, config::ItemType itemType, int count);
/// What winning at that node lets the player choose from, one offer after the other. Empty, with an error line, when
/// there is no such node. The game itself asks `BattleResultFormData`.
std::queue<Items> GetAllDropQueueInMainline(int mainlineId);

/// What a pool holds now: without what is locked, what the player has and can't have twice, and without what this run
/// has had often enough. Of an ace's two cards, the first.
LootRows GetLootPools(int poolId);
LootRows GetLootPoolsByItemType(int poolId, config::ItemType itemType);
/// Drops what doesn't suit the hero's troupes.
void RaceCardFilter(LootRows& lootPoolConfigList);
/// How likely a row is against the others. Potions and cards that the player has come less often.
int GetWeightWithPseudorandom(const config::LootPool_Config& lootPoolConfig, bool pseudorandom);
Items GetItemsByLootPoolList(LootRows lootPoolConfigList, int count, bool needRaceCardAndRemainsFilter);

/// Whether the pack of the item is open. One whose conditions hold opens now, and that is saved.
bool GetIsCanUseCard(const config::Item_Config& itemConfig);

/// Any index, by these weights; -1 when they sum up to nothing.
int GetItemIndexByWeightList(const std::vector<float>& weightList);
MonsterSkillExtendType GetMonsterSkillExtendType(int poolId);

/// Nodes for a stage; empty, with an error line, when there are none.
std::vector<int> GetLootMainlineConfig(int worldLevel, int worldStep);
/// The cards that can be found or sold at all.
std::vector<const config::CardData_Config*> GetAllItemCardDataConfigs();

}  // namespace Util
}  // namespace game
