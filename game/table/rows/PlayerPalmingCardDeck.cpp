#include "game/table/rows/PlayerPalmingCardDeck.h"

#include <algorithm>

#include "game/Game.h"
#include "game/duel/GameLogic.h"
#include "game/duel/cards/PokerManager.h"
#include "game/table/CardTable.h"

namespace game {

using engine::Task;

Task<> PlayerPalmingCardDeck::Arrive(CardPtr card, CardItemData item) {
    co_await FlyIn(card, item.From, Flight);
}

CardPtr PlayerPalmingCardDeck::NextCard() const {
    const CardPtr picked = m_CurUpCard.lock();
    if (picked && picked->Row() == Row()) return picked;
    return GetCards().empty() ? nullptr : GetCards().front();
}

void PlayerPalmingCardDeck::Offer() {
    if (std::ranges::any_of(GetCards(), &Card::Selected)) return;
    m_CurUpCard.reset();
    for (const auto& card : GetCards()) Raise(*card, true);
}

bool PlayerPalmingCardDeck::IsOffering() const {
    return m_CurUpCard.expired() && std::ranges::any_of(GetCards(), &Card::Selected);
}

void PlayerPalmingCardDeck::Click(const Card& clicked) {
    const auto& duel = Duel();
    if (!duel.CheckValid() || duel.Controls.HitBtnNoninteractive()) return;
    if (duel.player->ExportPalmNum() < 2) return;
    if (duel.player->CurrentPalmingTimes() < 1) return AllDownCard();
    const bool isRaised = !clicked.Selected || IsOffering();
    m_CurUpCard = Find(*clicked.Poker);
    for (const auto& card : GetCards()) Raise(*card, card.get() == &clicked && isRaised);
}

void PlayerPalmingCardDeck::AllDownCard() {
    for (const auto& card : GetCards()) Raise(*card, false);
    m_CurUpCard.reset();
}

Task<> PlayerPalmingCardDeck::PalmingToHandAnim(CardPtr card, Task<> (*showCard)(std::shared_ptr<Poker> poker)) {
    co_await m_Table.ShowArea.TakeOver(card);
    if (card->IsGone()) co_return;
    Cards().GetPokerPileInfo(CampType::Player)->PalmingToHand(card->Poker);
    PokerManager::AnnounceCards();
    const CardItemData item{card->Poker, EDeckName::OwnPalming, showCard};
    co_await Enter(card, item);
    co_await m_Table.PlayerHand.TakeOver(card);
}

}  // namespace game
