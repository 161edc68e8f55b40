#pragma once

#include "engine/core/Flow.h"
#include "game/duel/sides/LogicEntityBase.h"

namespace game {

/// The player's side of a duel, which also knows prices and palmings.
class Player : public LogicEntityBase {
public:
    game::CampType CampType() const override { return game::CampType::Player; }

    /// What is left of a price: 0.8 with a discount of 20. Shops take `BattleRoleData::PriceInShop`.
    float CurrentPurchaseDiscount() const { return 1 - static_cast<float>(FixedPurchaseDiscount) / 100; }
    /// False when none is left.
    bool UsePalmingTimes();
    /// Once nothing is left to draw, the discard pile becomes the draw pile, and is seen to. The enemy's needs no call.
    engine::Task<> CheckShuffleAnim() const;

protected:
    int InitPoint() const override;
};

/// The enemy's side.
class Enemy : public LogicEntityBase {
public:
    game::CampType CampType() const override { return game::CampType::Enemy; }

protected:
    int InitPoint() const override;
};

}  // namespace game
