#pragma once

#include <vector>

#include "game/road/Deal.h"

namespace game {

/// Where roads part, the hero takes that one of the two, with these stops; the other is forgotten. `NotNow` when he is
/// on one already.
Deal TakeRoad(const std::vector<int>& stops, int road);

}  // namespace game
