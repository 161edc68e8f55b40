#pragma once

#include <vector>

#include "config/rows/ItemRows.h"
#include "game/road/Deal.h"

/// What the hero takes along on his road, and what he gives away.
namespace game {

/// Whether there is room for it.
Deal CanTake(const config::Item_Config& item);
/// It is his. In a duel, cards go to that pile.
Deal Take(const config::Item_Config& item, config::TargetRangeType pile = config::TargetRangeType::None);
/// What a fight that he has won brings.
void TakePurse(int gold, int diamonds);

/// Potions by their slots, or relics by their ids. All of them go, or none if he can't give each of them.
Deal GiveUp(config::ItemType type, const std::vector<int>& which);

}  // namespace game
