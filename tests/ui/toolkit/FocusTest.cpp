/*
 * Steers the focus of forms with a simulated pad and checks where the frame lies and which buttons
 * were pressed. Layouts are made from short page strings: the first two tests call the methods of
 * HandleKeysConfigList directly, the others open a form and go through CustomControlManager, as a
 * player would. The first press after the pointer was in use only takes over, so many tests begin
 * with one that has no other effect. Rows that code adds to a list count from its next Init. Waits
 * are counted in frames, and several tests depend on their exact length.
 */
#include <gmock/gmock.h>

#include <sstream>

#include "engine/assets/ResourceComponent.h"
#include "engine/core/Application.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/LoopView.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/Remote.h"
#include "engine/ui/Slider.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "runtime/forms/UIFixBaseForm.h"
#include "support/AppTest.h"
#include "ui/toolkit/focus/CustomControlManager.h"

using namespace engine;
using runtime::GameEntry;
using testing::ElementsAre;
using namespace toolkit;

namespace {

struct FocusForm : runtime::UIFixBaseForm {};
const runtime::FormPart<FocusForm> Known([](auto&) {});

/// A form for keys: rows of names as in "A B | C Back@B", each name a button.
std::string FormOf(const std::string& name, const std::string& pages, const std::string& more = "") {
    // The whole page string also goes to the list, while a button is made for each of its words.
    // "A B | C Back@B" gives the buttons A, B, C and Back, since the part from the @ on is cut
    // off. A name that occurs twice gives two buttons.
    std::string xml = "<form name=\"" + name + "\" parts=\"FocusForm\"><column>";
    std::istringstream words(pages);
    for (std::string word; words >> word;) {
        if (word != "|" && word != ";" && word != "...")
            xml += "<button name=\"" + word.substr(0, word.find('@')) + "\" size=\"100,60\"/>";
    }
    return xml + more + "</column><part type=\"HandleKeysConfigList\" pages=\"" + pages + "\"/></form>";
}

class FocusTest : public tests::AppTest {
protected:
    FocusTest() {
        GameEntry::ResetUIFormHelper();
        for (const auto id :
             {runtime::AZorvEventName::EVENT_ON_ACTIVE_HANDLE, runtime::AZorvEventName::EVENT_ON_UNACTIVE_HANDLE}) {
            // Both events raise the same counter, so told says how often anybody was told of a
            // change between pointer and keys, in either direction. The sender is handed on
            // unchanged.
            GameEntry::Messenger().RegisterEvent(id, On([this](const Value& sender) { return ++told, sender; }));
        }
    }

    // Makes the form straight under the root, without opening it as a form of the game. The caller
    // destroys it if another one named Walk is to follow.
    HandleKeysConfigList& Make(const std::string& pages) {
        Object& form = Get<Layouts>().Read(FormOf("Walk", pages), "walk")->Make(&boot::UIExtension::GetInstanceRoot());
        return *form.Get<HandleKeysConfigList>();
    }
    // Opens a form as the game does: the layout is entered under its name, then the resource, and
    // only then is the form requested. The group decides what it lies above. Each button found
    // after loading adds its name to pressed, so "StartNo" means Start and then No. Buttons that a
    // test creates later aren't recorded.
    Object& Open(const std::string& name, const std::string& pages, const std::string& group = "Panel",
                 const std::string& more = "") {
        Get<Layouts>().Add(name, FormOf(name, pages, more));
        Get<ResourceComponent>().Index().Add(name + ".prefab", [name] { return Get<Layouts>().Get(name); });
        GameEntry::UI().OpenUIForm(name + ".prefab", group, 0, false, {});
        Frames(3);
        Object& form = GameEntry::UI().GetUIForm(name + ".prefab")->Logic().Owner();
        form.Visit([&](Object& object) {
            if (auto* button = object.Get<Button>()) button->Clicked.Add([this, &object] { pressed += object.Name(); });
        });
        return form;
    }
    // Sends one press and lets enough frames pass for its effect to be seen, so presses sent
    // through here don't run into each other.
    void Press(PadButton button) {
        input.PressPad(button);
        Frames(14);  // longer than the time between two moves
    }
    /// What the frame lies on.
    std::string Focus() { return manager.IsSelectedOne() ? manager.m_HandleBorder->Owner().Parent()->Name() : ""; }

    Input& input = Get<Input>();
    CustomControlManager& manager = runtime::CustomGameEntry::Get<CustomControlManager>();
    std::string pressed;
    int told = 0;
};

// The list gives null when nothing can take the cursor, and this makes it readable in a
// comparison.
std::string NameOfKey(HandleKey* key) {
    return key ? key->Owner().Name() : "none";
}

}  // namespace

TEST_F(FocusTest, TheCursorWalksRowsAndComesRound) {
    struct Case {
        const char *pages, *start, *moves, *ends;
    };
    // Right from C in "A B C | D" goes on into the next row to D, then round to A. Down from C
    // also ends on D, and down again on A, so the column isn't kept in a shorter row. In a single
    // row up and down walk along it: up from B gives A. Names with a key of their own, such as
    // G@B, are passed over, and where there is nothing else the answer is none.
    for (const Case& each : {
             Case{"A B C | D", "C", "right right left", "D A D"},
             {"A B C | D", "A", "up", "D"},
             {"A B C | D", "C", "down down", "D A"},
             {"A B C", "B", "up down down down", "A B C A"},
             {"A B | C D", "B", "down up", "D B"},
             {"G@B A B", "first", "left left left", "B A B"},
             {"G@B | H@X", "first", "right down", "none none"},
             {"G@B A | H@X B", "A", "down", "B"},
             {"A | B | G@B C D", "A", "down down down up", "B C A C"},
             {"G@B | H@X | A", "A", "up up", "A A"},
         }) {
        HandleKeysConfigList& list = Make(each.pages);
        HandleKey* now = list.FirstSelect();
        // Walks right until the cursor is on the wanted element. The limit of 9 ends the walk if
        // it isn't there, and "first" leaves the cursor where FirstSelect put it.
        for (int i = 0; std::string("first") != each.start && i < 9 && NameOfKey(now) != each.start; ++i) {
            now = list.MoveCursor(true, true);
        }
        std::istringstream moves(each.moves);
        std::string ends;
        for (std::string way; moves >> way;) {
            // Adding means the next element within a row, but up, to the row before, between rows.
            const bool isAdd = way == "right" || way == "up", isHorizontal = way == "right" || way == "left";
            ends += (ends.empty() ? "" : " ") + NameOfKey(list.MoveCursor(isHorizontal, isAdd));
        }
        EXPECT_EQ(ends, each.ends) << each.pages << ", " << each.moves;
        // The forms of all cases have the same name, so each goes before the next is made.
        list.Owner().Destroy();
    }
}

TEST_F(FocusTest, PagesHoldWhatIsSeenAndRowsOfCode) {
    HandleKeysConfigList& list = Make("A B | C ; D");
    Object& form = list.Owner();
    // Visits the form itself, so a key is found on any page and not only on the one in use.
    const auto key = [&](const std::string& name) {
        HandleKey* found = nullptr;
        form.Visit([&](Object& object) {
            if (object.Name() == name) found = object.Get<HandleKey>();
        });
        return Ref<HandleKey>(found);
    };
    EXPECT_EQ(NameOfKey(list.MoveCursor(true, true)), "B");
    // Hiding A leaves B as the first of its row. The cursor was at 1 and has to go to 0 to stay on
    // B.
    key("A")->Owner().SetActive(false);
    EXPECT_EQ(NameOfKey(list.GetCurSelect()), "B") << "the cursor stays on its element";
    EXPECT_EQ(list.GetCursorX(), 0);

    list.m_AutoInit = false;
    list.Init(0);
    list.AddHandleKeysRow(HandleKeysRow::Keys{key("D")}, 2, 0);
    EXPECT_EQ(list.GetHandleKeysConfig()->GetYCount(), 2) << "it counts after the next Init";
    list.AddHandleKeysRow(HandleKeysRow::Keys{key("D"), key("C")}, 2, 0);
    list.AddHandleKeysRow(HandleKeysRow::Keys{key("C")}, 1, 0);
    list.Init(0);
    // The two rows of the layout come first, then those of code by their number. The second row
    // with number 2 has replaced the first one, so y 2 holds C and y 3 holds D and C, with C at x
    // 1.
    EXPECT_EQ(NameOfKey(list.GetHandleKeysConfig()->GetHandleKey(1, 3)), "C");
    list.ClearAllCustomRow(0);
    list.Init(0);
    EXPECT_EQ(list.GetHandleKeysConfig()->GetYCount(), 2);

    // There are only the pages 0 and 1, so Init gives null for 2. An empty row numbered 0 and a
    // row without keys are refused in the same way, and page 1 can still be used afterwards.
    EXPECT_EQ(list.Init(2), nullptr);
    EXPECT_EQ(list.AddHandleKeysRow(HandleKeysRow::Keys{}, 0, 0), nullptr);
    EXPECT_EQ(list.AddHandleKeysRow(std::nullopt, 1, 0), nullptr);
    EXPECT_EQ(NameOfKey(list.Init(1)->GetHandleKey(0, 0)), "D");
}

// The dots in the page string mark where rows of code go. They come below Deck and Map and above
// Buy, and the focus prefers them as long as the player hasn't moved.
TEST_F(FocusTest, ItBeginsInTheRowsOfCodeWhereTheLayoutHasAPlaceForThem) {
    Object& form = Open("Shop", "Deck Map | ... | Buy Leave Leave@B", "Panel",
                        R"(<button name="Ware1" size="90,60"/><button name="Ware2" size="90,60"/>)");
    auto& keys = *form.Get<HandleKeysConfigList>();
    // Adds one row and calls Init, without which the row wouldn't count, then gives the focus two
    // frames to follow.
    const auto add = [&](const std::string& name, int row) {
        keys.AddHandleKeysRow(HandleKeysRow::Keys{&Remote::Need(name).GetOrAdd<HandleKey>()}, row, 0);
        keys.Init(0);
        Frames(2);
    };
    Press(PadButton::A);
    EXPECT_EQ(Focus(), "Deck") << "so far there are no wares";
    add("Ware1", 1);
    EXPECT_EQ(Focus(), "Ware1");
    add("Ware2", 2);
    std::string way;
    using enum PadButton;
    for (const PadButton button : {Down, Down, Down, Up, Up, Up}) {
        // From Ware1 the rows are Ware2, Buy and then round to Deck, and the same way back.
        Press(button);
        way += Focus() + " ";
    }
    EXPECT_EQ(way, "Ware2 Buy Deck Buy Ware2 Ware1 ");

    // Whoever has moved already stays where he is.
    input.PressPointer({5, 5});
    // The pointer has taken over, so after the rows are cleared the next A puts the focus on Deck
    // again and Right moves it to Map. That is a move of the player's own, which the new row must
    // respect.
    keys.ClearAllCustomRow(0);
    keys.Init(0);
    Press(PadButton::A);
    Press(PadButton::Right);
    add("Ware1", 1);
    EXPECT_EQ(Focus(), "Map");
    Press(PadButton::Up);
    keys.AddHandleKeysRow(HandleKeysRow::Keys{&Remote::Need("Ware2").GetOrAdd<HandleKey>()}, 2, 0);
    // Buy was in the third row and is now in the fourth. A cursor that kept only the number of its
    // row would be on Ware2.
    keys.Init(0);
    EXPECT_EQ(NameOfKey(keys.GetCurSelect()), "Buy") << "rows that come above it push the cursor along";
}

// The star makes the row consist of the keys inside Bar. Nothing calls Init between the two walks,
// so the row has to notice by itself that Relic is hidden and Potion has come.
TEST_F(FocusTest, ARowFollowsWhatComesAndGoesInAnElement) {
    Object& form =
        Open("Shop", "Bar* | Buy", "Panel", R"(<row name="Bar"><button name="Deck" size="9,9" parts="HandleKey"/>
                        <box name="Relic" size="9,9" parts="HandleKey" IsOnlyShow="true"/></row>)");
    const auto walk = [&] {
        std::string way;
        for (int i = 0; i < 4; ++i) {
            Press(PadButton::Right);
            way += Focus() + " ";
        }
        return way;
    };
    // The first of the four presses only takes over and puts the frame on Deck. Relic is reached
    // although it is marked IsOnlyShow.
    EXPECT_EQ(walk(), "Deck Relic Buy Deck ");
    Remote::Need("Relic").SetActive(false);
    Object::Create("Potion", form.Find("column/Bar")).Add<Button>();
    Remote::Need("Potion").Add<HandleKey>();
    EXPECT_EQ(walk(), "Potion Buy Deck Potion ");
}

TEST_F(FocusTest, ItBeginsWithWhatCanBePressed) {
    Object& form =
        Open("Event", "Deck | ...", "Panel", R"(<button name="Pay" size="9,9" barred="true" parts="HandleKey"/>
                        <button name="Leave" size="9,9" parts="HandleKey"/>)");
    auto& keys = *form.Get<HandleKeysConfigList>();
    int row = 0;
    // Each option gets a row of its own, numbered from 1. Pay is barred, so the focus begins one
    // row further on, but Up still leads to it.
    for (const char* option : {"Pay", "Leave"}) keys.AddHandleKeysRow(KeysBelow(Remote::Need(option)), ++row, 0);
    Press(PadButton::A);
    EXPECT_EQ(Focus(), "Leave");
    Press(PadButton::Up);
    EXPECT_EQ(Focus(), "Pay") << "what is barred can be read";
}

TEST_F(FocusTest, ItBeginsWithWhatAClickHasOpened) {
    Open("Bag", "Potion | Away");
    // An element with a Back of its own draws the focus to it, although Potion comes first. The
    // first B only takes over, and the one after the wait calls Back.
    Remote::Need("Away").Get<HandleKey>()->Back = [this] { pressed += "Back"; };
    Press(PadButton::B);
    EXPECT_EQ(Focus(), "Away");
    Frames(60);
    Press(PadButton::B);
    EXPECT_EQ(pressed, "Back");
}

TEST_F(FocusTest, AKeyPressesOnceWhatCodePutsInARowToo) {
    Object& form = Open("Shop", "... | Leave Refresh@X");
    // KeysBelow takes the keys under the whole column, so Refresh is in the row of code as well as
    // in the row of the layout. One press of X must still click it once.
    form.Get<HandleKeysConfigList>()->AddHandleKeysRow(KeysBelow(*form.Find("column")), 1, 0);
    Press(PadButton::A);
    Frames(60);  // he reads what the keys do
    Press(PadButton::X);
    EXPECT_EQ(pressed, "Refresh");
}

TEST_F(FocusTest, ItIsNeverLostWithWhatItWasOn) {
    Object& form = Open("Menu", "A | B | C ; D E");
    auto& keys = *form.Get<HandleKeysConfigList>();
    Press(PadButton::A);
    Press(PadButton::Up);
    // Up from A goes round to the last row. Once C is hidden, the focus has to begin again at A
    // instead of staying on something nobody sees.
    EXPECT_EQ(Focus(), "C");
    Remote::Need("C").SetActive(false);
    Frames(2);
    EXPECT_EQ(Focus(), "A");
    Press(PadButton::Down);
    keys.Init(1);
    Frames(2);
    // The second page replaces the first while the frame is on B, which isn't on it, so the focus
    // goes to the first element of the new page.
    EXPECT_EQ(Focus(), "D") << "another page has come";
    Press(PadButton::Right);
    EXPECT_EQ(Focus(), "E");
}

TEST_F(FocusTest, KeysTakeOverFromThePointerAndGiveBack) {
    Open("Menu", "Start | Cards Settings | Back@B");
    EXPECT_EQ(Focus(), "");
    // Any first press takes over without moving or clicking. The pointer is pressed after the
    // first two to give control back, and not after the third, since the test goes on with keys.
    for (const PadButton first : {PadButton::Down, PadButton::Right, PadButton::A}) {
        Press(first);
        EXPECT_EQ(Focus(), "Start") << "the first press only takes over";
        EXPECT_EQ(pressed, "");
        if (first != PadButton::A) input.PressPointer({5, 5});
    }
    // Start has only just got the focus, and A must wait a little before it clicks it.
    Frames(30);
    Press(PadButton::A);
    Press(PadButton::Down);
    EXPECT_EQ(Focus(), "Cards");
    Press(PadButton::Right);
    Press(PadButton::A);
    Press(PadButton::B);
    EXPECT_EQ(pressed, "StartSettingsBack");
    // Back was clicked through its own key, B, so the selection has stayed on Settings.
    EXPECT_EQ(Get<Pointers>().Selected()->Name(), "Settings");

    input.ReleasePointer({5, 5});
    Frames(1);
    // Hovering alone doesn't end the use of keys: the next press on the pad takes the hover away
    // instead.
    Remote::Hover("Cards");
    Frames(8);
    EXPECT_TRUE(Get<Pointers>().Hovered());
    Press(PadButton::Left);
    EXPECT_FALSE(Get<Pointers>().Hovered()) << "the mouse lies on the table";

    told = 0;
    input.PressPointer({5, 5});
    Frames(2);
    EXPECT_FALSE(manager.IsUseHandle());
    // One change is announced once, although two frames have passed since.
    EXPECT_EQ(told, 1);
    EXPECT_EQ(Focus(), "");
    EXPECT_EQ(Get<Pointers>().Selected(), nullptr);
}

TEST_F(FocusTest, APageWithoutAPlaceForTheFocusRests) {
    // The only button has a key of its own and so can't take the focus. Keys are in use all the
    // same, and B reaches it.
    Open("Menu", "Back@B");
    Press(PadButton::A);
    EXPECT_TRUE(manager.IsUseHandle());
    told = 0;
    Frames(30);
    EXPECT_EQ(told, 0) << "nobody is told anew in each frame";
    Press(PadButton::B);
    EXPECT_EQ(pressed, "Back");
}

// The cases build on one another. A deflection of 0.1 is ignored and 0.11 takes over on A, then 60
// frames at 0.5 make five moves to F, one every 12 frames. With the stick held diagonally the row
// is walked backwards, because up in a single row means the one before, which gives E.
TEST_F(FocusTest, AHeldStickMovesFiveTimesASecond) {
    Open("Menu", "A B C D E F G H");
    struct Case {
        float x, y;
        int frames;
        const char* focus;
    };
    for (const Case& each :
         {Case{0.1f, 0.1f, 30, ""}, {0.11f, 0, 13, "A"}, {0.5f, 0, 60, "F"}, {0.5f, 0.5f, 12, "E"}}) {
        input.MovePad(PadAxis::LeftX, each.x);
        input.MovePad(PadAxis::LeftY, each.y);
        Frames(each.frames);
        EXPECT_EQ(Focus(), each.focus) << each.x << ", " << each.y;
    }
    // While the search is banned, the frame stays and the stick's values go to SwapCardAction
    // instead. Lifting the ban also removes that action, so it has to be set anew for the next
    // time.
    manager.SetIsBanFindKeys(true);
    float seen = 0;
    manager.SwapCardAction = [&](float horizontal, float) { seen = horizontal; };
    Frames(20);
    EXPECT_EQ(Focus(), "E");
    EXPECT_EQ(seen, 0.5f);
    manager.SetIsBanFindKeys(false);
    EXPECT_FALSE(manager.SwapCardAction);
    app.Clock().SetSpeed(0);
    // The stick is still held diagonally from the last case, and the walk back goes on although
    // the game's clock stands still.
    Frames(60);
    EXPECT_EQ(Focus(), "A") << "also while the game is paused";
}

TEST_F(FocusTest, QuickPressesCountInTheirOrder) {
    Open("Menu", "A B C D");
    Press(PadButton::A);
    // The presses are 3 frames apart, faster than a held stick would move. Each must count: two to
    // the right give C, which is clicked, then one to the left gives B.
    for (const PadButton next : {PadButton::Right, PadButton::Right, PadButton::A, PadButton::Left, PadButton::A}) {
        input.PressPad(next);
        Frames(3);
    }
    EXPECT_EQ(pressed, "CB");
}

TEST_F(FocusTest, APressGoesWhereTheFrameLiesWhileAListIsStillFilled) {
    Object& form = Open("Menu", "... | Ok", "Panel",
                        R"(<button name="First" size="9,9" parts="HandleKey"/>
                           <button name="Second" size="9,9" parts="HandleKey"/>)");
    auto& keys = *form.GetInChildren<HandleKeysConfigList>();
    const auto add = [&](const char* name, int row) {
        keys.AddHandleKeysRow(KeysBelow(*form.Find(std::string("column/") + name)), row, 0);
        // No frame passes after Init, so the list has already changed when the next press arrives.
        keys.Init(0);
    };
    add("First", 1);
    Press(PadButton::A);
    Press(PadButton::Down);
    add("Second", 2);
    // Ok was in the second row, where Second is now. The cursor has to move with its element, or A
    // would click something other than what the frame shows.
    EXPECT_EQ(Focus(), "Ok");
    Press(PadButton::A);
    EXPECT_EQ(pressed, "Ok");
}

TEST_F(FocusTest, OnlyThePageInUseShowsItsButtons) {
    Object& form = Open("Menu", "A Draw@X ; B Back@B");
    Press(PadButton::A);
    // Collects the owners of the active objects named Prompts. Only Draw and Back have keys of
    // their own, one on each page, so one name at a time may appear.
    const auto shown = [&] {
        std::string names;
        form.Visit([&](Object& object) {
            if (object.Name() == "Prompts" && object.IsActive()) names += object.Parent()->Name();
        });
        return names;
    };
    auto& keys = *form.GetInChildren<HandleKeysConfigList>();
    keys.Init(1);
    EXPECT_EQ(shown(), "Back");
    keys.Init(0);
    EXPECT_EQ(shown(), "Draw");
}

TEST_F(FocusTest, TheTopmostFormHasTheFocus) {
    Open("Menu", "Start Settings");
    Press(PadButton::A);
    Press(PadButton::Right);
    Object& dialog = Open("Question", "No Yes", "Dialog");
    Frames(14);
    EXPECT_EQ(Focus(), "No");
    // This form has the name of the statistics and a button that could take the focus, so it is
    // passed over for what it is and not for being empty.
    Open("UIStatisticsPanelForm", "Damage", "PopUI");
    Frames(14);
    EXPECT_EQ(Focus(), "No") << "statistics lie beside the game";
    GameEntry::UI().CloseUIForm(*GameEntry::UI().GetUIForm("Question.prefab"));
    EXPECT_FALSE(dialog.IsActiveInTree());
    Frames(14);
    // The frame was on Settings before the question came. After it is closed, the focus begins at
    // the first element again.
    EXPECT_EQ(Focus(), "Start") << "it begins anew";
}

TEST_F(FocusTest, MessagesThatFloatByTakeNoKeys) {
    Open("Menu", "Start Cards");
    Press(PadButton::A);
    Press(PadButton::Right);
    // The message lies above the menu but must neither take the focus from Cards nor swallow the
    // press that follows.
    runtime::UIExtension::OpenTips("coming soon");
    Frames(14);
    EXPECT_EQ(Focus(), "Cards");
    Press(PadButton::A);
    EXPECT_EQ(pressed, "Cards");
    // Over a question, which lies in the same group
    Open("Question", "No Yes", "Guide");
    runtime::UIExtension::OpenTips("a pity");
    runtime::UIExtension::OpenUI(runtime::EUIFormId::UIClickForm);
    Frames(24);
    EXPECT_EQ(Focus(), "No");
    Press(PadButton::A);
    EXPECT_EQ(pressed, "CardsNo");
}

TEST_F(FocusTest, AKeyPressedTwicePressesNothingThatItHasBrought) {
    Open("Menu", "Start Cards");
    Press(PadButton::A);
    // The question appears between two quick presses of A, and the second one comes after 2, 10 or
    // 16 more frames. Each time it must be ignored, since it was meant for Start.
    for (const int frames : {2, 10, 16}) {
        SCOPED_TRACE(frames);
        pressed.clear();
        const auto press = [&](int wait) {
            input.PressPad(PadButton::A);
            Frames(wait);
        };
        Frames(45);
        press(3);
        // Each round enters a new layout, so each needs a name of its own.
        const std::string question = "Question" + std::to_string(frames);
        Open(question, "No Yes", "Dialog");
        Frames(frames);
        press(1);
        EXPECT_EQ(pressed, "Start") << "nobody has seen the question";
        Frames(40);
        press(2);
        EXPECT_EQ(pressed, "StartNo");
        // Once a press has been accepted, the next needs no wait, although it comes only 2 frames
        // later.
        press(2);
        EXPECT_EQ(pressed, "StartNoNo") << "he knows it by now";
        GameEntry::UI().CloseUIForm(*GameEntry::UI().GetUIForm(question + ".prefab"));
    }
    // Whoever goes somewhere has looked.
    pressed.clear();
    Frames(45);
    Press(PadButton::A);
    // Right and A follow each other within 2 frames, and each A counts. The wait holds only for a
    // focus that came without the player's moving it.
    for (int i = 0; i < 3; ++i) {
        input.PressPad(PadButton::Right);
        Frames(2);
        input.PressPad(PadButton::A);
        Frames(2);
    }
    EXPECT_EQ(pressed, "StartCardsStartCards");
}

TEST_F(FocusTest, WhereAnotherKeyLeadsIsSeenFirst) {
    Open("Menu", "Start Cards");
    Press(PadButton::A);
    for (const bool byKeyOfItsOwn : {false, true}) {
        SCOPED_TRACE(byKeyOfItsOwn);
        Press(PadButton::Right);
        ASSERT_EQ(Focus(), "Cards");
        Open("Question", "No Yes", "Dialog");
        Frames(45);
        pressed.clear();
        // The question has nothing on B, so the press changes nothing in it, and the form is
        // closed by hand afterwards. HasPressedOther tells the manager of a key that was handled
        // elsewhere, and both must have the same effect.
        byKeyOfItsOwn ? manager.HasPressedOther() : input.PressPad(PadButton::B);
        Frames(2);
        GameEntry::UI().CloseUIForm(*GameEntry::UI().GetUIForm("Question.prefab"));
        Frames(15);
        // The player left Cards, but the focus has come back on Start. A press soon after is
        // ignored, and one after another 40 frames is accepted.
        ASSERT_EQ(Focus(), "Start");
        Press(PadButton::A);
        EXPECT_EQ(pressed, "") << "he was on the other one";
        Frames(40);
        Press(PadButton::A);
        EXPECT_EQ(pressed, "Start");
    }
}

TEST_F(FocusTest, ControlsUseTheArrowsThemselves) {
    Object& form = Open("Menu", "Start", "Panel",
                        R"(<slider name="Slider_A" size="300,96" value="0.5"/><toggle name="Tog_A" size="56,56"/>
                        <dropdown name="Drop_A" size="300,64" options="one|two|three"/>)");
    auto& keys = *form.GetInChildren<HandleKeysConfigList>();
    int row = 0;
    for (const char* name : {"Slider_A", "Tog_A", "Drop_A"}) {
        Object& control = Remote::Need(name);
        keys.AddHandleKeysRow(HandleKeysRow::Keys{&control.Add<HandleKey>()}, ++row, 0);
    }
    keys.Init(0);
    // The first A takes over on Start. Down leads to the slider, where Right twice turns 0.5 into
    // 0.6. On the toggle A switches it on, and on the dropdown A opens the list, in which Down
    // twice marks the third entry.
    for (const PadButton button : {PadButton::A, PadButton::Down, PadButton::Right, PadButton::Right, PadButton::Down,
                                   PadButton::A, PadButton::Down, PadButton::A, PadButton::Down, PadButton::Down}) {
        Press(button);
    }
    EXPECT_EQ(Remote::Read("Drop_A"), "one") << "it is only marked";
    Press(PadButton::A);
    EXPECT_EQ(Remote::Read("Slider_A"), "0.6");
    EXPECT_EQ(Remote::Read("Tog_A"), "on");
    EXPECT_EQ(Remote::Read("Drop_A"), "three");
    // Opens the list again, marks another entry and leaves with B. The choice stays, and the focus
    // returns to the dropdown itself.
    for (const PadButton button : {PadButton::A, PadButton::Up, PadButton::B}) Press(button);
    EXPECT_EQ(Remote::Read("Drop_A"), "three") << "the way back leaves all as it was";
    EXPECT_FALSE(Dropdown::Opened());
    EXPECT_EQ(Focus(), "Drop_A");
}

TEST_F(FocusTest, LongListsGiveItToTheirEntries) {
    Object& form = Open("Menu", "Start | Back", "Panel",
                        R"(<loop-grid name="VGridV_A" size="340,220" lanes="3" cell="100,100" gap="10,10">
                        <template><button name="Thing"/></template></loop-grid>)");
    auto& grid = *form.GetInChildren<LoopView>();
    grid.Init(20, [](LoopView& view, int index) {
        Object* item = view.NewItem();
        // Focus reads the name of what the frame is on, so each entry is named after its index.
        item->SetName(std::to_string(index));
        return item;
    });
    auto& keys = *form.GetInChildren<HandleKeysConfigList>();
    HandleKeysRow row;
    row.HandleKeys = {&grid.Owner().Add<HandleKey>()};
    auto& rows = keys.m_HandleKeysConfigs[0].HandleKeysRows;
    // The row is put into the list's own data between Start and Back, as if the layout had named
    // it there. Init then takes it over.
    rows.insert(rows.begin() + 1, row);
    keys.Init(0);
    std::string way;
    using enum PadButton;
    // With three entries to a row, Down goes from 1 to 4 and 7, and the grid scrolls along, as
    // only two rows fit. Right from 8 leaves the grid for Back, and Up returns to 8, where it was
    // left. Up from 2 leads out to Start.
    for (const PadButton button : {A, Down, Right, Down, Down, Left, Right, Right, Right, Up, Up, Up, Up}) {
        Press(button);
        way += Focus() + " ";
    }
    EXPECT_EQ(way, "Start 0 1 4 7 6 7 8 Back 8 5 2 Start ");
    // Entries out of view have no object, so the focus can't simply look for the next one among
    // those that exist.
    EXPECT_EQ(grid.ItemAt(10), nullptr);
    // The grid was left at 2 and is entered there again: 2, 5, 8, 11, 14, 17. The seventh step
    // would be 20, but the indices end at 19.
    for (int i = 0; i < 7; ++i) Press(Down);
    EXPECT_EQ(Focus(), "19") << "the last row is shorter";
}
