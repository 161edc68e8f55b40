// What developers change before a duel.
#include <fmt/format.h>
#include <gmock/gmock.h>

#include "engine/ui/Remote.h"
#include "game/battle/heroes/PlayerEntityManager.h"
#include "runtime/forms/UIExtension.h"
#include "support/AppTest.h"
#include "support/DuelScene.h"
#include "tools/forms/UITestToolsForm.h"

using namespace engine;
using game::CampType;
using runtime::EUIFormId;
using runtime::UIExtension;
using testing::StartsWith;

namespace {

// Works the developers' forms as a user would, by pressing buttons and typing into fields, and
// then compares the duel's piles and the hero's health with what was asked for.
class TestFormsTest : public tests::AppTest {
protected:
    // The duel has begun before the form opens, so the form finds piles and a hero to work on.
    TestFormsTest() {
        scene.Begin();
        Open(EUIFormId::UITestToolsForm);
    }

    // Opening takes some frames: up to 100 pass until the form exists, then 40 more so that it has
    // settled before the first press.
    void Open(EUIFormId form) {
        UIExtension::OpenUI(form);
        app.FrameUntil([=] { return UIExtension::HasUIForm(form); }, 100);
        Frames(40);
    }
    // The form's name goes in front of the button, since different forms have buttons of the same
    // name, such as Btn_Mask. The 40 frames let the effect of the press arrive before a test
    // looks.
    void Press(const std::string& button, const std::string& form = "UITestToolsForm") {
        Remote::Press(form + "/" + button);
        Frames(40);
    }
    // Typing is a task that goes on over several frames; a button pressed before its end could
    // find half a text.
    void Type(const std::string& field, const std::string& text, const std::string& form = "UITestToolsForm") {
        const Task<> typing = Remote::Type(form + "/" + field, text);
        app.FrameUntil([&] { return typing.Done(); }, 100);
    }
    // Gives the ids in the order of the draw pile. The list is a copy, so one taken before a press
    // can be compared with one taken after it.
    std::vector<int> Pile(CampType side) {
        std::vector<int> ids;
        for (const auto& card : scene.Piles(side).DrawPile->GetPokers()) ids.push_back(card->CardId());
        return ids;
    }

    tests::DuelScene scene;
};

}  // namespace

TEST_F(TestFormsTest, PilesAreChangedByNumbers) {
    const std::size_t before = Pile(CampType::Enemy).size();
    Press("Btn_PlayerDeleteAllCard");
    EXPECT_TRUE(Pile(CampType::Player).empty());
    EXPECT_EQ(Remote::Read("Input_PlayerCardsShow"), "");
    // The player's button must leave the enemy's pile as it was.
    EXPECT_EQ(Pile(CampType::Enemy).size(), before);

    // Blanks after a comma are allowed, a repeated id adds another copy, and the order typed is
    // the order in the pile.
    Type("Input_PlayerAddByCardId", "1003, 1005,1003");
    Press("Btn_PlayerAddByCardId");
    EXPECT_THAT(Pile(CampType::Player), testing::ElementsAre(1003, 1005, 1003));
    EXPECT_THAT(Remote::Read("Input_PlayerCardsShow"), StartsWith("1003_"));
    // An empty piece, a comma at the end, an id without a card and a word each refuse the whole
    // text. Of "1003,,1005" not even the 1003 is added, so the pile stays at 3.
    for (const char* wrong : {"1003,,1005", "1003,", "12345", "imp"}) {
        Type("Input_PlayerAddByCardId", wrong);
        Press("Btn_PlayerAddByCardId");
        EXPECT_EQ(Pile(CampType::Player).size(), 3u) << wrong;
    }
    // Sets are read less strictly than card ids: the empty piece and the word don't keep the
    // enemy's pile from growing.
    Type("Input_EnemyAddByCardSet", "7,,none");
    Press("Btn_EnemyAddByCardSet");
    EXPECT_GT(Pile(CampType::Enemy).size(), before);
}

TEST_F(TestFormsTest, ThePlayersPileIsChangedInTheMidstOfADuel) {
    const std::string form = "UIAddPokerToDrawForm";
    Press("Btn_Close");
    Open(EUIFormId::UIAddPokerToDrawForm);
    Press("Btn_DeleteAll", form);
    Type("Input_AddCardIds", "1003, 1005,1003,1005", form);
    Press("Btn_Add", form);
    EXPECT_THAT(Pile(CampType::Player), testing::ElementsAre(1003, 1005, 1003, 1005));
    EXPECT_THAT(Remote::Read(form + "/TxtM_Name"), StartsWith("ID：1003点数："));
    // One unreadable piece refuses the deletion as a whole, so the 1005 before it stays as well
    // and the pile keeps its 4 cards.
    Type("Input_DeleteCardIds", "1005,imp", form);
    Press("Btn_Delet", form);
    EXPECT_EQ(Pile(CampType::Player).size(), 4u);
    // Asks for three copies where the pile holds two: both go, and the one too many does no harm.
    Type("Input_DeleteCardIds", "1005,1005,1005", form);
    Press("Btn_Delet", form);
    EXPECT_THAT(Pile(CampType::Player), testing::ElementsAre(1003, 1003));
    // A press beside this form closes it, unlike the tools form in ItStaysUntilItIsClosed.
    Press("Btn_Mask", form);
    EXPECT_FALSE(UIExtension::HasUIForm(EUIFormId::UIAddPokerToDrawForm));
}

TEST_F(TestFormsTest, CardsGoRoundOnTheTableWithoutRules) {
    const std::string form = "UIPokerDemoForm";
    Press("Btn_Close");
    Open(EUIFormId::UIPokerDemoForm);
    for (const char* button : {"start", "send1", "send1", "send1", "send2", "push1", "push2", "backPlayer1"}) {
        Press(std::string("Btn_") + button, form);
    }
    // Joins three labels into one text: the cards left in the stack, then those of the first and
    // the second player.
    const auto counts = [&] {
        return Remote::Read(form + "/TxtM_PokeBackCount") + " " + Remote::Read(form + "/TxtM_CountPlayer1") + " " +
               Remote::Read(form + "/TxtM_CountPlayer2");
    };
    // The numbers fit 20 cards: 4 are sent, which leaves 16; each player pushes one away, which
    // leaves 2 and 0; one of the first player's goes back, which makes 17 and 1. The 2 pushed
    // cards lie in the discard.
    EXPECT_EQ(counts(), "17 1 0");
    Press("Btn_backDiscard", form);
    // The 2 discarded cards return to the stack, 17 + 2 = 19, and the players' counts stay.
    EXPECT_EQ(counts(), "19 1 0");
    Press("Btn_Leave", form);
    EXPECT_FALSE(UIExtension::HasUIForm(EUIFormId::UIPokerDemoForm));
}

TEST_F(TestFormsTest, HeroesAreHitAndHealedByATenth) {
    const auto* hero = scene.Hero().Data();
    const int full = hero->CurHp();
    Press("Btn_PlayerHitHp");
    // The hero's health is read after 120 further frames, as the hit needs time to take effect.
    Frames(120);
    // A tenth of the maximum is taken, not of what is left: with a MaxHp of 80 it is 8.
    EXPECT_EQ(hero->CurHp(), full - hero->MaxHp / 10);
    Press("Btn_PlayerAddHP");
    Frames(120);
    EXPECT_EQ(hero->CurHp(), full);
}

TEST_F(TestFormsTest, ItStaysUntilItIsClosed) {
    Press("Btn_Mask");
    EXPECT_TRUE(UIExtension::HasUIForm(EUIFormId::UITestToolsForm));
    Press("Btn_Close");
    EXPECT_FALSE(UIExtension::HasUIForm(EUIFormId::UITestToolsForm));
}

TEST_F(TestFormsTest, CardsArePickedInTheHandbook) {
    const std::string book = "UITestHandBookForm";
    const auto press = [&](const std::string& button) { Press(button, book); };
    // Looks the label up at each call, so it still works after the handbook was closed and opened
    // again.
    const auto countOf = [] { return Remote::Read("UITestHandBookForm/TestToolHandbookCardItem#1/Count"); };
    Press("Btn_PlayerAddCard");
    ASSERT_TRUE(UIExtension::HasUIForm(EUIFormId::UITestHandBookForm));
    const std::string first = "TestToolHandbookCardItem#1/";
    // The count starts at 0 and doesn't go below it.
    press(first + "Minus");
    EXPECT_EQ(countOf(), "0");
    for (const char* button : {"Plus", "Plus", "Plus", "Minus"}) press(first + button);
    EXPECT_EQ(countOf(), "2");
    const std::vector<int> before = Pile(CampType::Player);
    press("Btn_Confirm");
    EXPECT_FALSE(UIExtension::HasUIForm(EUIFormId::UITestHandBookForm));
    const std::vector<int> pile = Pile(CampType::Player);
    ASSERT_EQ(pile.size(), before.size() + 2);
    // Three up and one down made 2, and both copies were put at the front of the pile, ahead of
    // the cards that were there.
    EXPECT_EQ(pile[0], pile[1]);
    EXPECT_THAT(Remote::Read("Input_PlayerCardsShow"), StartsWith(std::to_string(pile[0]) + "_"));

    // Out of a pile of these two: what isn't confirmed changes nothing.
    Press("Btn_PlayerDeleteAllCard");
    Type("Input_PlayerAddByCardId", fmt::format("{0},{0}", pile[0]));
    Press("Btn_PlayerAddByCardId");
    // Btn_Back comes first because it must leave both cards in the pile for the second round,
    // where Btn_Confirm takes them out. When deleting, the count starts at the copies in the pile,
    // here 2, and the pile still has both while the handbook is open.
    for (const char* end : {"Btn_Back", "Btn_Confirm"}) {
        Press("Btn_PlayerDeleteCard");
        EXPECT_EQ(countOf(), "2");
        for (const char* button : {"Plus", "Minus", "Minus", "Minus"}) press(first + button);
        EXPECT_EQ(countOf(), "0");
        EXPECT_EQ(Pile(CampType::Player).size(), 2u);
        press(end);
    }
    EXPECT_TRUE(Pile(CampType::Player).empty());
}
