#pragma once

#include "config/rows/CardRows.h"
#include "config/rows/EventRows.h"
#include "config/rows/ItemRows.h"
#include "config/rows/MainlineRows.h"
#include "game/duel/cards/Poker.h"

namespace tests {

/// What an ordinary good player makes of the things on the road, about in gold. He trusts prices and texts, and each
/// hit point is dearer to him the fewer he has left. Below 0 he'd rather go without.
class Taste {
public:
    /// As a gift.
    static float Of(const config::Item_Config& item);
    static float Of(const config::Mainline_Config& stop);
    /// With the pages that follow.
    static float Of(const config::EventSelectionData& option, int pages = 4);
    /// In his deck: how much more it is than others of its size.
    static float Of(const game::Poker& card);

private:
    static float Of(const config::CardData_Config& card);
    static float OfOffer(const config::CardData_Config& card);
    static float OfHitPoints(int gained);
    static float OfAny(int lootPool);
    static float OfFight(const config::Mainline_Config& stop);
    static float OfPage(const config::EventData_Config& page, int pages);
};

}  // namespace tests
