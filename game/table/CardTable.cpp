#include "game/table/CardTable.h"

#include <algorithm>

#include "game/Game.h"
#include "game/battle/round/GameBattleBuffLogic.h"
#include "game/battle/round/GameBattleLogic.h"
#include "game/duel/GameLogic.h"
#include "game/duel/cards/PokerManager.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"

namespace game {

using engine::Task;
using runtime::CustomGameEntry;

CardDeckBase& CardTable::HandOf(CampType campType) {
    if (campType == CampType::Enemy) return EnemyHand;
    return PlayerHand;
}

engine::flow::FrameWait CardTable::Rest(int milliseconds) const {
    const float scale = Duel().PokerTimeScale;
    return engine::Delay(static_cast<std::int64_t>(static_cast<float>(milliseconds) / scale));
}

void CardTable::SetPictures(std::shared_ptr<TablePictures> pictures) {
    m_Pictures = pictures ? std::move(pictures) : std::make_shared<TablePictures>();
}

Task<> CardTable::ShuffleAnim() {
    Pictures().Backs();
    co_await engine::Delay(1450);
    co_await engine::NextFrame();
}

Task<> CardTable::OfferLeftPokers() {
    auto& cards = Cards();
    const bool isDecided =
        CustomGameEntry::Get<GameBattleLogic>().GameBattleLogicData.GameWinState != GameWinState::None ||
        GameBattleBuffLogic::CheckPlayerOrEnemyDie();
    if (isDecided || !Duel().CheckValid()) co_return;
    const Pokers& left = cards.PlayerLeftPokerDatas();
    Pokers offered;
    for (const int place : cards.GetIndexFormLeftPoker(3)) offered.push_back(left[static_cast<std::size_t>(place)]);
    const CardChoice question(EChoicePlace::LeftOver, offered, 1);
    const Pokers chosen = co_await Chooser.Choose(question);
    // Another shuffle may have asked meanwhile, and got the same answer.
    const auto place = chosen.empty() ? left.end() : std::ranges::find(left, chosen.front());
    if (place == left.end()) co_return;
    cards.Left2BattleAndInsertToDrawPile({static_cast<int>(place - left.begin())});
    co_await engine::Delay(800);  // it flies to the draw pile
}

void CardTable::OnCardZero() {
    auto& duel = Duel();
    PokerPileInfo* enemy = Cards().GetPokerPileInfo(CampType::Enemy);
    if (!duel.CheckValid() || !enemy || !enemy->DrawPile) return;
    duel.WithinDuel([enemy] { Detach(enemy->DiscardToDraw(nullptr)); });
}

void CardTable::Created() {
    runtime::GameEntry::Messenger().RegisterEvent(runtime::AZorvEventName::EVENT_CARD_ZERO,
                                                  engine::On<&CardTable::OnCardZero>(this));
}

void CardTable::Clicked(const Card& card) {
    if (Chooser.Question()) {
        Chooser.Press(*card.Poker);
    } else if (card.Row() == ECardRow::ShowArea) {
        ShowArea.HasSeen();
    } else if (card.Row() == ECardRow::Palming) {
        Palming.Click(card);
    }
}

void CardTable::RightClicked() {
    Chooser.PutAllBack();
    Palming.AllDownCard();
}

void CardTable::Clear() {
    Chooser.Clear();
    for (CardDeckBase* row : Rows()) row->Clear();
}

}  // namespace game
