#pragma once

#include "config/rows/EventRows.h"
#include "game/data/run/BattleRoleData.h"
#include "game/util/LootRolls.h"

/// What the options of events and dialogues cost the hero, and what they bring him.
namespace game::EventOptions {

/// Whether an option of an event can be taken: he can pay for it, and has what its next page asks for.
bool CheckCanClick(const config::EventSelectionData& option);
/// Whether he has the potions, relics or cards that its next page asks for. What is sold must be there.
bool IsOpen(const config::EventSelectionData& option);
/// Whether he has what it costs.
bool CanPay(const config::EventSelectionData& option);

/// Pays, or gains where the amount is below 0. False, and nothing has changed, when he can't pay, which he is told.
bool Pay(const config::EventSelectionData& option, ResourceChangeType gained);
struct Gains {
    Util::Items Taken;
    /// Potions for which he has no room.
    Util::Items Left;
};
/// Gives him all that it gives for sure, and one thing from its pool. In a duel, cards go to that pile.
Gains Gain(const config::EventSelectionData& option, config::TargetRangeType pile = config::TargetRangeType::None);

/// The cards of his deck that have a better self.
std::vector<PokerLocalizationData> CardsThatEvolve();
/// The item that a card becomes; null when it stays as it is.
const config::Item_Config* EvolvedItem(int cardId);

}  // namespace game::EventOptions
