#pragma once

#include <memory>
#include <optional>
#include <queue>
#include <vector>

#include "config/rows/EventRows.h"
#include "engine/core/Flow.h"
#include "engine/core/HandlerList.h"
#include "game/data/records/RunRecords.h"
#include "game/duel/cards/Poker.h"
#include "game/road/Deal.h"

namespace game {

class AwardChooseFormParams;

/// An event on the road, page by page, as `TBEvent` has them: each does something when the hero comes to it, and each
/// option costs or brings something and leads to the next page, or on with the run.
///
/// It has happened as a whole or not at all: nothing is saved before its last choice is made, which completes the stop.
class RoadEvent : public std::enable_shared_from_this<RoadEvent> {
public:
    /// The hero has come to another page, or the event is over.
    engine::HandlerList<void()> Changed;

    /// The hero comes to that page.
    void Begin(int eventId);

    /// Null when it is over, or there is no such page.
    const config::EventData_Config* Page() const { return m_Page; }
    /// Of this page; one of them by chance where it says so.
    const std::vector<config::EventSelectionData>& Options() const { return m_Options; }

    /// Pays, takes what it gives and goes on to the next page. `NotNow` as long as the player has something else to
    /// answer, and for options of another page.
    Deal Choose(const config::EventSelectionData& option);

private:
    using Offers = std::queue<std::shared_ptr<AwardChooseFormParams>>;

    std::vector<config::EventSelectionData> GetEventSelectionDatas() const;
    bool IsOffered(const config::EventSelectionData& option) const;
    static Offers Grant(const config::EventSelectionData& option);
    void GoTo(int eventId);
    engine::Task<> GoOn(Offers offers, int next);

    // What pages do by themselves
    engine::Task<> DoEventByEventType();
    engine::Task<> AskFor(config::ItemType type, int count);
    void GoBack();
    engine::Task<> Pin();
    engine::Task<Pokers> Pick(std::vector<PokerLocalizationData> cards, int titleId, bool exceptAce = true,
                              bool isPrice = false);
    engine::Task<> DeleteCard();
    engine::Task<> UpgradeCard(int titleId);
    engine::Task<> DuplicateCard();
    engine::Task<> EvolveCard();

    const config::EventData_Config* m_Page = nullptr;
    std::vector<config::EventSelectionData> m_Options;
    std::optional<config::EventSelectionData> m_Taken;  ///< the last one
    int m_Before = 0;                                   ///< the page to which he can go back; 0 for none
    bool m_HasPaid = false;
    engine::Task<> m_Doing;  ///< ends when nothing is left to answer but the page itself
};

}  // namespace game
