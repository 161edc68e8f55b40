#include "game/table/rows/ShowCardDeck.h"

#include "game/flow/GuideManager.h"
#include "game/table/CardTable.h"
#include "runtime/entry/CustomGameEntry.h"

namespace game {

using engine::Task;
using runtime::CustomGameEntry;

namespace {

constexpr int LongFlight = 1000;

Task<> Pause(const CardTable& table, int milliseconds) {
    co_await table.Rest(milliseconds);
}

bool IsPlayers(const Card& card) {
    return card.Poker->CampType == CampType::Player;
}

}  // namespace

Task<> ShowCardDeck::Arrive(CardPtr card, CardItemData item) {
    const EAfterShow then = item.Then;
    Fly(*card, item.From, LongFlight, true);
    if (then == EAfterShow::Stays) co_await FlightTime(LongFlight);
    m_HasSeen = false;  // from now on the last one can be read
    co_await Flip(card);
    Land(*card);
    if (then == EAfterShow::Stays) co_return;
    if (IsPlayers(*card)) CustomGameEntry::Get<GuideManager>().TriggerGuide(4);
    co_await m_Table.Rest(200);
    co_await Enter(card, std::move(item));
    co_await GoOn(card, then);
}

Task<> ShowCardDeck::GoOn(CardPtr card, EAfterShow then) {
    if (card->IsGone()) co_return;
    if (then == EAfterShow::ToRemoved) {
        co_await engine::Delay(1700);
        const EDeckName removed = IsPlayers(*card) ? EDeckName::OwnRemove : EDeckName::EnemyRemove;
        const Pokers loser{card->Poker};
        co_await ToPile(loser, removed, 500, true);
        co_return;
    }
    if (then == EAfterShow::WinsToHand) {
        m_Table.Pictures().Win(*card);
        co_await engine::Delay(2300);
    }
    co_await m_Table.HandOf(card->Poker->CampType).TakeOver(card);
    if (IsPlayers(*card) && !card->IsGone()) CustomGameEntry::Get<GuideManager>().TriggerGuide(6);
}

Task<> ShowCardDeck::StarGazingShow(Pokers pokers) {
    if (pokers.empty()) co_return;
    CardItemDatas copies;
    for (const auto& poker : pokers) {
        copies.push_back({poker, EDeckName::OwnDraw, nullptr, EAfterShow::Stays, true});
    }
    co_await Spawn(std::move(copies));
    for (const auto& looks : Looks.Snapshot()) looks();
    const Task<> longEnough = Pause(m_Table, 3000);
    co_await engine::Until([&] { return m_HasSeen || longEnough.Done(); });
    co_await ToPile(pokers, EDeckName::OwnDraw, LongFlight, false);
}

}  // namespace game
