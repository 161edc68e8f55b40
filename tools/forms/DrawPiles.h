#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/duel/cards/PokerPile.h"

/// What developers' forms do with the piles of a running duel.
namespace tools {

/// A side's draw pile; null outside of duels.
game::PokerPile* DrawPileOf(game::CampType camp);

/// Numbers of cards as they are typed, "1003, 1005". Nothing, and a message, when one is no number, or of no card that
/// there is.
std::optional<std::vector<int>> TypedCards(const std::string& text);

}  // namespace tools
