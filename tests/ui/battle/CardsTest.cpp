/*
 * Plays a duel on screen with pointer and keys, then compares the row of cards shown with the hand
 * the rules know and with the soldiers on the field. While a card is being moved, just the row on
 * screen changes; the rules get the new order when the move ends. A second fixture needs no table
 * and looks at single card views, which must follow the card they show, even when they are given
 * another one.
 */
#include <gmock/gmock.h>

#include "config/Tables.h"
#include "config/tables/CardTables.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/Remote.h"
#include "engine/ui/Ui.h"
#include "game/Game.h"
#include "game/battle/soldiers/Soldier.h"
#include "game/battle/soldiers/SoldierManager.h"
#include "support/AppTest.h"
#include "support/DuelOnScreen.h"
#include "ui/battle/cards/CardItem.h"
#include "ui/battle/cards/HorizontalCardHolder.h"

using namespace game;
using config::Attributes;
using engine::Key;
using engine::Remote;
using engine::Vector2;

namespace {

constexpr int Matchstick = 1001, Imp = 1003, SootCat = 1005, Kettle = 1006, Hound = 1107, Stump = 1109;

// Three lists describe the same hand and are compared throughout: Seen is the row on screen, Pile
// the order in the rules, Line the soldiers who stand for the cards.
class CardsTest : public tests::AppTest {
protected:
    void SetUp() override {
        // Added before the duel opens, so a question about the battle deck is confirmed at once
        // and the opening isn't held up waiting for a player.
        duel.Table().Chooser.Asked.Add(engine::On([this](const CardChoice& question) {
            if (question.Place == EChoicePlace::BattleDeck) duel.Table().Chooser.Confirm();
        }));
        duel.Open();
        ASSERT_TRUE(Until([&] { return Duel().Controls.IsInteractive(); }));
        // Puts known cards on the draw pile once the player can act, so the cards drawn later
        // don't depend on shuffling.
        duel.Stack(*duel.Piles(CampType::Player).DrawPile, {Kettle, Imp, Hound, Stump, SootCat});
        Frames(60);
        hand = Remote::Need("playerCardDeck").Get<battle::HorizontalCardHolder>();
    }
    // Leaves 15 frames for the key's effect. Tests that need to look sooner call Remote::PressKey
    // themselves.
    void Press(Key key) {
        Remote::PressKey(key);
        Frames(15);
    }
    // Takes the card at this place in the row and moves it by the given distance. A failed ASSERT
    // ends just this helper, not the test that called it.
    void Drag(int card, Vector2 by) {
        const auto drag = Remote::Drag("playerCardDeck/" + std::to_string(card), by);
        ASSERT_TRUE(Until([&] { return drag.Done(); }));
        Frames(15);
    }
    /// The player draws a card and has it in his hand.
    void Draw() {
        ASSERT_TRUE(Until([] { return Remote::CanPress("hitBtn"); }));
        Remote::Press("hitBtn");
        // Gives the press time to take the controls away; otherwise the next wait could be met by
        // the state from before the press.
        Frames(3);
        ASSERT_TRUE(Until([&] { return Duel().Controls.IsInteractive(); }));
        Frames(40);
    }

    static std::vector<int> IdsOf(const Pokers& cards) {
        std::vector<int> ids;
        for (const auto& card : cards) ids.push_back(card->CardId());
        return ids;
    }
    std::vector<int> Seen() const {
        std::vector<int> ids;
        for (const auto& card : hand->Cards()) ids.push_back(card->Poker()->CardId());
        return ids;
    }
    std::vector<int> Line() const {
        std::vector<int> ids;
        const auto& soldiers = runtime::CustomGameEntry::Get<SoldierManager>().GetSoldiersByCamp(CampType::Player);
        for (const Soldier* soldier : soldiers) ids.push_back(soldier->Data()->Poker->CardId());
        return ids;
    }
    std::vector<int> Pile() { return IdsOf(duel.Piles(CampType::Player).HandPile->GetPokers()); }

    tests::DuelOnScreen duel{1, 11};
    // Found in SetUp once the table is open, and owned by the UI, not by this test.
    battle::HorizontalCardHolder* hand = nullptr;
};

TEST_F(CardsTest, WhoeverDragsACardSortsHisSoldiers) {
    Draw();
    const std::vector<int> before = Seen();
    ASSERT_EQ(before.size(), 3u);
    EXPECT_EQ(Pile(), before);

    Drag(0, {60, 200});
    EXPECT_EQ(Seen(), before) << "it has crossed no card";
    // Far enough to pass both other cards: the first goes to the end and the others move up, so 0
    // 1 2 becomes 1 2 0.
    Drag(0, {900, 0});
    const std::vector<int> after{before[1], before[2], before[0]};
    EXPECT_EQ(Seen(), after);
    EXPECT_EQ(Pile(), after);
    EXPECT_EQ(IdsOf(duel.Table().PlayerHand.GetPokers()), after);
    // The soldiers stand in the reverse order of the row: 1 2 0 on screen gives 0 2 1 here.
    EXPECT_EQ(Line(), (std::vector<int>{before[0], before[2], before[1]})) << "the card furthest right leads";

    Draw();
    EXPECT_EQ(Seen().size(), 4u);
    EXPECT_EQ(Pile(), Seen()) << "a new card joins the end of both";
}

TEST_F(CardsTest, ADragEndsWithWhatAllowedIt) {
    const std::vector<int> before = Seen();
    // The pointer is pressed and not let go, so that the drag can be ended by something other than
    // a release.
    Remote::Hold("playerCardDeck/0");
    Frames(2);
    auto& input = engine::Get<engine::Input>();
    input.MovePointer(input.Pointer() + Vector2{500, 0});
    Frames(20);
    ASSERT_TRUE(hand->SelectedCard());
    ASSERT_EQ(Pile(), before) << "the rules hear of it in the end";

    Remote::PressKey(Key::Digit2);  // Stand; the first key only takes over from the mouse
    Frames(40);
    Remote::PressKey(Key::Digit2);
    Frames(3);
    EXPECT_FALSE(hand->SelectedCard());
    // The card is put down in the place it had reached, and the rules are told, although the
    // pointer was never released.
    EXPECT_EQ(Pile(), (std::vector<int>{before[1], before[0]})) << "where it had come to";

    // The hand is swept away with the pointer still held down.
    ASSERT_TRUE(Until([&] { return hand->Cards().empty(); }));
    ASSERT_TRUE(Until([&] { return Duel().Controls.IsInteractive(); }));
    // The release belongs to a card that is long gone and must do nothing to the new hand.
    Remote::Release();
    Frames(60);
    Remote::Hover("standBtn");
    Frames(3);
    ASSERT_EQ(Seen().size(), 2u);
    const std::vector<int> next = Seen();
    // The second of two cards goes left past the first, which swaps them. It shows that the
    // release and the sweeping away have left nothing behind that blocks a drag.
    Drag(1, {-400, 0});
    EXPECT_EQ(Seen(), (std::vector<int>{next[1], next[0]})) << "cards that were used before are as good as new";
}

TEST_F(CardsTest, ACardThatIsTakenAwayChangesNothingElse) {
    Draw();
    const std::vector<int> before = Seen();
    Remote::Hold("playerCardDeck/0");
    Frames(2);
    auto& input = engine::Get<engine::Input>();
    input.MovePointer(input.Pointer() + Vector2{500, 0});
    Frames(20);
    ASSERT_EQ(Seen().back(), before.front()) << "both others have given way";
    // The rules haven't heard of the drag yet, so the front of the hand is still the card being
    // held, though on screen it is already last.
    const Pokers gone{duel.Table().PlayerHand.GetPokers().front()};
    Detach(duel.Table().PlayerHand.ToPile(gone, EDeckName::OwnDrop, 400, false));
    Frames(60);
    EXPECT_FALSE(hand->SelectedCard());
    EXPECT_EQ(Seen(), (std::vector<int>{before[1], before[2]}));
    // With the held card gone, letting go has nothing to put down and must not send the rules an
    // order.
    Remote::Release();
    Frames(3);
    EXPECT_EQ(Pile(), before) << "whoever took it away says where it lies";
}

TEST_F(CardsTest, KeysSortAndChoose) {
    const std::vector<int> before = Seen();
    const auto focus = [] { return engine::Get<engine::Pointers>().Selected(); };
    // Asks for a selection first, since there may be none.
    const auto isIn = [&](const engine::Component& row) { return focus() && focus()->IsInside(row.Owner()); };
    Press(Key::Right);  // to Draw
    Press(Key::Up);
    // How many steps lead to the hand depends on what else lies in that row, so it goes on until a
    // card is reached, 10 steps at most.
    for (int i = 0; i < 10 && !isIn(*hand); ++i) Press(Key::Right);
    ASSERT_TRUE(isIn(*hand));
    // Enter takes up the card in focus. From then on Right moves the card itself and not the
    // focus.
    Press(Key::Enter);
    EXPECT_EQ(hand->SelectedCard(), hand->Cards()[0].Get());
    Press(Key::Right);
    Press(Key::Right);  // beyond the end
    // The card has already moved on screen, but the rules learn the new order with the second
    // Enter, which puts it down.
    EXPECT_EQ(Pile(), before);
    Press(Key::Enter);
    EXPECT_EQ(Pile(), (std::vector<int>{before[1], before[0]}));

    // His first ability asks for a card, and keys reach nothing but those.
    Remote::Press("skillItem1/Button");
    ASSERT_TRUE(Until([&] { return duel.Table().Chooser.Question(); }));
    Press(Key::Right);
    EXPECT_TRUE(isIn(*Remote::Need("playerLayout").Get<battle::HorizontalCardHolder>()));
    Frames(20);
    const auto points = Cards().GetCurrentCardPointByCamp(CampType::Player);
    Press(Key::Enter);
    ASSERT_TRUE(Until([&] { return Duel().Controls.IsInteractive(); }));
    // The ability takes 3 points off the chosen card, and the hand's sum falls by as much.
    EXPECT_EQ(Cards().GetCurrentCardPointByCamp(CampType::Player), points - 3);
    Press(Key::Right);
    EXPECT_FALSE(Remote::Find("uiRoot"));
    EXPECT_TRUE(focus()) << "they reach the table again";
}

TEST_F(CardsTest, ACardCanBeChosenAsSoonAsItLies) {
    Remote::Press("skillItem1/Button");
    ASSERT_TRUE(Until([&] { return duel.Table().Picker.GetCards().size() == 2; }));
    // Waits for the first card to land while the second is still flying. This is the short time in
    // which cards can be pressed but the question hasn't been asked.
    ASSERT_TRUE(Until([&] { return !duel.Table().Picker.GetCards().front()->IsFlying; }));
    ASSERT_FALSE(duel.Table().Chooser.Question()) << "the other one is still on its way";
    // The press is kept until the question comes and then answers it, so no further input is
    // needed.
    Remote::Press("playerLayout/0");
    Frames(2);
    EXPECT_TRUE(Remote::Find("playerLayout/Chosen"));
    ASSERT_TRUE(Until([&] { return Duel().Controls.IsInteractive(); }));
    // The 3 points were taken from the card that was pressed, the first one.
    EXPECT_EQ(duel.Piles(CampType::Player).HandPile->GetPokers().front()->CardPointBonus(), -3);
}

TEST_F(CardsTest, BothGlassesTellWhatThePlayerMayKnow) {
    // Takes the markup out of a label. The depth rises before a character is looked at and falls
    // after it, so the angle brackets are dropped together with what they enclose, and just the
    // visible text such as 18/21 is left.
    const auto plain = [](const char* label) {
        std::string text = Remote::Read(label), shown;
        int depth = 0;
        for (const char c : text) {
            if (c == '<') ++depth;
            if (depth == 0) shown += c;
            if (c == '>') --depth;
        }
        return shown;
    };
    const auto points = [&] { return Cards().GetCurrentCardPointByCamp(CampType::Player); };
    EXPECT_EQ(plain("PlayerPointText"), std::to_string(points()) + "/21");
    // The enemy's sum stays hidden until the player has stood.
    EXPECT_EQ(plain("EnemyPointText"), "?/21");
    EXPECT_FALSE(Remote::Find("playerSpilled"));
    while (points() <= 21) Draw();
    // Beyond 21 the label goes on showing the real sum, and the spilled sign appears.
    EXPECT_EQ(plain("PlayerPointText"), std::to_string(points()) + "/21");
    EXPECT_TRUE(Remote::Find("playerSpilled"));
    Remote::Press("standBtn");
    // From here on the points no longer change, so the sum read below is the one the label has to
    // show.
    ASSERT_TRUE(Until([&] { return Duel().IsBanPointChange; }));
    Frames(50);
    const int enemys = Cards().GetCurrentCardPointByCamp(CampType::Enemy);
    EXPECT_EQ(plain("EnemyPointText"), std::to_string(enemys) + "/21");
}

// Makes do with an application and the rules of a duel. The application is declared first, so it
// is there before the rules are built and goes after them.
class CardFaceTest : public testing::Test {
protected:
    // Makes a new view at each call, so several can show the same card. The view stays in the UI;
    // the caller gets a reference.
    battle::CardItem& Show(std::shared_ptr<Poker> card) {
        auto& made = engine::Get<engine::Layouts>().Make("CardItem", &engine::Get<engine::Ui>().Root());
        auto& view = *made.Get<battle::CardItem>();
        view.Init(std::move(card));
        return view;
    }
    static std::shared_ptr<Poker> Make(int id) {
        const auto& row = Tables().TbCard->Get(id);
        return std::make_shared<Poker>(row, CampType::Player, "");
    }

    engine::Application app{{}};
    tests::DuelScene rules;
};

TEST_F(CardFaceTest, ShowsWhatTheCardHasBecome) {
    const auto card = Make(Kettle);
    battle::CardItem& view = Show(card);
    EXPECT_EQ(view.numberText->Text(), "6");
    EXPECT_FALSE(view.AttackCombo->IsActive());
    // Kept to check later that the view finds its way back to it.
    const engine::Color plain = view.numberText->color;

    // The Kettle's 6 points become 8. One more HitCombo is shown as 2, because the ordinary blow
    // is counted too.
    const AttributeAmounts more{{Attributes::CardPoint, 2}, {Attributes::HitCombo, 1}, {Attributes::DamageReduce, 3}};
    card->ChangeCardAttribute(more, {});
    view.Refresh(false);
    app.Frame();
    app.Frame();
    EXPECT_EQ(view.numberText->Text(), "8");
    EXPECT_EQ(view.numberText->color, view.numberUp->color);
    EXPECT_TRUE(view.numberUp->Owner().IsActive());
    EXPECT_EQ(view.attackText->Text(), std::to_string(card->ExportAttack()));
    EXPECT_TRUE(view.AttackCombo->IsActive());
    EXPECT_EQ(view.CombText->Text(), "2") << "that many blows";
    EXPECT_EQ(view.damageReduceText->Text(), "3");

    // The same view gets an unchanged card, so the colour and the sign of the raised number must
    // both go.
    view.Init(Make(Imp));
    EXPECT_EQ(view.numberText->color, plain);
    EXPECT_FALSE(view.numberUp->Owner().IsActive());
}

TEST_F(CardFaceTest, IsTheSameWhenItIsToldBeforeItIsFirstSeen) {
    engine::Object& place = engine::Object::Create("Place", &engine::Get<engine::Ui>().Root());
    // Under an inactive parent the view gets its first card before it has ever been active, and
    // the second one after that. Its colours must match those of a view that was active from the
    // start.
    place.SetActive(false);
    auto& late = *engine::Get<engine::Layouts>().Make("CardItem", &place).Get<battle::CardItem>();
    late.Init(Make(Kettle));
    place.SetActive(true);
    late.Init(Make(Kettle));
    const battle::CardItem& other = Show(Make(Kettle));
    EXPECT_EQ(late.numberText->color, other.numberText->color);
    EXPECT_EQ(late.attackText->color, other.attackText->color);
}

TEST_F(CardFaceTest, AllWhoShowAnAceHearOfItsValue) {
    const auto ace = Make(Matchstick);
    battle::CardItem& hand = Show(ace);
    battle::CardItem& list = Show(ace);
    battle::CardItem& other = Show(ace);
    // This view showed the ace and now shows another card. It must no longer follow the ace, so it
    // keeps its 3.
    other.Init(Make(Imp));
    // Nobody calls Refresh here: the views must hear of the new value from the card itself.
    ace->SetAceConfig(1);
    app.Frame();
    app.Frame();
    EXPECT_EQ(hand.numberText->Text(), "1");
    EXPECT_EQ(list.numberText->Text(), "1");
    EXPECT_EQ(other.numberText->Text(), "3");
    // One of the listening views is destroyed, and a frame passes so that it is really gone. The
    // next change must still reach the remaining view.
    list.Owner().Destroy();
    app.Frame();
    ace->SetAceConfig(11);
    app.Frame();
    app.Frame();
    EXPECT_EQ(hand.numberText->Text(), "11");
}

TEST_F(CardFaceTest, TheRulesWaitAsLongAsItGlows) {
    constexpr float GlowTime = 0.4f;
    battle::CardItem& view = Show(Make(Imp));
    for (const bool isFaceUp : {true, false}) {
        // A card lying face down must take just as long as an open one, since whoever awaits the
        // glow goes by its end.
        view.TurnUp(isFaceUp);
        const double begun = app.Clock().Time();
        const engine::Task<> glows = view.Glow();
        ASSERT_TRUE(app.FrameUntil([&] { return glows.Done(); }, 600));
        // Measured on the app's own clock; the tolerance is there because the end can be noticed
        // just once a frame.
        EXPECT_NEAR(app.Clock().Time() - begun, GlowTime, 0.02);
    }
}

}  // namespace
