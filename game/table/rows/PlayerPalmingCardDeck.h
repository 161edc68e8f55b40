#pragma once

#include "game/table/rows/CardDeckBase.h"

namespace game {

/// The cards up the player's sleeve: one or two, face up. Instead of drawing he may take one of them.
class PlayerPalmingCardDeck : public CardDeckBase {
public:
    using CardDeckBase::CardDeckBase;

    /// The card that palming takes: the one that he has picked, else the first; null when there is none.
    CardPtr NextCard() const;
    /// Raises all, for him to pick one, unless he has.
    void Offer();
    bool IsOffering() const;
    /// He picks a card, or lowers it again, which still leaves it picked. Only with two of them there is a choice, and
    /// only while it is his turn and he may still palm.
    void Click(const Card& card);
    /// Lowers all; none is picked.
    void AllDownCard();

    /// Takes a card out of the sleeve through the show area into the hand. It is moved when it has reached the show
    /// area, and `showCard` runs when its soldier is there.
    engine::Task<> PalmingToHandAnim(CardPtr card, engine::Task<> (*showCard)(std::shared_ptr<Poker> poker));

protected:
    engine::Task<> Arrive(CardPtr card, CardItemData item) override;

private:
    std::weak_ptr<Card> m_CurUpCard;
};

}  // namespace game
