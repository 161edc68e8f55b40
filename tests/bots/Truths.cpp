/*
 * Holds a running duel against a set of rules in the End phase of the frame and logs an error for
 * a rule that is broken. The constructor hooks Look into that phase. Look leaves early unless
 * there is a valid duel and both sides have piles; then the LookAt methods compare what different
 * parts of the game say about the same cards, soldiers and heroes, and hand the results to Claim.
 * Some rules need a memory between frames: the order in which the cards last lay, the alarm and
 * two counters. Look is meant to run once a frame, for one counter counts its calls and the other
 * adds up frame times.
 */
#include "bots/Truths.h"

#include <algorithm>

#include "engine/core/Application.h"
#include "engine/core/Log.h"
#include "game/Game.h"
#include "game/battle/heroes/PlayerEntityManager.h"
#include "game/battle/round/GameBattleBuffLogic.h"
#include "game/battle/round/GameBattleLogic.h"
#include "game/battle/soldiers/SoldierManager.h"
#include "game/duel/cards/PokerManager.h"
#include "game/duel/events/GameTaskManager.h"
#include "game/table/CardTable.h"
#include "game/util/HoverTips.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"
#include "support/Cards.h"

namespace tests {

using namespace game;
using runtime::CustomGameEntry;
using runtime::GameEntry;

namespace {

constexpr CampType Sides[] = {CampType::Player, CampType::Enemy};

/// Whether these lie in the hand one behind the other. What isn't there any more counts for nothing.
bool IsInOrder(const Pokers& seen, const Pokers& hand) {
    // The place of the last card that was found; the next one must not lie before it. In a hand of
    // A, B, C the cards A, C pass (places 0 and 2), but C, A fail, for 0 < 2. Nothing seen at all
    // is in order.
    auto last = hand.begin();
    for (const auto& card : seen) {
        const auto place = std::ranges::find(hand, card);
        if (place == hand.end()) continue;
        if (place < last) return false;
        last = place;
    }
    return true;
}

}  // namespace

// m_Looking is declared last in the class, so the other members exist before the hook is made and
// are still there when it goes.
Truths::Truths() : m_Looking(engine::Application::The().During(engine::Phase::End, [this] { Look(); })) {
    GameEntry::Messenger().RegisterEventNotReturn(runtime::AZorvEventName::EVENT_ON_DARW_STATE_BOOM,
                                                  engine::On<&Truths::Alarm>(this));
}

// `what` is kept and compared as a pointer, not by its text, so it must outlive this object, as a
// literal does. A rule that fails for ten cards in one frame comes from one literal and is logged
// once.
void Truths::Claim(bool holds, const char* what) {
    if (holds || std::ranges::count(m_Broken, what) > 0) return;
    m_Broken.push_back(what);
    engine::Log::Write(engine::LogLevel::Error, std::string("It isn't true that ") + what);
}

void Truths::Look() {
    const bool isDealt = std::ranges::all_of(Sides, [](CampType side) { return Cards().GetPokerPileInfo(side); });
    // The methods below use the piles of both sides without asking for null again.
    if (!Duel().CheckValid() || !isDealt) return;
    LookAtPiles();
    for (const CampType side : Sides) LookAtHand(side);
    LookAtSecrets();
    LookAtControls();
    LookAtWinner();
    LookAtTheFallen();
}

void Truths::LookAtPiles() {
    std::vector<const Poker*> all;
    all.reserve(m_Lying.size() + 1);
    for (const CampType side : Sides) {
        for (const PokerPile* pile : Cards().GetPokerPileInfo(side)->Piles()) {
            for (const auto& card : pile->GetPokers()) {
                all.push_back(card.get());
                Claim(card->DestPokerPileName == pile->GetName(), "a card knows in which pile it lies");
                Claim(card->CampType == side, "a card belongs to the side in whose pile it lies");
                Claim(!card->IsBack || side == CampType::Enemy, "the player sees his own cards");
            }
        }
    }
    // While nothing has moved since the last look, the sorting below is spared.
    if (all == m_Lying) return;
    // m_Lying keeps the order pile by pile, for the next frame compares with it. Just the local
    // list is sorted, by address, so that a card found twice becomes its own neighbour: a, b, a
    // turns into a, a, b.
    m_Lying = all;
    std::ranges::sort(all);
    Claim(std::ranges::adjacent_find(all) == all.end(), "a card lies in one pile");
}

void Truths::LookAtHand(CampType side) {
    const Pokers& hand = Cards().GetHandPokersByCampType(side);
    Claim(IsInOrder(Table().HandOf(side).GetPokers(), hand), "a hand is seen in the order in which it lies");

    const SoldierManager::Line& soldiers = CustomGameEntry::Get<SoldierManager>().GetSoldiersByCamp(side);
    Pokers line;
    for (const Soldier* soldier : soldiers) line.push_back(soldier->Data()->Poker);
    // A destroyed card excuses its soldier, who may stand a while longer than it lies in the hand.
    const auto hasCard = [&](const auto& card) {
        return std::ranges::find(hand, card) != hand.end() || card->HasDestroyed();
    };
    Claim(std::ranges::all_of(line, hasCard), "a soldier has a card in his hand");
    // Asked before the fight alone; once it has started, soldiers may differ from their cards.
    Claim(CustomGameEntry::Get<GameBattleLogic>().IsStarted() ||
              std::ranges::all_of(soldiers, [](const Soldier* soldier) { return IsAsHisCardSays(*soldier); }),
          "a soldier is what his card says");
    // Whoever had his figure before him may have left sideways.
    const auto isSeen = [](const Soldier* soldier) { return soldier->Owner().Scale().x != 0; };
    Claim(std::ranges::all_of(soldiers, isSeen), "a soldier can be seen");
    // With the hand A, B, C the player's soldiers stand C, B, A. IsInOrder wants them as the cards
    // lie, so his line is turned round; the enemy's is taken as it stands.
    if (side == CampType::Player) std::ranges::reverse(line);  // the newest card fights first
    Claim(IsInOrder(line, hand), "soldiers stand as their cards lie");
}

/// The game is a bet on what the other one holds.
void Truths::LookAtSecrets() {
    constexpr int Seldom = 30;  // frames: to put a tip together takes a while
    if (engine::Application::The().Clock().Frame() % Seldom > 0) return;
    for (const Soldier* soldier : CustomGameEntry::Get<SoldierManager>().GetSoldiersByCamp(CampType::Enemy)) {
        if (!soldier->Data()->Poker->IsBack || CustomGameEntry::Get<GameBattleLogic>().IsStarted()) continue;
        const auto tip = Util::HoverEntries(0, Util::HoverType::Creature, soldier);
        Claim(tip.front().Title == "??", "a tip doesn't tell who lies face down");
    }
}

void Truths::LookAtControls() {
    constexpr int Moment = 3;  // frames, for the machines to look
    const PlayerControls& controls = Duel().Controls;
    const PokerPileInfo& piles = *Cards().GetPokerPileInfo(CampType::Player);
    const bool isSpilled =
        Cards().GetCurrentCardPointByCamp(CampType::Player) > Cards().GetMaxPointByCamp(CampType::Player);
    // Both claims read as "if it is offered, then": they hold whenever the button is off, and
    // otherwise need points within the limit and a card to take.
    Claim(!controls.CanDraw() || (!isSpilled && !piles.NotCardCanDraw()), "Draw is offered when a card may help");
    Claim(!controls.CanPalm() || (!isSpilled && piles.PalmingPile->GetCount() > 0),
          "Palm is offered when a card may help");
    // An alarm counts until he is back within his limit, so the next time he spills he needs a new
    // one.
    if (!isSpilled) m_HasAlarm = false;
    // Who uses one thing after the other, faster than anybody can, leaves no moment to tell him.
    m_SpilledFor = isSpilled && controls.IsInteractive() ? m_SpilledFor + 1 : 0;
    // Without an alarm, three frames in a row in which he is spilled and may press something pass,
    // and the fourth breaks the rule. A frame in which he can't press anything starts the count
    // again.
    Claim(m_HasAlarm || m_SpilledFor <= Moment, "who has spilled is told so");
}

void Truths::LookAtWinner() {
    const auto& battle = CustomGameEntry::Get<GameBattleLogic>().GameBattleLogicData;
    const Character* hero = Heroes().GetPlayerRole(CampType::Player);
    // A win without a hero breaks the rule too.
    Claim(battle.GameWinState != GameWinState::PlayerWin || (hero && !hero->CheckDead()),
          "who wins has hit points left");
}

/// Whatever goes on, and whatever anybody drinks. What answers the same moment as he does has its time, however much
/// there is.
void Truths::LookAtTheFallen() {
    constexpr float Longest = 4;  // seconds
    const bool isOver = Duel().IsDecided || CustomGameEntry::Get<GameBattleLogic>().GameBattleLogicData.IsBattleEnd();
    const bool stands = isOver || !GameBattleBuffLogic::CheckPlayerOrEnemyDie();
    const bool waits = CustomGameEntry::Get<GameTaskManager>().IsTaskRunning();
    // Whoever stands sets the time back to 0; running tasks merely stop it. Three seconds fallen,
    // then two with tasks, then one more make 4, which is no longer below Longest.
    m_FallenFor = stands ? 0 : m_FallenFor + (waits ? 0 : engine::Application::The().Clock().Delta());
    Claim(m_FallenFor < Longest, "who has no hit points left falls");
}

}  // namespace tests
