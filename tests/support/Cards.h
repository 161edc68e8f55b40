#pragma once

#include <string>

#include "game/battle/soldiers/Soldier.h"
#include "game/duel/cards/Poker.h"

namespace tests {

/// Cards by their points, "A 9 (5) 7+2 4*": an ace, a nine, a five that lies face down, a seven that counts 2 more, a
/// four that goes up the sleeve first.
game::Pokers MakeCards(const std::string& points);

/// What each of them counts just now: "11 9 5 9 4".
std::string PointsOf(const game::Pokers& cards);

/// Until the fight begins, the player knows a soldier by his card: both have the same numbers and signs.
bool IsAsHisCardSays(const game::Soldier& soldier);

}  // namespace tests
