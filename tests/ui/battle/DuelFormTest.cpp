/*
 * Plays duels on the screen by pointer and by key, and checks which controls answer at each
 * moment, how long things stay in sight and where cards and panels end up. The fixture opens a
 * duel and confirms the choice that comes with its opening; a test then lets frames pass until the
 * controls are interactive, presses something by its object path, and compares the screen with the
 * state of the duel. Draw piles are stacked beforehand where the points matter. Waits are counted
 * in frames, and many of them only let an animation or a lock on the buttons run out. The flight
 * test at the end does without the fixture.
 */
#include <gmock/gmock.h>

#include <set>

#include "engine/draw/Screen.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Remote.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Ui.h"
#include "game/Game.h"
#include "runtime/constants/EventNames.h"
#include "runtime/forms/UIExtension.h"
#include "support/AppTest.h"
#include "support/DuelOnScreen.h"
#include "ui/battle/bar/FlyToOwner.h"

using namespace game;
using engine::Remote;

namespace {

constexpr int StoveKing = 1010;  // ten points

class DuelFormTest : public tests::AppTest {
protected:
    // The listener goes in before the duel opens, so that it is there for the choice at the
    // beginning. Tests that use an ability still expect its question to stay open after this, and
    // answer it by pressing a card.
    void SetUp() override {
        duel.Enrich();
        duel.Table().Chooser.Asked.Add(engine::On([this](const CardChoice&) { duel.Table().Chooser.Confirm(); }));
        duel.Open();
    }

    /// What can be pressed now, a letter each, in the order of the player's sight.
    static std::string Open() {
        // The order of this table is the order of the letters in each expected string, so a new
        // entry in the middle changes those strings too. With all nine open the result is
        // "DSshbBpdX".
        constexpr std::pair<char, const char*> Buttons[] = {
            {'D', "hitBtn"},
            {'S', "standBtn"},
            {'s', "PalmingPileBtn"},
            {'h', "skillItem1/Button"},
            {'b', "bossSkillItem1/Button"},
            {'B', "bossSkillItem2/Button"},
            {'p', "DuelPotionList/btn#1"},
            {'d', "PlayerArea/darwPileBtn"},
            {'X', "Btn_Setting"},
        };
        std::string open;
        for (const auto& [letter, path] : Buttons) {
            // A button that isn't on the screen and one that is there but can't act both count as
            // closed. A path in the table has to lead to an object that carries a Button.
            const engine::Object* button = Remote::Find(path);
            if (button && button->Get<engine::Button>()->CanAct()) open += letter;
        }
        return open;
    }

    // Static and without parameters, so that its address can be handed to Until as a condition.
    static bool IsMine() { return Duel().Controls.IsInteractive(); }
    // Presses a place on the screen instead of a named object, as a hand would that doesn't look.
    // The pointer has to arrive before it goes down, and no frame passes between the three steps.
    static void Press(engine::Vector2 at) {
        auto& input = engine::Get<engine::Input>();
        input.MovePointer(at);
        input.PressPointer(at);
        input.ReleasePointer(at);
    }

    tests::DuelOnScreen duel{1, 11};
};

TEST_F(DuelFormTest, EachMomentOpensWhatItAllows) {
    GameInningData& words = Duel().GameInningData;
    Frames(120);
    EXPECT_EQ(Open(), "X") << "the heroes come";
    // The flag belongs to the state of the duel, not to the buttons; the two frames after it let
    // the buttons follow before they are read.
    ASSERT_TRUE(Until([&] { return words.IsDealNCardStarting; }));
    Frames(2);
    EXPECT_EQ(Open(), "spX") << "the first cards are dealt";
    ASSERT_TRUE(Until(&IsMine));
    Frames(60);
    // Each letter is there. The B is expected only while he has drawn nothing in this turn: it is
    // gone in the loop below and comes back after the next deal.
    EXPECT_EQ(Open(), "DSshbBpdX") << "his turn, nothing is drawn yet";
    Remote::Press("hitBtn");
    Frames(4);
    EXPECT_EQ(Open(), "spX") << "he draws";

    // Ten points a card bring him over his limit after a few draws, so six of them are enough for
    // the loop.
    duel.Stack(*duel.Piles(CampType::Player).DrawPile, std::vector<int>(6, StoveKing));
    // Twenty frames after a press the card must already count. If it didn't, the loop would go
    // round once more and wait for a Draw button that stays shut when he has too much.
    while (!Cards().IsBoom(CampType::Player)) {
        ASSERT_TRUE(Until([] { return Remote::CanPress("hitBtn"); }));
        EXPECT_EQ(Open(), "DSshbpdX") << "later in his turn";
        Remote::Press("hitBtn");
        Frames(20);
    }
    ASSERT_TRUE(Until(&IsMine));
    Frames(60);
    // Over the limit, Draw and the sleeve close, while Stand, abilities, potions and the list of
    // the pile stay open.
    EXPECT_EQ(Open(), "ShbpdX") << "too much";

    Remote::Press("skillItem1/Button");
    CardChooser& chooser = duel.Table().Chooser;
    ASSERT_TRUE(Until([&] { return chooser.Question(); }));
    EXPECT_EQ(Open(), "X") << "he uses something, and is asked for a card";
    chooser.Press(*chooser.Question()->Cards.front());
    ASSERT_TRUE(Until(&IsMine));

    Remote::Press("standBtn");
    Frames(3);
    EXPECT_EQ(Open(), "pX") << "he has stood";
    ASSERT_TRUE(Until([&] { return Duel().GameInBattle(); }));
    Frames(2);
    EXPECT_EQ(Open(), "") << "the soldiers fight";
    ASSERT_TRUE(Until([&] { return words.IsDealNCardStarting; }));
    Frames(2);
    EXPECT_EQ(Open(), "spX") << "the next cycle";
    // The limit drops by ten while the cards are still being dealt, so the turn begins with too
    // much in hand though he has drawn nothing. That is why D and s are missing below, but B is
    // there.
    Duel().player->FixedMaxCardPoint -= 10;
    ASSERT_TRUE(Until(&IsMine));
    Frames(60);
    EXPECT_EQ(Open(), "ShbBpdX") << "he was dealt too much, which a higher limit may help";
}

// He stands, goes on pressing Draw in a steady rhythm through the whole fight, and must not draw
// by accident as soon as the new turn begins. Draw has to ignore him for a while, look pale as
// long as it does, and then obey.
TEST_F(DuelFormTest, WhoPressesOnThroughAFightSeesHisCardsFirst) {
    ASSERT_TRUE(Until(&IsMine));
    for (const CampType side : {CampType::Player, CampType::Enemy}) {
        // Sixty equal cards a side last for all the rounds below and keep each of them alike.
        duel.Stack(*duel.Piles(side).DrawPile, std::vector<int>(60, 1002));
    }
    Frames(100);
    // Taken once while the button is there. During the fight he presses this spot whether or not
    // anything lies on it.
    const engine::Vector2 draw = Remote::PlaceOf(Remote::Need("hitBtn"));
    for (const bool isByKeys : {false, true}) {
        const auto press = [&] { isByKeys ? Remote::PressKey(engine::Key::Enter) : Press(draw); };
        if (isByKeys) Remote::PressKey(engine::Key::Up);  // the first key only brings the focus
        Frames(100);
        // Different rhythms make the presses fall at different moments of the lock, so that the
        // result doesn't hang on a lucky frame.
        for (const int pace : {24, 28, 36}) {
            SCOPED_TRACE(testing::Message() << (isByKeys ? "A" : "the mouse") << " each " << pace << " frames");
            Remote::Press("standBtn");
            ASSERT_TRUE(Until([&] { return !IsMine(); }));
            int frames = 0, seen = 0, lit = 0;  // in all, since his cards lie there, and presses on a lit Draw
            // The loop runs through the fight while seen is 0, then for as long as the turn stays
            // his. Say the turn comes in frame 500 at a pace of 24: the presses in frames 504 and
            // 528 find seen at 4 and 28 and must be ignored; the one in frame 552 finds it at 52
            // and may draw, which ends the loop.
            for (; (seen == 0 || IsMine()) && frames < 3600; ++frames) {
                if (frames % pace == 0) {
                    // Counted before the press, since a press that is heard ends his turn. IsMine
                    // comes first, so the button is looked up only when it is his turn. The sum
                    // must be 1: the one press that finds Draw lit is the one that works.
                    lit += IsMine() && !Remote::Need("hitBtn").Get<engine::Button>()->IsPale();
                    press();
                }
                Frames(1);
                // Starts with the first frame of his turn and then counts each frame, also the one
                // in which the turn ends.
                seen += seen > 0 || IsMine();
            }
            EXPECT_GE(seen, 30) << "he has drawn unread";
            EXPECT_LT(seen, 100) << "nobody hears him";
            EXPECT_EQ(lit, 1) << "it shines, and isn't heard";
            // From now on he knows what he does, however quickly.
            ASSERT_TRUE(Until(&IsMine));
            press();
            // Ten frames are far fewer than the 30 he had to wait above, so this fails if the lock
            // also guards the later draws of a turn.
            EXPECT_TRUE(app.FrameUntil([&] { return !IsMine(); }, 10)) << "his second draw isn't heard";
            ASSERT_TRUE(Until(&IsMine));
            Frames(100);
        }
    }
}

// The same impatience, but inside one turn: when little room is left under the limit, the lock has
// to come back after a draw too.
TEST_F(DuelFormTest, WhereMostCardsSpillHeSeesHisPointsFirst) {
    constexpr int Card = 1002, Points = 2, Room = 4;
    ASSERT_TRUE(Until(&IsMine));
    duel.Stack(*duel.Piles(CampType::Player).DrawPile, std::vector<int>(60, Card));
    Frames(100);
    for (const bool isByKeys : {false, true}) {
        SCOPED_TRACE(isByKeys ? "A" : "the mouse");
        const auto press = [&](const char* button, engine::Key key) {
            isByKeys ? Remote::PressKey(key) : Press(Remote::PlaceOf(Remote::Need(button)));
        };
        if (isByKeys) Remote::PressKey(engine::Key::Up);  // the first key only brings the focus
        Frames(100);
        Player& player = *Duel().player;
        // Sets the limit to his points, plus the card he is about to draw, plus the room left
        // after it. With 12 points and a limit of 21 this adds 12 + 2 + 4 - 21 = -3: the limit
        // becomes 18, and the drawn two leaves him at 14 with room for 4.
        player.FixedMaxCardPoint += player.GetRealCardPoint() + Points + Room - player.MaxCardPoint();
        press("hitBtn", engine::Key::Enter);
        ASSERT_TRUE(Until([] { return !IsMine(); }));
        int seen = 0;
        // Counts as in the test before: nothing until the turn is back, then each frame until a
        // press is heard.
        for (int frame = 0; (seen == 0 || IsMine()) && frame < 600; ++frame) {
            if (frame % 24 == 0) press("hitBtn", engine::Key::Enter);
            Frames(1);
            seen += seen > 0 || IsMine();
        }
        EXPECT_GE(seen, 30) << "he has drawn unread";
        EXPECT_LT(seen, 90) << "nobody hears him";
        ASSERT_TRUE(Until(&IsMine));
        // The turn has only just come back, so Draw is still pale. Stand is pressed at this very
        // moment, because the lock must hold up Draw alone.
        EXPECT_TRUE(Remote::Need("hitBtn").Get<engine::Button>()->IsPale());
        press("standBtn", engine::Key::Digit2);
        EXPECT_TRUE(app.FrameUntil([] { return !IsMine(); }, 6)) << "whoever stands is heard at once";
        ASSERT_TRUE(Until(&IsMine));
    }
}

TEST_F(DuelFormTest, WhoseTurnItIsStaysLongEnoughToBeRead) {
    // Equal frames in a row are gathered in one entry: two frames without a sign and three with
    // "Mine" give {"", 2}, {"Mine", 3}.
    std::vector<std::pair<std::string, int>> signs;  // each with its frames
    const auto watching = app.During(engine::Phase::Particles, [&] {
        std::string now;
        // Names are joined, so two signs shown together make an entry of their own, such as
        // "MineTheirs", and even a short overlap is noticed.
        for (const char* sign : {"Mine", "Theirs", "Spilled", "Helpless"}) {
            if (Remote::Find(std::string("TurnSign/") + sign)) now += sign;
        }
        if (signs.empty() || signs.back().first != now) signs.emplace_back(now, 0);
        ++signs.back().second;
    });
    while (!Duel().GameInBattle()) {
        // After he stands the controls may not open again before the fight, so either event has to
        // end the wait.
        ASSERT_TRUE(Until([&] { return Duel().Controls.IsInteractive() || Duel().GameInBattle(); }));
        Frames(30);
        Remote::TryPress(Duel().Controls.CanDraw() ? "hitBtn" : "standBtn");
        Frames(5);
    }
    std::set<std::string> seen;
    for (const auto& [sign, frames] : signs) {
        seen.insert(sign);
        // This holds for the empty entry as well: a gap between two signs must not be a mere
        // flicker either.
        EXPECT_GT(frames, 15) << sign;
    }
    // The other two signs depend on how the cards fall, so they aren't demanded.
    EXPECT_TRUE(seen.contains("Mine") && seen.contains("Theirs"));
}

TEST_F(DuelFormTest, TheStatisticsStayOnTheScreen) {
    ASSERT_TRUE(Until(&IsMine));
    Frames(60);
    Remote::Press("StatisticsBtn");
    Frames(20);
    // Far more than the screen is wide or high, so the panel has to be stopped at the edge. The
    // drag goes on over several frames, and the task is kept to learn when it is done.
    const engine::Task<> drag = Remote::Drag("UIStatisticsPanelForm/Trans_Main", engine::Vector2{2000, -2000});
    ASSERT_TRUE(Until([&] { return drag.Done(); }));
    engine::Get<engine::Screen>().SetSize(2400, 1080);  // lower than it was
    Frames(3);
    engine::Object& board = Remote::Need("UIStatisticsPanelForm/Trans_Main");
    const engine::Rect& area = engine::RectTransform::On(board).Local();
    // The lower right corner of the panel, which the drag has pushed to the lower right corner of
    // the screen. Heights count from the bottom, so it must lie at (2400, 0) after the change of
    // size.
    const engine::Vector2 corner = engine::Get<engine::Ui>().ToScreen(board, {area.Max().x, area.y});
    EXPECT_NEAR(corner.x, 2400, 1);
    EXPECT_NEAR(corner.y, 0, 1);
}

// One key does three things in turn: it opens the sleeve with the focus on the first card, moves
// on to the next, and takes a card once Enter has picked one.
TEST_F(DuelFormTest, KeysReachEachCardUpTheSleeve) {
    ASSERT_TRUE(Until(&IsMine));
    Frames(60);
    const auto press = [this](engine::Key key) {
        Remote::PressKey(key);
        Frames(20);
    };
    const auto isOn = [](const char* card) {
        return engine::Get<engine::Pointers>().Selected() == Remote::Find("palmingCardDeck/" + std::string(card));
    };
    press(engine::Key::Digit3);  // the first key only takes over from the mouse
    Frames(20);
    press(engine::Key::Digit3);
    EXPECT_TRUE(isOn("0"));
    press(engine::Key::Digit3);
    EXPECT_TRUE(isOn("1"));
    // Nothing is picked yet, so there is nothing to take, and Draw stays away while the sleeve is
    // open.
    EXPECT_FALSE(Remote::CanPress("palmingBtn") || Remote::Find("hitBtn"));
    press(engine::Key::Enter);
    EXPECT_TRUE(Remote::CanPress("palmingBtn"));
    const int times = Duel().player->CurrentPalmingTimes();
    press(engine::Key::Digit3);
    EXPECT_EQ(Duel().player->CurrentPalmingTimes(), times - 1) << "the key that says Palm takes the card";
}

TEST_F(DuelFormTest, OfTwoCardsUpTheSleeveHePicksOne) {
    ASSERT_TRUE(Until(&IsMine));
    Frames(60);
    const auto press = [this](const char* button) {
        Remote::Press(button);
        Frames(40);
    };
    const auto& sleeve = duel.Table().Palming;
    press("PalmingPileBtn");
    EXPECT_TRUE(sleeve.IsOffering());
    EXPECT_FALSE(Remote::Find("hitBtn")) << "who presses where Palm is used to come would draw";
    EXPECT_FALSE(Remote::CanPress("palmingBtn"));
    // Closing the sleeve without a choice must give Draw back.
    press("palmingHideBtn");
    EXPECT_TRUE(Remote::CanPress("hitBtn"));
    press("PalmingPileBtn");
    press("palmingCardDeck/1");
    EXPECT_EQ(sleeve.NextCard(), sleeve.GetCards()[1]);
    EXPECT_FALSE(sleeve.GetCards()[0]->Selected);
    // Kept before the press, because NextCard no longer means this card once it has left the
    // sleeve.
    const auto card = sleeve.NextCard()->Poker;
    press("palmingBtn");
    ASSERT_TRUE(Until(&IsMine));
    EXPECT_THAT(duel.Piles(CampType::Player).HandPile->GetPokers(), testing::Contains(card));
}

TEST_F(DuelFormTest, CardsToChooseFromLieWhereTheyHaveLanded) {
    ASSERT_TRUE(Until(&IsMine));
    // Three more cards would otherwise bring him over the limit and end the drawing early.
    Duel().player->FixedMaxCardPoint += 100;
    for (int i = 0; i < 3; ++i) {
        Duel().OnClickDrawCard();
        // First the turn has to close, then to open again. Waiting only for the second would
        // succeed at once, as the turn is still open just after the click.
        ASSERT_TRUE(Until([&] { return !IsMine(); }) && Until(&IsMine));
    }
    Frames(60);
    Remote::Press("skillItem1/Button");
    // With the two he was dealt he holds five cards, places 0 to 4. The first place is measured as
    // soon as the fourth card is there, and must be the same when the question opens with all
    // five.
    ASSERT_TRUE(Until([] { return Remote::Find("playerLayout/3"); }));
    const auto placeOfFirst = [] { return Remote::PlaceOf(Remote::Need("playerLayout/0")).x; };
    const float landed = placeOfFirst();
    ASSERT_TRUE(Until([&] { return duel.Table().Chooser.Question(); }));
    EXPECT_TRUE(Remote::Find("playerLayout/4"));
    EXPECT_NEAR(placeOfFirst(), landed, 1) << "who taps there chooses another one";
}

TEST_F(DuelFormTest, TheSleeveOpensOnlyForACard) {
    ASSERT_TRUE(Until(&IsMine));
    Frames(60);
    // Cards to choose from may lie above it.
    Remote::Press("skillItem1/Button");
    ASSERT_TRUE(Until([&] { return duel.Table().Chooser.Question(); }));
    Frames(60);
    engine::PointerEvent release;
    release.place = Remote::PlaceOf(Remote::Need("PalmingPileBtn"));
    // The release goes straight to a card of the choice, with a place that also lies over the
    // sleeve. It must count for the card and not open the sleeve below.
    engine::Pointers::Raise(Remote::Need("playerLayout/1"), &engine::PointerUpHandler::OnPointerUp, release);
    Frames(3);
    EXPECT_FALSE(duel.Table().Palming.IsOffering()) << "he has chosen a card";
    duel.Table().Chooser.Press(*duel.Table().Chooser.Question()->Cards.front());
    ASSERT_TRUE(Until(&IsMine));
    Frames(60);

    // The last card leaves it, and none follows.
    Duel().player->FixedMaxCardPoint += 100;
    PokerPileInfo& mine = duel.Piles(CampType::Player);
    // With both piles empty no new card can come up the sleeve, so the presses below really use it
    // up.
    for (PokerPile* pile : {mine.DrawPile.get(), mine.DiscardPile.get()}) pile->Clear();
    // With two cards he has to open the sleeve, pick one and take it. The last one needs no
    // picking: opening and taking are enough.
    for (const char* button : {"PalmingPileBtn", "palmingCardDeck/1", "palmingBtn", "PalmingPileBtn", "palmingBtn"}) {
        ASSERT_TRUE(Until(&IsMine));
        Remote::Press(button);
        Frames(40);
    }
    ASSERT_TRUE(Until([&] { return mine.PalmingPile->GetCount() == 0; }));
    Remote::Press("PalmingPileBtn");
    Frames(5);
    EXPECT_FALSE(Remote::Find("hitBtn")) << "the next one may be on its way";
    ASSERT_TRUE(Until(&IsMine));
    Frames(5);
    EXPECT_TRUE(Remote::Find("hitBtn"));
    // The pile needs cards again, or there would be nothing to draw. While this draw goes on the
    // sleeve stays shut, unlike in the first test, where it still held cards.
    duel.Stack(*mine.DrawPile, std::vector<int>(9, 1002));
    Duel().OnClickDrawCard();
    Frames(10);
    EXPECT_FALSE(IsMine() || Remote::CanPress("PalmingPileBtn")) << "nothing will come there";
}

/// His cards may be shuffled again before the form that asked for the last time is gone.
TEST_F(DuelFormTest, EachQuestionForACardThatWasLeftOutIsSeen) {
    ASSERT_TRUE(Until(&IsMine));
    const std::string form = "UIBattleAddPokerToDrawForm";
    const Pokers& cards = Cards().PlayerBattleDeckPokerDatas();
    const CardChoice question(EChoicePlace::LeftOver, Pokers(cards.begin(), cards.begin() + 3), 1);
    // An ASSERT in here leaves only the lambda, so the callers wrap it in ASSERT_NO_FATAL_FAILURE
    // to stop the test as well.
    const auto answer = [&] {
        ASSERT_TRUE(app.FrameUntil([&] { return Remote::Find(form + "/Headline"); }, 60 * 5));
        Frames(30);
        Remote::Press(form + "/BattleAddPokerToDrawItem#1");
        Frames(3);
        Remote::Press(form + "/Btn_Confirm");
        Frames(3);
    };
    const engine::Task<Pokers> first = duel.Table().Chooser.Choose(question);
    // Asked before the first is answered, so it has to wait its turn and then appear by itself.
    const engine::Task<Pokers> waiting = duel.Table().Chooser.Choose(question);
    ASSERT_NO_FATAL_FAILURE(answer());
    ASSERT_NO_FATAL_FAILURE(answer()) << "asked while the card flew";
    EXPECT_TRUE(first.Done() && waiting.Done());
    // Chosen to fall into the fading of the form. The two assertions below prove that it did, so a
    // change in the length of the fade shows up here and not as a puzzling failure later.
    Frames(38);
    ASSERT_TRUE(Remote::Find(form));
    ASSERT_LT(engine::CanvasGroup::Above(*Remote::Find(form)).opacity, 1);
    const engine::Task<Pokers> next = duel.Table().Chooser.Choose(question);
    ASSERT_NO_FATAL_FAILURE(answer()) << "asked while the form faded";
    EXPECT_TRUE(next.Done());
    EXPECT_TRUE(Until([&] { return !Remote::Find(form); }));
}

TEST_F(DuelFormTest, WhatTheHeroGainsArrives) {
    int landed = 0;
    const auto fly = [&](const char* picture) {
        battle::FlyToOwner(runtime::AZorvEventName::EVENT_ON_FLYREMAINS_TO_OWNER,
                           *Remote::Need(picture).Get<engine::Picture>(), [&] { ++landed; });
    };
    Frames(120);
    fly("Btn_BattleSpeed");
    // The flight has to take more than 30 frames and at most 50.
    Frames(30);
    EXPECT_EQ(landed, 0) << "it is on its way";
    Frames(20);
    EXPECT_EQ(landed, 1);
    fly("Btn_BattleSpeed");
    // Closing the form that shows the flight ends it early, and the callback must come within this
    // call, as no frame passes before the check.
    runtime::UIExtension::CloseUI(runtime::EUIFormId::UIShowEffectForm);
    EXPECT_EQ(landed, 2) << "nobody sees it any more";
    // With the form closed there is nothing to fly on, so the callback comes at once. Otherwise
    // whoever waits for the landing would wait forever.
    fly("Btn_BattleSpeed");
    EXPECT_EQ(landed, 3);
}

// Leaving the scope ends the application and with it the object that holds the flight. A landing
// that is destroyed this way must not call back.
TEST(FlightTest, NobodyHearsOfItWhenTheProgramEnds) {
    struct Sky : engine::Component {
        std::shared_ptr<battle::Landed> flight;
    };
    const engine::Application app{{}};
    const auto landed = [] { ADD_FAILURE() << "most of the game is gone by then"; };
    engine::Object::Create("Sky").Add<Sky>().flight = std::make_shared<battle::Landed>(landed);
}

}  // namespace
