#include "game/table/MainLinePhaseManager.h"

#include <algorithm>

#include "game/Game.h"
#include "game/battle/heroes/PlayerEntityManager.h"
#include "game/data/DataContainer.h"
#include "game/duel/GameLogic.h"
#include "game/duel/cards/PokerManager.h"
#include "game/duel/events/GameTaskManager.h"
#include "game/duel/events/TriggerManager.h"
#include "game/table/CardTable.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"

namespace game {

using config::SkillTriggerType;
using engine::Task;
using runtime::CustomGameEntry;
using runtime::GameEntry;

namespace {

PokerPileInfo& PilesOf(CampType campType) {
    return *Cards().GetPokerPileInfo(campType);
}

CardItemDatas Items(const Pokers& moved, Task<> (*showCard)(std::shared_ptr<Poker>)) {
    CardItemDatas items;
    for (const auto& card : moved) items.push_back({card, card->SrcPokerPileName, showCard});
    return items;
}

/// The player doesn't see what comes for those that he doesn't want.
Task<> Exchange(Pokers unwanted) {
    if (unwanted.empty()) co_return;
    auto& cards = Cards();
    std::vector<int> places;
    for (const auto& card : unwanted) {
        const Pokers& deck = cards.PlayerBattleDeckPokerDatas();
        places.push_back(static_cast<int>(std::ranges::find(deck, card) - deck.begin()));
    }
    Table().Pictures().Exchange(unwanted, cards.RandomExchangeLeftPokerBySelectIndex(places));
    co_await engine::Delay(800);
    cards.SetPlayerDrawPileToBattleDeckPokers();
}

// The card moves at once, and counts. Then it is seen, and only then it becomes a soldier and is answered.

Task<> PlayerDraw() {
    CardItemDatas items = Items(PilesOf(CampType::Player).DrawToHand(1), &MainLinePhaseManager::ShowDrawnCard);
    if (Duel().GameInningData.IsDealNCardStarting) {
        co_await Table().PlayerHand.Spawn(std::move(items));
    } else {
        co_await Table().ShowArea.Spawn(std::move(items));
    }
}

Task<> EnemyDraw() {
    PokerPileInfo& piles = PilesOf(CampType::Enemy);
    const Pokers moved = piles.DrawToHand(1);
    // The first card of a hand stays hidden until the fight.
    for (const auto& card : moved) card->IsBack = piles.HandPile->GetCount() == 1;
    co_await Table().EnemyHand.Spawn(Items(moved, &MainLinePhaseManager::ShowDrawnCard));
}

Task<> PlayerPalming() {
    CardTable& table = Table();
    if (const CardPtr card = table.Palming.NextCard()) {
        co_await TriggerManager::FireAndWait(SkillTriggerType::OnSwapCard, card->Poker.get(),
                                             ObserverRef(card->Poker.get()));
        co_await table.Palming.PalmingToHandAnim(card, &MainLinePhaseManager::CardDrawn);
    }
    co_await table.Palming.Spawn(Items(PilesOf(CampType::Player).DrawToPalming(1), nullptr));
    PokerManager::AnnounceCards();
}

Task<> DropHand(CampType campType) {
    const PokerPile& hand = *PilesOf(campType).HandPile;
    const Pokers cards = hand.GetPokers();
    if (cards.empty() && campType == CampType::Enemy) co_return;
    for (auto card = cards.rbegin(); card != cards.rend(); ++card) {
        // What one card sets off may have taken others away.
        if (hand.GetPokerIndex(card->get()) < 0) continue;
        const ObserverRef dropped(card->get());
        co_await TriggerManager::Fire(SkillTriggerType::OnPokerDrop, dropped, dropped);
    }
    co_await CustomGameEntry::Get<GameTaskManager>().WaitTaskDone();
    PilesOf(campType).HandToDiscard();
    if (campType == CampType::Enemy) {
        co_await Table().EnemyHand.HandToDiscard();
    } else {
        const std::vector<Task<>> both{Table().ShowArea.DeckFade(), Table().PlayerHand.HandToDiscard()};
        co_await engine::AllEnd(both);
    }
}

Task<bool> Open() {
    const auto* hero = Hero().HeroDataConfig;
    if (!Duel().CheckValid() || !hero) co_return false;
    auto& cards = Cards();
    cards.InitRandomPokerToBattleAndLeft(hero->DrawCardNum);
    const int left = static_cast<int>(cards.PlayerLeftPokerDatas().size());
    const CardChoice question(EChoicePlace::BattleDeck, cards.PlayerBattleDeckPokerDatas(),
                              std::min(hero->RedrawNum, left));
    const Pokers unwanted = co_await Table().Chooser.Choose(question);
    co_await Exchange(unwanted);
    co_await engine::Delay(200);
    co_await Table().Palming.Spawn(
        Items(PilesOf(CampType::Player).DrawToPalming(Duel().player->ExportPalmNum()), nullptr));
    const Pokers& others = PilesOf(CampType::Player).DrawPile->GetPokers();
    Table().Pictures().ToDrawPile(others);
    co_await engine::Delay(50 * static_cast<std::int64_t>(others.size()));
    Duel().GameInningData.IsBattlePokerSelecting = false;
    GameEntry::Messenger().SendEvent(runtime::AZorvEventName::EVENT_ON_BATTLE_CARD_SELECTED);
    PokerManager::AnnounceCards();
    co_return true;
}

Task<bool> Draw(CampType campType) {
    if (!Duel().CheckValid()) co_return false;
    if (campType == CampType::Enemy) co_await EnemyDraw();
    if (campType == CampType::Player) {
        co_await Duel().player->CheckShuffleAnim();
        co_await PlayerDraw();
        co_await Duel().player->CheckShuffleAnim();
    }
    co_return true;
}

Task<bool> Palm(CampType campType) {
    if (!Duel().CheckValid()) co_return false;
    if (campType == CampType::Player) {
        co_await Duel().player->CheckShuffleAnim();
        co_await PlayerPalming();
        co_await Duel().player->CheckShuffleAnim();
    }
    co_return true;
}

Task<bool> EndTurn() {
    if (!Duel().CheckValid()) co_return false;
    const std::vector<Task<>> both{DropHand(CampType::Player), DropHand(CampType::Enemy)};
    co_await engine::AllEnd(both);
    PokerManager::AnnounceCards();
    co_return true;
}

}  // namespace

Task<bool> MainLinePhaseManager::OpeningPhase() {
    return Duel().WithinDuel(&Open);
}

Task<bool> MainLinePhaseManager::DrawPhase(CampType campType) {
    return Duel().WithinDuel([campType] { return Draw(campType); });
}

Task<bool> MainLinePhaseManager::PalmingPhase(CampType campType) {
    return Duel().WithinDuel([campType] { return Palm(campType); });
}

Task<bool> MainLinePhaseManager::TurnEndPhase() {
    return Duel().WithinDuel(&EndTurn);
}

Task<> MainLinePhaseManager::CardDrawn(std::shared_ptr<Poker> card) {
    const ObserverRef hero = Heroes().GetPlayerRole(card->CampType);
    const ObserverRef drawn(card.get());
    co_await TriggerManager::Fire(SkillTriggerType::OnPokerDraw, hero, drawn);
    co_await TriggerManager::Fire(SkillTriggerType::OnDrawedOut, drawn, drawn);
    co_await CustomGameEntry::Get<GameTaskManager>().WaitTaskDone();
}

Task<> MainLinePhaseManager::ShowDrawnCard(std::shared_ptr<Poker> card) {
    co_await CardDrawn(std::move(card));
    PokerManager::AnnounceCards();
}

Task<> MainLinePhaseManager::ShowDecks() {
    Table().Pictures().Panels(true);
    co_await engine::NextFrame();
    co_await engine::Delay(500);
}

void MainLinePhaseManager::HideDecks() {
    Table().Pictures().Panels(false);
}

}  // namespace game
