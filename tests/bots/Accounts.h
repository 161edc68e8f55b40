#pragma once

#include <string>
#include <utility>
#include <vector>

#include "config/rows/EventRows.h"
#include "game/data/records/RunRecords.h"

namespace tests {

/// Keeps the books of a run between its duels: each deal costs its price and brings its goods in the same moment, be it
/// in a shop or with somebody on the road, and a card that becomes another one keeps what it has learned.
class Accounts {
public:
    /// Once in each frame. The result is what doesn't add up.
    std::vector<std::string> Check();

private:
    struct Ware {
        game::ShopWare ware;
        int price = 0;
    };
    struct Books {
        int stop = 0, gold = 0, diamonds = 0, hp = 0, maxHp = 0;
        std::vector<std::pair<config::ItemType, int>> things;
        std::vector<std::string> cards;  ///< by their names in the deck
        int lessons = 0;                 ///< of all cards in the deck
        std::vector<Ware> wares;
        int cuts = 0, pins = 0, newGoods = 0;  ///< so many so far
        std::vector<int> cutPrices;            ///< of so many cards at once
        int pinPrice = 0, newGoodsPrice = 0;
    };
    using Option = config::EventSelectionData;

    static Books Open();
    void CheckTrade(const Books& now);
    void CheckCards(const Books& now);
    void CheckEvent(const Books& now);
    bool Explains(const Option& option, bool isOver, bool byOffer, const Books& now) const;
    void LookForOffer();

    Books m_Books;
    std::vector<Option> m_Options;  ///< that the event's page shows
    int m_Page = 0;                 ///< of the event; 0 for none
    bool m_IsOnTop = false;         ///< nothing lies over the event
    int m_WaitsForOffer = 0;        ///< so many frames more
    std::vector<std::string> m_Wrong;
};

}  // namespace tests
