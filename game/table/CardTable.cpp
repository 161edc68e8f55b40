#include "game/table/CardTable.h"

#include "game/duel/GameLogic.h"
#include "runtime/entry/CustomGameEntry.h"

namespace game {

using engine::Task;

CardDeckBase& CardTable::HandOf(CampType campType) {
    if (campType == CampType::Enemy) return EnemyHand;
    return PlayerHand;
}

engine::flow::FrameWait CardTable::Rest(int milliseconds, const engine::CancelToken& token) const {
    const float scale = runtime::CustomGameEntry::Get<GameLogic>().PokerTimeScale;
    const auto scaled = static_cast<std::int64_t>(static_cast<float>(milliseconds) / scale);
    return engine::Delay(scaled, engine::TimeKind::Game, token);
}

void CardTable::SetPictures(std::shared_ptr<TablePictures> pictures) {
    m_Pictures = pictures ? std::move(pictures) : std::make_shared<TablePictures>();
}

Task<> CardTable::ShuffleAnim() {
    Pictures().Backs();
    co_await engine::Delay(450);
    co_await engine::Delay(1000);
    co_await engine::NextFrame();
}

void CardTable::Clicked(Card& card) {
    if (Chooser.Question()) return Chooser.Press(*card.Poker);
    if (card.Row() == ECardRow::ShowArea) ShowArea.HasSeen();
    if (card.Row() == ECardRow::Palming) Palming.Click(card);
}

void CardTable::RightClicked() {
    Chooser.PutAllBack();
    Palming.AllDownCard();
}

void CardTable::Clear() {
    Chooser.Clear();
    for (CardDeckBase* row :
         std::initializer_list<CardDeckBase*>{&PlayerHand, &EnemyHand, &Palming, &ShowArea, &Picker})
        row->Clear();
}

}  // namespace game
