#pragma once

#include "game/table/rows/CardDeckBase.h"

namespace game {

/// The enemy's hand. A card that lies face down keeps its back until the fight; others turn over while they fly.
class EnemyCardDeck : public CardDeckBase {
public:
    using CardDeckBase::CardDeckBase;

protected:
    engine::Task<> Arrive(CardPtr card, CardItemData item) override;
};

}  // namespace game
