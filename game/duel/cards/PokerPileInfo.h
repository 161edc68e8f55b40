#pragma once

#include <memory>
#include <string>

#include "game/data/records/RunRecords.h"
#include "game/duel/cards/PokerPile.h"

namespace game {

/// The cards of one side: all that it brought, and its five piles in a duel. Outside of duels the player's cards exist
/// too, for buffs that last; then they lie in no pile.
class PokerPileInfo {
public:
    /// Makes the cards: the player's from his deck, the enemy's from its table. With piles, all go to the draw pile,
    /// shuffled.
    PokerPileInfo(game::CampType campType, bool hasPiles);
    PokerPileInfo(const PokerPileInfo&) = delete;

    const game::CampType CampType;
    /// As the deck has them. Cards that effects make aren't among them.
    game::Pokers Pokers;
    // Null outside of duels
    std::unique_ptr<PokerPile> DrawPile, HandPile, DiscardPile, PalmingPile, RemovePile;
    /// All of them.
    std::vector<PokerPile*> Piles() const;

    /// Null for what is no pile.
    PokerPile* GetPokerPileByTargetRangeType(config::TargetRangeType range) const;
    std::shared_ptr<Poker> FindByLocalizationId(const std::string& pokerLocalizationId) const;

    /// A card that the deck has gained. In a duel it goes anywhere into that pile. Null, with an error line, when the
    /// card is unknown or there already.
    std::shared_ptr<Poker> AddPokerByPokerDeckData(const PokerLocalizationData& data, config::TargetRangeType range);
    /// The piles keep it.
    void RemovePokerByPokerLocalizationId(const std::string& id);
    /// From whichever pile it lies in to those that are out of play.
    void Remove(const std::shared_ptr<Poker>& card);

    // Moves, which are announced. The result is what moved.
    game::Pokers HandToDiscard() { return HandToDiscard(HandPile->GetPokers()); }
    game::Pokers HandToDiscard(const game::Pokers& dropPokers);
    game::Pokers DrawToHand(int count);
    game::Pokers DrawToPalming(int count);
    /// That very card: others may look the same.
    game::Pokers PalmingToHand(const std::shared_ptr<Poker>& palmingCard);

    bool NotCardCanDraw() const { return DrawPile->GetCount() == 0 && DiscardPile->GetCount() == 0; }
    /// Once nothing is left to draw, shuffles the discard pile into it; `shuffleFunc` shows that before.
    engine::Task<> DiscardToDraw(std::function<engine::Task<>()> shuffleFunc);

private:
    void CreatePokers();
};

}  // namespace game
