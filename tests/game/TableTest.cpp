/*
 * Plays single phases of a duel with cards laid out by hand, then checks the piles of the rules as
 * well as the rows on the table. The usual path is to begin the duel, stack or deal known cards,
 * start a trace, await a phase or a show, and compare. A trace line starts with its frame number,
 * so the expected lists pin down timing as well as order. Piles may change as soon as a phase
 * starts, while the table needs further frames to show it. Questions to the player are answered
 * through the chooser, in a callback or between frames.
 */
#include <gmock/gmock.h>

#include "config/ConfigComponent.h"
#include "config/tables/ItemTables.h"
#include "engine/entity/EntityComponent.h"
#include "game/Game.h"
#include "game/battle/soldiers/SoldierManager.h"
#include "game/duel/events/GameTaskManager.h"
#include "support/DuelScene.h"
#include "support/TableTrace.h"

using namespace game;
using engine::Task;
using runtime::CustomGameEntry;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;
using testing::UnorderedElementsAre;
using testing::UnorderedElementsAreArray;

namespace {

// Cards whose soldiers have no abilities
constexpr int Imp = 1003, Pricklet = 1103, Anvil = 1008;

// Keeps the order of the pile. It suits tests where equal cards may stand for each other; where
// the very same card matters, the pointers are compared instead.
std::vector<int> Ids(const Pokers& cards) {
    std::vector<int> ids;
    for (const auto& card : cards) ids.push_back(card->CardId());
    return ids;
}

// The application is declared before the scene, so it exists when the scene is built and is
// destroyed after it. Swapping the two members would turn that round.
class TableTest : public testing::Test {
protected:
    PokerPileInfo& Own() { return duel.Piles(CampType::Player); }
    PokerPileInfo& Enemys() { return duel.Piles(CampType::Enemy); }

    engine::Application app{{}};
    tests::DuelScene duel;
};

TEST_F(TableTest, ADrawnCardCountsAtOnceAndBecomesASoldierWhenItHasBeenSeen) {
    duel.Begin();
    // A dealt card skips the flip and becomes a soldier at frame 20; the one the player draws
    // turns over first and gets there at frame 49. For the enemy the hand decides: with an empty
    // hand the card comes face down, with the Anvil in it the card is flipped and the soldier
    // stands at frame 37.
    const struct {
        const char* what;
        CampType side;
        bool isDealt;
        std::vector<int> hand;
        std::vector<std::string> way;
    } draws[] = {
        {"dealt",
         CampType::Player,
         true,
         {},
         {"0 appear 1003", "1 fly in 1003", "20 soldier 1003", "26 OnSoldieBeSummon", "27 OnPokerDraw 1003",
          "27 OnDrawedOut 1003"}},
        {"drawn",
         CampType::Player,
         false,
         {},
         {"0 appear 1003", "1 fly in 1003", "1 flip 1003", "49 soldier 1003", "55 OnSoldieBeSummon",
          "56 OnPokerDraw 1003", "56 OnDrawedOut 1003", "56 to PlayerHand 1003"}},
        {"face down",
         CampType::Enemy,
         false,
         {},
         {"0 appear 1003", "1 fly in 1003", "20 soldier 1003", "26 OnSoldieBeSummon", "27 OnPokerDraw 1003",
          "27 OnDrawedOut 1003"}},
        {"face up",
         CampType::Enemy,
         false,
         {Anvil},
         {"0 appear 1003", "1 fly in 1003", "1 flip 1003", "37 soldier 1003", "43 OnSoldieBeSummon",
          "44 OnPokerDraw 1003", "44 OnDrawedOut 1003"}},
    };
    for (const auto& draw : draws) {
        SCOPED_TRACE(draw.what);
        PokerPileInfo& piles = duel.Piles(draw.side);
        Duel().GameInningData.IsDealNCardStarting = draw.isDealt;
        // Stacking replaces what the pile held, so the cards of the round before don't count in
        // this one.
        duel.Stack(*piles.HandPile, draw.hand);
        duel.Stack(*piles.DrawPile, {Imp, Anvil});
        const auto trace = tests::TableTrace::Begin();
        const Task<bool> drawing = duel.Phases().DrawPhase(draw.side);
        // Read before anything is awaited: the rules put the card into the hand pile as the phase
        // starts, although its way on the table takes up to 56 frames. The Imp was stacked first,
        // so drawing takes from the front.
        const auto card = piles.HandPile->GetPokers().back();
        EXPECT_EQ(card->CardId(), Imp);
        EXPECT_EQ(card->IsBack, draw.side == CampType::Enemy && draw.hand.empty());
        duel.Await(drawing);
        EXPECT_THAT(trace->Lines(), testing::ElementsAreArray(draw.way));
        EXPECT_TRUE(card->Soldier());
        // The row on the table has to end with the very object that the hand pile got, not just
        // with another Imp.
        EXPECT_EQ(duel.Table().HandOf(draw.side).GetPokers().back(), card);
    }
}

TEST_F(TableTest, SomeCardsOfTheDeckAreLeftOutAndTwoMayBeExchangedForThem) {
    // Six ids twice make 12 cards, and the Imp and the Anvil bring the deck to 14. The question
    // offers 12 of them, so two are left out.
    game::Run().PokerDeckData->ClearPokerDeck();
    for (int card = 1102; card < 1102 + 6; ++card)
        game::Run().PokerDeckData->AddPoker(card), game::Run().PokerDeckData->AddPoker(card);
    game::Run().PokerDeckData->AddPoker(Imp);
    game::Run().PokerDeckData->AddPoker(Anvil);
    duel.Begin();
    auto& chooser = duel.Table().Chooser;
    Pokers unwanted;
    chooser.Asked.Add(engine::On([&](const CardChoice& question) {
        EXPECT_EQ(question.Cards.size(), 12);
        // All twelve are pressed, yet no more than two may end up chosen. They are copied out
        // before the answer is confirmed, to be compared once the phase is over.
        for (const auto& card : question.Cards) chooser.Press(*card);
        unwanted = question.Chosen();
        chooser.Confirm();
    }));
    duel.Await(duel.Phases().OpeningPhase());
    EXPECT_EQ(unwanted.size(), 2);
    // The two cards given up are now the ones left out, so the two that were left out before have
    // taken their places in the duel.
    EXPECT_THAT(Cards().PlayerLeftPokerDatas(), UnorderedElementsAreArray(unwanted));
    // One of the twelve is no longer in the draw pile, and the table's palming row has to hold the
    // same cards as the palming pile.
    EXPECT_EQ(Own().DrawPile->GetCount(), 11);
    EXPECT_EQ(duel.Table().Palming.GetPokers(), Own().PalmingPile->GetPokers());
    EXPECT_FALSE(Duel().GameInningData.IsBattlePokerSelecting);
}

TEST_F(TableTest, PalmingTakesTheVeryCardThatThePlayerHasPicked) {
    game::Run().RemainsData->AddRemains(15);  // a second card up the sleeve
    duel.Begin();
    // Both are Imps on purpose: ids couldn't tell which of them was taken, so the checks below
    // compare pointers.
    const Pokers sleeve = duel.Stack(*Own().PalmingPile, {Imp, Imp});
    duel.Await(duel.Table().Palming.Spawn({{sleeve[0]}, {sleeve[1]}}));
    // The Anvil lies in front, so it is the card that fills the gap in the sleeve: the trace shows
    // it appear at frame 80, after the palmed card has gone to the hand at 61.
    duel.Stack(*Own().DrawPile, {Anvil, Pricklet});

    auto& row = duel.Table().Palming;
    // Clicks the second card and tells whether it has become the next one to be palmed. A refused
    // click leaves the choice as it was.
    const auto pick = [&] {
        duel.Table().Clicked(*row.GetCards()[1]);
        return row.NextCard()->Poker == sleeve[1];
    };
    EXPECT_FALSE(pick()) << "it isn't his turn";
    // The conditions are met one at a time: first the controls, then a palming to spend. The same
    // click works once both are there.
    Duel().Controls.Interactive();
    EXPECT_FALSE(pick()) << "no palming is left";
    Duel().player->SetCurrentPalmingTimes(1);
    EXPECT_TRUE(pick());

    const auto trace = tests::TableTrace::Begin();
    duel.Await(duel.Phases().PalmingPhase(CampType::Player));
    // The second card was picked, so it goes to the hand, and the first stays in front and is next
    // in turn.
    EXPECT_THAT(Own().HandPile->GetPokers(), ElementsAre(sleeve[1]));
    EXPECT_THAT(Own().PalmingPile->GetPokers().front(), sleeve[0]);
    EXPECT_EQ(row.GetPokers(), Own().PalmingPile->GetPokers());
    EXPECT_EQ(row.NextCard()->Poker, sleeve[0]);
    // The gloves strike before the card moves.
    EXPECT_THAT(trace->Lines(),
                ElementsAre("1 OnSwapCard 1003", "3 OnGetBuff", "34 OnCharHurt", "35 to ShowArea 1003",
                            "54 soldier 1003", "60 OnSoldieBeSummon", "61 OnPokerDraw 1003", "61 OnDrawedOut 1003",
                            "61 to PlayerHand 1003", "80 appear 1008", "81 fly in 1008"));
}

TEST_F(TableTest, AtTheTurnsEndBothHandsAreDroppedAndACardMayLeaveForGood) {
    duel.Begin();
    const Pokers own = duel.Deal(CampType::Player, {Imp, Pricklet, Anvil});
    duel.Deal(CampType::Enemy, {Anvil});
    // With no card left to draw, the enemy gets his dropped Anvil shuffled back within the same
    // phase, so it is found in his draw pile and not among the dropped ones.
    duel.Stack(*Enemys().DrawPile, {});
    // A consumed card ends in the remove pile. On the table it still flies to the drop with the
    // others, so the trace alone wouldn't show the difference.
    own[1]->SetPokerIsConsume(true);
    // Dealing sets off tasks of its own. They have to be over before the trace starts, or their
    // lines would mix with those of the turn's end.
    duel.Await(CustomGameEntry::Get<GameTaskManager>().WaitTaskDone());
    const auto trace = tests::TableTrace::Begin();
    duel.Await(duel.Phases().TurnEndPhase());
    // The rules drop the player's hand from the back (1008, 1103, 1003) and then the enemy's card.
    // The table moves the player's cards from the front, at frame 87. The discard pile below
    // follows the rules: Anvil before Imp.
    EXPECT_THAT(trace->Lines(), ElementsAre("1 OnPokerDrop 1008", "1 OnPokerDrop 1103", "1 OnPokerDrop 1003",
                                            "1 OnPokerDrop 1008", "10 OnCharShuffle", "87 to OwnDrop 1003",
                                            "87 to OwnDrop 1103", "87 to OwnDrop 1008", "87 to EnemyDrop 1008"));
    EXPECT_THAT(Own().HandPile->GetPokers(), IsEmpty());
    EXPECT_THAT(Ids(Own().DiscardPile->GetPokers()), ElementsAre(Anvil, Imp));
    EXPECT_THAT(Ids(Own().RemovePile->GetPokers()), ElementsAre(Pricklet));
    EXPECT_THAT(Ids(Enemys().DrawPile->GetPokers()), ElementsAre(Anvil)) << "he had none left to draw";
    EXPECT_THAT(duel.Table().PlayerHand.GetCards(), IsEmpty());
    EXPECT_THAT(CustomGameEntry::Get<SoldierManager>().GetAllSoldiers(), IsEmpty());
}

TEST_F(TableTest, ASoldierWhoIsHiddenStandsInNoLine) {
    duel.Begin();
    const auto& soldiers = CustomGameEntry::Get<SoldierManager>();
    duel.Deal(CampType::Player, {Imp});
    ASSERT_THAT(soldiers.GetAllSoldiers(), SizeIs(1));
    // The soldier isn't removed and his card stays where it is. Hiding his entity is enough to
    // keep him out of the list.
    engine::Get<engine::EntityComponent>().HideAllLoadedEntities();
    EXPECT_THAT(soldiers.GetAllSoldiers(), IsEmpty());
}

TEST_F(TableTest, ShufflingBringsBackWhatWasDroppedAndOneCardThatWasLeftOut) {
    game::Run().PokerDeckData->ClearPokerDeck();
    for (const int card : {Imp, Pricklet}) game::Run().PokerDeckData->AddPoker(card);
    duel.Begin();
    // Drawing this single Imp empties the pile, and the shuffle follows within the same phase. The
    // new pile then holds all three cards: the two dropped Anvils and the one chosen.
    duel.Stack(*Own().DrawPile, {Imp});
    duel.Stack(*Own().DiscardPile, {Anvil, Anvil});
    auto& chooser = duel.Table().Chooser;
    int asked = 0;
    chooser.Asked.Add(engine::On([&](const CardChoice& question) {
        ++asked;
        EXPECT_EQ(question.Place, EChoicePlace::LeftOver);
        EXPECT_THAT(Ids(question.Cards), UnorderedElementsAre(Imp, Pricklet));
        // Unlike the exchange at the opening, this question can't be confirmed with nothing
        // chosen. The refusal leaves it open, so the Pricklet can still be pressed.
        EXPECT_FALSE(chooser.Confirm()) << "he has to choose one";
        for (const auto& card : question.Cards) {
            if (card->CardId() == Pricklet) chooser.Press(*card);
        }
        EXPECT_TRUE(chooser.Confirm());
    }));
    duel.Await(duel.Phases().DrawPhase(CampType::Player));
    EXPECT_THAT(Ids(Own().DrawPile->GetPokers()), UnorderedElementsAre(Anvil, Anvil, Pricklet));
    EXPECT_THAT(Own().DiscardPile->GetPokers(), IsEmpty());
    EXPECT_EQ(Cards().PlayerLeftPokerDatas().size(), 1);

    // The second draw finds an empty pile and a dropped card, just what would call for a shuffle.
    // As the enemy has no health left, no second question may come.
    duel.Enemy().Data()->SetCurHp(0);
    duel.Stack(*Own().DrawPile, {});
    duel.Stack(*Own().DiscardPile, {Anvil});
    duel.Await(duel.Phases().DrawPhase(CampType::Player));
    EXPECT_EQ(asked, 1) << "nobody draws any more once the duel is decided";
}

TEST_F(TableTest, WhatTheShowAreaShowsGoesWhereItBelongs) {
    // Each row gives what follows the show and the trace from its third line on. For example, a
    // plain move to the hand starts at frame 49, while a winner is celebrated at 49 and moves at
    // 187.
    const struct {
        EAfterShow then;
        CampType side;
        std::vector<std::string> way;
    } ways[] = {
        {EAfterShow::ToHand, CampType::Enemy, {"1 flip 1003", "49 to EnemyHand 1003"}},
        {EAfterShow::WinsToHand, CampType::Player, {"1 flip 1003", "49 win 1003", "187 to PlayerHand 1003"}},
        {EAfterShow::ToRemoved, CampType::Enemy, {"1 flip 1003", "151 to EnemyRemove 1003"}},
        {EAfterShow::Stays, CampType::Player, {"62 flip 1003"}},
    };
    duel.Begin();
    for (const auto& [then, side, way] : ways) {
        const auto card = duel.Stack(*duel.Piles(side).DiscardPile, {Imp}).front();
        const auto trace = tests::TableTrace::Begin();
        duel.Await(duel.Table().ShowArea.Spawn({{card, EDeckName::None, nullptr, then}}));
        const auto& lines = trace->Lines();
        // The first two lines of the trace are skipped, so there must be at least two, or the
        // iterator would run past the end.
        EXPECT_THAT(std::vector(lines.begin() + 2, lines.end()), testing::ElementsAreArray(way));
    }
}

TEST_F(TableTest, ACardThatIsStillShownAtTheTurnsEndIsSweptAway) {
    duel.Begin();
    const auto card = duel.Stack(*Own().DiscardPile, {Imp}).front();
    const auto trace = tests::TableTrace::Begin();
    // Left alone, a winner would reach the hand at frame 187. The turn ends after 100 frames, in
    // the middle of the show, so the card fades at 101 and the move to the hand is missing, which
    // the trace reports as -1.
    const Task<> winner = duel.Table().ShowArea.Spawn({{card, EDeckName::None, nullptr, EAfterShow::WinsToHand}});
    for (int i = 0; i < 100; ++i) app.Frame();
    duel.Await(duel.Phases().TurnEndPhase());
    // The show that was cut short must still come to its end, or whoever awaits it would hang.
    duel.Await(winner);
    EXPECT_EQ(trace->FrameOf("fade 1003"), 101);
    EXPECT_EQ(trace->FrameOf("to PlayerHand 1003"), -1);
    EXPECT_EQ(card->Card, nullptr);
}

TEST_F(TableTest, ThePlayerLooksAtTheNextCardsUntilHePressesOne) {
    duel.Begin();
    const Pokers cards = duel.Stack(*Own().DrawPile, {Imp, Anvil});
    // Without a press the cards go back by themselves at frame 290. A press after 150 frames sends
    // them back at 151. In both rounds the draw pile keeps its cards and their order.
    for (const bool isPressed : {false, true}) {
        const auto trace = tests::TableTrace::Begin();
        const Task<> looking = duel.Table().ShowArea.StarGazingShow(cards);
        for (int i = 0; i < 150; ++i) app.Frame();
        if (isPressed) duel.Table().Clicked(*duel.Table().ShowArea.GetCards().front());
        duel.Await(looking);
        EXPECT_EQ(trace->FrameOf("to OwnDraw 1003"), isPressed ? 151 : 290);
        EXPECT_THAT(duel.Table().ShowArea.GetCards(), IsEmpty());
        EXPECT_EQ(Own().DrawPile->GetPokers(), cards);
    }
}

TEST_F(TableTest, AChoiceIsCompleteWithAsManyCardsAsThereAre) {
    // Presses and chosen cards are indices into the hand dealt below. Pressing 0, 0, 1, 2 in the
    // picker takes the first card back and leaves 1 and 2, whereas in the hand, with one card
    // asked for, pressing 1 after 0 replaces it. While peeking, a second press doesn't take a card
    // back.
    const struct {
        const char* what;
        EChoicePlace place;
        int offered, amount;
        std::vector<int> presses, chosen;
    } choices[] = {
        {"in the order of choice", EChoicePlace::Picker, 3, 2, {2, 0}, {2, 0}},
        {"fewer than asked for", EChoicePlace::Picker, 1, 2, {0}, {0}},
        {"none at all", EChoicePlace::Picker, 0, 2, {}, {}},
        {"one put back", EChoicePlace::Picker, 3, 2, {0, 0, 1, 2}, {1, 2}},
        {"one too many", EChoicePlace::Hand, 3, 1, {0, 1}, {1}},
        {"only hidden cards are peeked at", EChoicePlace::Peek, 3, 2, {1, 2, 0}, {0}},
        {"what was peeked at stays chosen", EChoicePlace::Peek, 3, 1, {0, 0}, {0}},
        {"no card need be exchanged", EChoicePlace::BattleDeck, 3, 2, {}, {}},
    };
    duel.Begin();
    Pokers hand = duel.Deal(CampType::Enemy, {Imp, Pricklet, Anvil});
    // The first card is the hidden one that the peeking rows need: presses on 1 and 2 are ignored
    // there, and 0 counts.
    hand[0]->IsBack = true;
    auto& chooser = duel.Table().Chooser;
    for (const auto& choice : choices) {
        SCOPED_TRACE(choice.what);
        const Pokers offered(hand.begin(), hand.begin() + choice.offered);
        const Task<Pokers> answer = chooser.Choose({choice.place, offered, choice.amount});
        // Either a question comes up or the answer is already there, as may happen when no card is
        // offered, so waiting for the question alone wouldn't do.
        app.FrameUntil([&] { return chooser.Question() || answer.Done(); }, 1000);
        EXPECT_EQ(Duel().GameInningData.IsPeeking, choice.offered > 0);
        for (const int press : choice.presses) chooser.Press(*hand[static_cast<std::size_t>(press)]);
        chooser.Confirm();
        app.FrameUntil([&] { return answer.Done(); }, 1000);
        Pokers expected;
        for (const int card : choice.chosen) expected.push_back(hand[static_cast<std::size_t>(card)]);
        EXPECT_EQ(answer.Result(), expected);
        EXPECT_FALSE(Duel().GameInningData.IsPeeking);
        EXPECT_THAT(duel.Table().Picker.GetCards(), IsEmpty());
    }
}

TEST(TableAtAnyMomentTest, ADuelThatEndsLeavesNothingOnTheTable) {
    engine::Application app{{}};
    tests::DuelScene duel;
    // Ends the duel at twelve moments, from frame 0 to frame 99 in steps of nine, so that the end
    // falls into different stages of the draw and the choice. The same scene is begun and left
    // each time.
    for (int frames = 0; frames < 100; frames += 9) {
        SCOPED_TRACE(frames);
        duel.Begin();
        const Pokers hand = duel.Deal(CampType::Player, {Imp, Anvil});
        duel.Stack(*duel.Piles(CampType::Player).DrawPile, {Pricklet});
        // The choice and the draw run side by side and neither is awaited, so both may be under
        // way when the duel ends.
        const Task<Pokers> answer = duel.Table().Chooser.Choose({EChoicePlace::Picker, hand, 1});
        const Task<bool> draw = duel.Phases().DrawPhase(CampType::Player);
        for (int i = 0; i < frames; ++i) app.Frame();
        Duel().GameEnd();
        app.Frame();  // what has happened before is told a frame later
        const auto trace = tests::TableTrace::Begin();
        // Far longer than a draw takes, so a leftover step that still ran would show up in the
        // trace.
        for (int i = 0; i < 300; ++i) app.Frame();
        EXPECT_TRUE(draw.Done());
        // An unanswered question ends with an empty choice, so its waiting caller can go on.
        EXPECT_THAT(answer.Result(), IsEmpty());
        EXPECT_THAT(trace->Lines(), IsEmpty());
        for (CardDeckBase* row : duel.Table().Rows()) EXPECT_THAT(row->GetCards(), IsEmpty());
        duel.Leave();
    }
}

}  // namespace
