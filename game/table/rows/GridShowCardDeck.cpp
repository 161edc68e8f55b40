#include "game/table/rows/GridShowCardDeck.h"

#include "game/table/CardTable.h"

namespace game {

using engine::Task;

Task<> GridShowCardDeck::SpawnDeckCard(Pokers pokers, std::shared_ptr<SkillBase> skill) {
    m_Table.Pictures().OpenPicker(pokers, skill.get());
    CardItemDatas copies;
    for (const auto& poker : pokers) {
        copies.push_back({poker, poker->DestPokerPileName, nullptr, EAfterShow::Stays, true});
    }
    co_await Spawn(std::move(copies));
}

Task<> GridShowCardDeck::Arrive(CardPtr card, CardItemData item) {
    co_await FlyIn(card, item.From, Flight);
}

Task<> GridShowCardDeck::Close() {
    m_Table.Pictures().ClosePicker();
    co_await DeckFade();
}

}  // namespace game
