#include "game/table/rows/EnemyCardDeck.h"

#include "game/battle/soldiers/SoldierManager.h"
#include "game/table/CardTable.h"
#include "runtime/entry/CustomGameEntry.h"

namespace game {

using engine::Task;

Task<> EnemyCardDeck::Arrive(CardPtr card, CardItemData item) {
    if (card->Poker->IsBack) {
        co_await FlyIn(card, item.From, Flight);
    } else {
        Fly(*card, item.From, Flight, true);
        co_await Flip(card);
        Land(*card);
    }
    co_await Enter(card, std::move(item));
}

Task<> EnemyCardDeck::HandToDiscard() {
    const Pokers pokers = GetPokers();
    co_await runtime::CustomGameEntry::Get<SoldierManager>().RemoveEntitiesWithAnimationByPokers(pokers);
    co_await ToPile(pokers, EDeckName::EnemyDrop, Flight, false);
}

}  // namespace game
