#include "game/table/rows/PlayerCardDeck.h"

#include "game/Game.h"
#include "game/duel/GameLogic.h"
#include "game/flow/GuideManager.h"
#include "runtime/entry/CustomGameEntry.h"

namespace game {

using engine::Task;
using runtime::CustomGameEntry;

Task<> PlayerCardDeck::Arrive(CardPtr card, CardItemData item) {
    co_await FlyIn(card, item.From, Flight);
    co_await Enter(card, std::move(item));
}

void PlayerCardDeck::Sort(const Pokers& order) {
    constexpr int TheLine = 13;  // step of the tutorial
    if (Duel().GameInBattle()) return;
    PutInOrder(order);
    PassOnOrder();
    CustomGameEntry::Get<GuideManager>().ActiveTriggerGuideFinished(TheLine);
}

void PlayerCardDeck::BanDrag(bool ban) {
    for (const auto& card : GetCards()) card->BanDrag = ban;
}

}  // namespace game
