#include "game/table/rows/EnemyCardDeck.h"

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

}  // namespace game
