#pragma once

#include "game/table/rows/CardDeckBase.h"

namespace game {

/// The player's hand. Cards are dealt straight into it before a cycle; later they come over from the show area.
class PlayerCardDeck : public CardDeckBase {
public:
    using CardDeckBase::CardDeckBase;

    /// Whether the cards that lie here may be dragged; one that comes later may.
    void BanDrag(bool ban);
    /// The player has put the cards that lie here into this order, from left to right. His soldiers take it over: who
    /// stands furthest right fights first. Once they fight, it is too late.
    void Sort(const Pokers& order);

protected:
    engine::Task<> Arrive(CardPtr card, CardItemData item) override;
};

}  // namespace game
