// Whoever plays with keys stands where he would look next, and one press more does no harm.
#include <gmock/gmock.h>

#include <set>

#include "engine/ui/Pointers.h"
#include "engine/ui/Remote.h"
#include "game/Game.h"
#include "runtime/entry/CustomGameEntry.h"
#include "support/AppTest.h"
#include "support/DuelOnScreen.h"
#include "ui/battle/cards/HorizontalCardHolder.h"
#include "ui/battle/popups/UIPokerPileForm.h"
#include "ui/toolkit/focus/CustomControlManager.h"
#include "ui/toolkit/tips/HoverTipViewManage.h"

using namespace game;
using engine::Key;
using engine::Remote;
using runtime::CustomGameEntry;

namespace {

class KeysTest : public tests::AppTest {
protected:
    void SetUp() override {
        duel.Enrich();
        // Only the choice at the beginning is confirmed here. Other questions stay open, so that
        // the tests can answer them by key.
        duel.Table().Chooser.Asked.Add(engine::On([this](const CardChoice& question) {
            if (question.Place == EChoicePlace::BattleDeck) duel.Table().Chooser.Confirm();
        }));
        duel.Open();
        ASSERT_TRUE(Until([] { return Duel().Controls.IsInteractive(); }));
        Frames(60);
        // This Enter must only bring the focus to Draw and not draw a card; the tests rely on
        // starting there.
        Press(Key::Enter, 40);  // it takes over from the mouse
        ASSERT_EQ(Focus(), "hitBtn");
    }

    void Press(Key key, int frames = 30) {
        Remote::PressKey(key);
        Frames(frames);
    }
    /// Until he may do something again.
    void Wait() {
        // A failed ASSERT leaves only this helper, which is why callers wrap it in
        // ASSERT_NO_FATAL_FAILURE.
        ASSERT_TRUE(Until([] { return Duel().Controls.IsInteractive(); }));
        Frames(40);
    }
    // Reads the focus from the frame that is drawn around it: the frame hangs below the focused
    // element, whose name is returned. In an ability the focus lies on its inner "Button", so
    // "skillItem1/Button" gives "skillItem1". Without a focus the result is empty.
    static std::string Focus() {
        const auto& keys = CustomGameEntry::Get<toolkit::CustomControlManager>();
        const engine::Object* at = keys.IsSelectedOne() ? keys.m_HandleBorder->Owner().Parent() : nullptr;
        if (at && at->Name() == "Button") at = at->Parent();  // of an ability
        return at ? at->Name() : "";
    }
    void GoTo(const std::string& element) {
        // Right has to lead to the element sooner or later. The bound only keeps the test from
        // running on if it doesn't.
        for (int i = 0; i < 100 && Focus() != element; ++i) Press(Key::Right, 4);
        ASSERT_EQ(Focus(), element);
    }
    int Points() { return Cards().GetCurrentCardPointByCamp(CampType::Player); }
    /// By A alone.
    void DrawTo(int points) {
        // Each round stacks the card that is missing, at most a ten: from 12 to 30 it takes a ten
        // and then an eight. The focus is checked before each draw, so it must come back to Draw
        // as long as points are missing.
        for (int i = 0; i < 5 && Points() < points; ++i) {
            ASSERT_EQ(Focus(), "hitBtn") << Points();
            const int next = Cinder + std::min(points - Points(), 10);
            duel.Stack(*duel.Piles(CampType::Player).DrawPile, {next, next});
            Press(Key::Enter);
            ASSERT_NO_FATAL_FAILURE(Wait());
        }
        EXPECT_EQ(Points(), points);
    }

    static constexpr int Cinder = 1000;  // cards, numbered by their points
    tests::DuelOnScreen duel{1, 11};
};

}  // namespace

TEST_F(KeysTest, WhoeverHasEnoughStandsOnStand) {
    // The card that brings him to exactly 21: with 13 points it is number 1008.
    const int last = Cinder + 21 - Points();
    duel.Stack(*duel.Piles(CampType::Player).DrawPile, {last, last});
    Press(Key::Enter, 20);
    // He keeps pressing while the card is on its way. None of these presses may be saved up and
    // carried out later, so the turn still has to be open afterwards.
    for (int i = 0; i < 20 && !Duel().Controls.IsInteractive(); ++i) Press(Key::Enter, 20);
    ASSERT_TRUE(Duel().Controls.IsInteractive());
    Press(Key::Enter, 3);
    EXPECT_EQ(Focus(), "standBtn");
    EXPECT_FALSE(Duel().Controls.IsInteractive()) << "he isn't heard at once";
}

TEST_F(KeysTest, WhoeverHasSpilledForGoodStandsOnStand) {
    // A potion may be a way out for someone with too much, and then the focus would have no reason
    // to go to Stand.
    for (int i = 0; i < game::PotionData::PotionSlotCount; ++i) game::Run().PotionData->RemovePotion(i);
    ASSERT_NO_FATAL_FAILURE(DrawTo(20));
    // From 20 a single ten leads to 30. The loop ends there, before it would ask for the focus on
    // Draw again.
    ASSERT_NO_FATAL_FAILURE(DrawTo(30));
    EXPECT_FALSE(Duel().Controls.HasWayOut());
    EXPECT_EQ(Focus(), "standBtn");
}

TEST_F(KeysTest, ARoundBeginsOnDraw) {
    ASSERT_NO_FATAL_FAILURE(GoTo("skillItem1"));
    Press(Key::Digit2);  // he stands, whatever he was reading
    EXPECT_EQ(Focus(), "standBtn");
    // The turn has to be seen closing first, or Wait would be content with the one that is just
    // ending.
    ASSERT_TRUE(Until([] { return !Duel().Controls.IsInteractive(); }));
    ASSERT_NO_FATAL_FAILURE(Wait());
    EXPECT_EQ(Focus(), "hitBtn");
}

TEST_F(KeysTest, WhateverHeUsesTheFocusIsBackWhereItWas) {
    const int points = Points();
    Press(Key::Q);  // his hero's ability asks for a card
    ASSERT_TRUE(Until([&] { return duel.Table().Chooser.Question(); }));
    Press(Key::Enter);
    ASSERT_NO_FATAL_FAILURE(Wait());
    EXPECT_EQ(Points(), points - 3);
    EXPECT_EQ(Focus(), "hitBtn");

    GoTo("PotionItem");
    const int potions = game::Run().PotionData->PotionCount();
    Press(Key::Enter);
    ASSERT_NO_FATAL_FAILURE(Wait());
    EXPECT_EQ(game::Run().PotionData->PotionCount(), potions - 1);
    // The focus stays on the used pocket. The next Enter there must neither use up another potion
    // nor end the turn.
    EXPECT_EQ(Focus(), "PotionItem") << "the pocket is empty now";
    Press(Key::Enter);
    EXPECT_EQ(game::Run().PotionData->PotionCount(), potions - 1);
    EXPECT_TRUE(Duel().Controls.IsInteractive());
}

TEST_F(KeysTest, APotionThatAsksLeadsToTheCards) {
    constexpr int PaperGlue = 3;  // in the pocket of that number
    const int points = Points();
    ASSERT_NO_FATAL_FAILURE(GoTo("PotionItem"));
    // The walk begins at the first pocket, so two steps lead to the third.
    for (int pocket = 1; pocket < PaperGlue; ++pocket) Press(Key::Right);
    Press(Key::Enter);
    ASSERT_TRUE(Until([&] { return duel.Table().Chooser.Question(); }));
    // Gives the focus time to move to the cards; the Enter after it is meant for one of them.
    Frames(30);
    Press(Key::Enter);
    ASSERT_NO_FATAL_FAILURE(Wait());
    EXPECT_EQ(Points(), points - 4);
}

TEST_F(KeysTest, WhoHasChosenConfirmsByTheSameKey) {
    const Pokers& cards = Cards().PlayerBattleDeckPokerDatas();
    const CardChoice question(EChoicePlace::LeftOver, Pokers(cards.begin(), cards.begin() + 3), 1);
    const engine::Task<Pokers> answer = duel.Table().Chooser.Choose(question);
    ASSERT_TRUE(Until([] { return Focus() == "BattleAddPokerToDrawItem"; }));
    Frames(60);
    // One card is all that was asked for, so picking it moves the focus on to the confirm button,
    // and the same key finishes the choice.
    Press(Key::Enter, 60);
    EXPECT_EQ(Focus(), "Btn_Confirm");
    Press(Key::Enter);
    EXPECT_TRUE(answer.Done());
}

TEST_F(KeysTest, APressClosesTheTipUnlessThereIsNothingToPress) {
    const auto& tips = CustomGameEntry::Get<toolkit::HoverTipViewManage>();
    ASSERT_NO_FATAL_FAILURE(GoTo("HealthTransform"));
    Frames(30);
    ASSERT_TRUE(tips.HoverTipView()->Owner().IsActive());
    // There is nothing to press on the health display, so Enter leaves the tip open and only
    // Backspace closes it.
    Press(Key::Enter);
    EXPECT_TRUE(tips.HoverTipView()->Owner().IsActive());
    Press(Key::Backspace);
    EXPECT_FALSE(tips.HoverTipView()->Owner().IsActive());
}

TEST_F(KeysTest, AnAbilityThatAsksCanBeLeftUnused) {
    Hero().Diamond = 2;
    const int points = Points();
    GoTo("bossSkillItem1");
    // Backspace comes first because it gives the diamond back: both rounds start with 2 and see 1
    // while the question is open. After Backspace there are 2 again and the points are unchanged;
    // after Enter 1 is left and the points have risen by 2.
    for (const Key answer : {Key::Backspace, Key::Enter}) {
        Press(Key::Enter);
        ASSERT_TRUE(Until([&] { return duel.Table().Chooser.Question(); }));
        Frames(5);
        EXPECT_EQ(Hero().Diamond, 1);
        Press(answer);
        ASSERT_NO_FATAL_FAILURE(Wait());
        EXPECT_EQ(Focus(), "bossSkillItem1");
        SCOPED_TRACE(static_cast<int>(answer));
        const bool isUsed = answer == Key::Enter;
        EXPECT_EQ(Hero().Diamond, isUsed ? 1 : 2);
        EXPECT_EQ(Points(), isUsed ? points + 2 : points);
    }
}

TEST_F(KeysTest, OpenCardsAreReadAndPutAway) {
    auto& area = duel.Table().ShowArea;
    // The task is done only when the cards are put away, so it tells whether Enter has closed
    // them.
    const engine::Task<> looks = area.StarGazingShow(duel.Piles(CampType::Player).DrawPile->PeekPokers(2));
    const engine::Object& middle = Remote::Need("showCardDeck");
    const auto isThere = [&] {
        const engine::Object* focus = engine::Get<engine::Pointers>().Selected();
        return focus && focus->IsInside(middle);
    };
    ASSERT_TRUE(Until(isThere));
    Frames(30);
    Press(Key::Enter, 3);
    ASSERT_TRUE(Until([&] { return looks.Done(); }));
    Frames(30);
    EXPECT_EQ(Focus(), "hitBtn");
}

TEST_F(KeysTest, TheStatisticsAreOpenedReadAndLeft) {
    GoTo("StatisticsBtn");
    // Each key with the place where the focus must be after it: inside on the first button, one
    // further, and back on the button that opened the panel.
    for (const auto& [key, next] :
         {std::pair{Key::Enter, "BtnPoint"}, {Key::Right, "BtnDamage"}, {Key::Backspace, "StatisticsBtn"}}) {
        Press(key);
        EXPECT_EQ(Focus(), next);
    }
}

TEST_F(KeysTest, TheyWalkOverWhatIsSeen) {
    Press(Key::Left);
    EXPECT_TRUE(engine::Get<engine::Pointers>().Selected()->IsInside(Remote::Need("playerCardDeck")))
        << "the hand lies beside Draw";
    Press(Key::Right);
    EXPECT_EQ(Focus(), "hitBtn");
    std::set<std::string> seen;
    // A long walk in one direction that notes each name it meets, whatever the order; the checks
    // below ask only who was among them.
    for (int i = 0; i < 100; ++i) {
        seen.insert(Focus());
        Press(Key::Right, 4);
    }
    EXPECT_TRUE(seen.contains("HoverTipTrigger")) << "the heroes can be read";
    EXPECT_FALSE(seen.contains("Body")) << "soldiers wait behind the camera, also those of hidden cards";
}

TEST_F(KeysTest, AHeldCardIsPutDownByWhateverComes) {
    auto& hand = *Remote::Need("playerCardDeck").Get<battle::HorizontalCardHolder>();
    Press(Key::Up);  // from the buttons to the cards
    // With nothing held, some of these would do more: Digit2 stands, Digit3 opens the sleeve, Q
    // uses an ability. With a card in hand they may only put it down, so the turn must still be
    // open after each.
    for (const Key key : {Key::Enter, Key::Backspace, Key::Digit2, Key::Digit3, Key::Q}) {
        SCOPED_TRACE(static_cast<int>(key));
        Press(Key::Enter);
        ASSERT_TRUE(hand.SelectedCard());
        Press(key);
        EXPECT_FALSE(hand.SelectedCard());
        EXPECT_TRUE(Duel().Controls.IsInteractive()) << "and it does nothing else";
    }
    Press(Key::Enter);
    // A form that opens without any key also has to make him drop the card, and takes the focus
    // with it.
    battle::UIPokerPileForm::Open(*duel.Piles(CampType::Player).DrawPile);
    Frames(30);
    EXPECT_FALSE(hand.SelectedCard());
    EXPECT_EQ(Focus(), "PokerPileItem") << "the keys work what lies above";
}
