#include "game/table/rows/PlayerCardDeck.h"

#include "game/battle/soldiers/SoldierManager.h"
#include "runtime/entry/CustomGameEntry.h"

namespace game {

using engine::Task;

Task<> PlayerCardDeck::Arrive(CardPtr card, CardItemData item) {
    co_await FlyIn(card, item.From, 500);
    co_await Enter(card, std::move(item));
}

Task<> PlayerCardDeck::HandToDiscard() {
    const Pokers pokers = GetPokers();
    co_await runtime::CustomGameEntry::Get<SoldierManager>().RemoveEntitiesWithAnimationByPokers(pokers);
    co_await ToPile(pokers, EDeckName::OwnDrop, 400, false);
}

void PlayerCardDeck::BanDrag(bool ban) {
    for (const auto& card : GetCards()) card->BanDrag = ban;
}

}  // namespace game
