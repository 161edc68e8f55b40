#pragma once

#include <memory>

#include "engine/core/Flow.h"
#include "engine/scene/Component.h"
#include "game/duel/cards/Poker.h"

namespace game {

/// The steps of a duel that move cards: `CustomGameEntry::Get<MainLinePhaseManager>()`.
///
/// A step ends when the cards lie, and all is over that their moves set off. Only the end of the duel cuts it short: a
/// turn that is ended in the middle of a draw stops waiting for the card, but the card still arrives. Without a duel
/// the result is false, and nothing happens.
class MainLinePhaseManager : public engine::FrameworkComponent {
public:
    /// Before the first turn: some cards of the player's deck are drawn for this duel. He may have a few of them
    /// exchanged, and the first go up his sleeve.
    engine::Task<bool> OpeningPhase();
    /// One card. The player's draw pile is refilled before, and afterwards if this was its last card. With no card left
    /// anywhere, the step is over at once.
    engine::Task<bool> DrawPhase(CampType campType);
    /// The player takes a card out of his sleeve, and the next one of the draw pile goes up there.
    engine::Task<bool> PalmingPhase(CampType campType);
    /// Both hands go to the discard piles. Before, each card says that it is dropped, the last one first.
    engine::Task<bool> TurnEndPhase();

    /// Both sides' parts of the screen slide in, or out; nobody waits for the latter.
    engine::Task<> ShowDecks();
    void HideDecks();

    /// What answers a card that has come into a hand; whatever brings one there passes this on with it.
    static engine::Task<> CardDrawn(std::shared_ptr<Poker> card);
    /// The same for a card that was drawn; then the screen looks again.
    static engine::Task<> ShowDrawnCard(std::shared_ptr<Poker> card);
};

}  // namespace game
