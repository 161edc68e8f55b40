#pragma once

#include <cstddef>
#include <vector>

#include "game/data/records/RunRecords.h"
#include "game/duel/cards/Poker.h"
#include "game/road/Deal.h"

/// Shops and workshops: the hero buys things, asks for new ones, cuts cards out of his deck and pins two together. What
/// a shop allows is counted for the whole stop, however often he comes back to it.
namespace game::Trade {

// The shelves. A ware is known by its place there.
/// Cards, then relics, then potions. They are rolled when he sees them for the first time, and stay.
const std::vector<ShopWare>& Wares();
/// What he pays for it, which its tag shows.
int Price(std::size_t ware);
Deal CanBuy(std::size_t ware);
Deal Buy(std::size_t ware);

// New goods, in the places of all that lies there
int RefreshPrice();
Deal CanRefresh();
Deal Refresh();

// The workshop's tools
int CutsLeft();
int PinsLeft();
/// So many cards can go now: as many as are allowed and he can pay.
int MostCuts();
int CutPrice(int cards = 1);
int PinPrice();
Deal CanCut(int cards = 1);
Deal CanPin();
Deal Cut(const Pokers& cards);
/// The two cards that `ComposePokerData` has foreseen as one become that one. `NotNow` when it has foreseen none.
Deal Pin();
/// The same as a gift of an event, which is saved when that is over.
Deal PinForNothing();

}  // namespace game::Trade
