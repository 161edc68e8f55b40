/*
 * Feeds made-up mouse, finger and key input to a running interface and checks which elements hear
 * of it, and in what order. Listeners append a line for each event to one shared list; a test
 * feeds input, lets frames pass so that it is handled, and then takes the list and compares it.
 * Pointer -1 is the mouse, and 0 and above are fingers. The last tests go on to scrolling, typing
 * and scripts that play the interface by the names of its elements.
 */
#include <gmock/gmock.h>

#include "engine/core/Application.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/Remote.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Ui.h"
#include "support/AppTest.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// Points at the list of the running test. The fixture sets it in its constructor, so no listener
// may speak before that.
std::vector<std::string>* Said;

// Writes its owner's name and the event, as in "card down". A press that was broken off is told
// apart from a proper release by the cancelled mark.
struct Listener : Component,
                  PointerDownHandler,
                  PointerUpHandler,
                  PointerClickHandler,
                  PointerEnterHandler,
                  PointerExitHandler {
    void Say(const char* what) { Said->push_back(Owner().Name() + " " + what); }
    void OnPointerDown(PointerEvent&) override { Say("down"); }
    void OnPointerUp(PointerEvent& event) override { Say(event.cancelled ? "up, cancelled" : "up"); }
    void OnPointerClick(PointerEvent&) override { Say("click"); }
    void OnPointerEnter(PointerEvent&) override { Say("enter"); }
    void OnPointerExit(PointerEvent&) override { Say("exit"); }
};

struct Dragged : Listener, DragHandler {
    bool refuses = false;
    void OnBeginDrag(PointerEvent& event) override {
        Say("begin");
        // Clearing the dragged object while the drag begins is how a handler turns it down; the
        // press then goes on as an ordinary one.
        if (refuses) event.dragged = nullptr;
    }
    // Silent, so that the lists don't depend on how many moves a drag consists of.
    void OnDrag(PointerEvent&) override {}
    void OnEndDrag(PointerEvent&) override { Say("end"); }
};

struct Sign : Component, Readable {};
struct Card : Dragged, Readable {};
/// Tells what lies there once somebody asks.
struct Tag : Component, PointerEnterHandler, Readable {
    bool isTold = false, wasTold = false, fails = false;
    // Keeps what had been told when the pointer came in. A tap that tells something therefore
    // makes the tag known at the next entry, not during the same touch.
    void OnPointerEnter(PointerEvent&) override { wasTold = isTold; }
    bool IsRead() const override { return false; }
    bool IsKnown() const override { return wasTold; }
    void OnTap(bool onlyAsks) override {
        if (fails) throw Error("It has lost its words");
        isTold |= onlyAsks;
    }
};

class PointersTest : public tests::AppTest {
protected:
    PointersTest() { Said = &said; }

    // Places count from the middle of the parent, so {0, 0} under the root lies at 960, 540 on the
    // screen. The Picture gives the element a surface the pointer can hit; T then reacts to it. A
    // later call draws over an earlier one.
    template <class T>
    T& Put(const char* name, Vector2 at, Vector2 size, Object* parent = nullptr) {
        Object& object = Object::Create(name, parent ? parent : &root);
        auto& area = RectTransform::On(object);
        area.SetSizeDelta(size);
        area.SetAnchoredPosition(at);
        object.Add<Picture>();
        return object.Add<T>();
    }
    // Empties the list as it returns it, so each check sees just what happened since the last one.
    std::vector<std::string> Take() { return std::exchange(said, {}); }

    std::vector<std::string> said;
    Object& root = Get<Ui>().Root();
    Input& input = Get<Input>();
    Pointers& pointers = Get<Pointers>();
};

}  // namespace

TEST_F(PointersTest, AClickReachesTheTopmostElement) {
    Put<Listener>("below", {0, 0}, {200, 200});
    auto& above = Put<Listener>("above", {50, 0}, {200, 200});
    Put<Listener>("inner", {0, 0}, {50, 50}, &above.Owner());
    Remote::Press("inner");
    Frames(1);
    EXPECT_THAT(Take(), ElementsAre("above enter", "inner enter", "inner down", "inner up", "inner click"));
    // At -90 from the middle, "below" (-100 to 100) is hit but "above" (-50 to 150) no longer is.
    // Leaving runs from the inside out, the reverse of entering.
    input.MovePointer({960 - 90, 540});
    Frames(1);
    EXPECT_THAT(Take(), ElementsAre("inner exit", "above exit", "below enter"));

    // A canvas with a higher order covers what is drawn later.
    auto& canvas = root.Find("below")->Add<Canvas>();
    canvas.ownOrder = true;
    canvas.order = 5;
    // "inner" covers 25 to 75 and now lies wholly under "below", so there is no spot left to
    // press. "above" still sticks out from 100 to 150.
    EXPECT_THROW(Remote::Press("inner"), Error);
    EXPECT_TRUE(Remote::CanPress("above")) << "at its right side";
    canvas.order = -1;
    EXPECT_TRUE(Remote::CanPress("above"));
    above.Owner().Add<CanvasGroup>().catchesPointer = false;
    EXPECT_EQ(&Get<Ui>().TopAt({960, 540}).graphic->Owner(), root.Find("below"));
}

TEST_F(PointersTest, ElementsOnTheStageAreTouchedThroughTheMainCamera) {
    auto& eye = Object::Create("MainCamera").Add<Camera>();
    eye.Owner().SetPosition({1, 0, -10});
    Object& figure = Object::Create("Figure");
    figure.SetPosition({3, 1, 0});
    auto& canvas = figure.Add<Canvas>();
    canvas.inWorld = true;
    Object& area = Object::Create("Area", &figure);
    RectTransform::On(area).SetSizeDelta({1, 1});
    area.Add<TouchArea>();
    area.Add<Listener>();
    // The figure stands 2 units right of the camera and 1 above it, the pointer 200 and 100 pixels
    // from the middle: 100 pixels to the unit, so it meets the middle of the area.
    input.MovePointer({960 + 200, 540 + 100});
    Frames(1);
    EXPECT_THAT(Take(), ElementsAre("Area enter"));
    EXPECT_FALSE(pointers.IsOverUi());
    // The interface lies in front of the stage, so this cover takes the pointer from the area
    // although the pointer hasn't moved.
    Put<Listener>("cover", {200, 100}, {50, 50});
    Frames(1);
    EXPECT_THAT(Take(), ElementsAre("Area exit"));
    EXPECT_TRUE(pointers.IsOverUi());
}

TEST_F(PointersTest, WhatTurnsUpUnderOneThatRestsIsNotHovered) {
    auto& list = Put<Listener>("list", {0, 0}, {400, 400});
    Put<Listener>("button", {0, 0}, {100, 100}, &list.Owner());
    const Vector2 middle{960, 540};
    input.MovePointer(middle);
    Frames(1);
    EXPECT_THAT(Take(), ElementsAre("list enter", "button enter"));
    // It comes under a resting pointer: the button is covered and left, but the newcomer gets no
    // enter until the pointer moves or presses.
    auto& news = Put<Listener>("news", {0, 0}, {100, 100}, &list.Owner());
    Frames(10);
    EXPECT_THAT(Take(), ElementsAre("button exit")) << "it still lies over the list";
    news.Owner().SetActive(false);
    Frames(1);
    EXPECT_THAT(Take(), ElementsAre("button enter")) << "that is where he has led it";

    news.Owner().SetActive(true);
    Frames(1);
    Take();
    // A single pixel of movement is enough to make it count as hovered.
    input.MovePointer(middle + Vector2{1, 0});
    Frames(1);
    EXPECT_THAT(Take(), ElementsAre("news enter"));
    news.Owner().SetActive(false);
    Frames(1);
    Take();
    news.Owner().SetActive(true);
    input.PressPointer(middle);
    Frames(1);
    EXPECT_THAT(Take(), ElementsAre("news enter", "news down")) << "who presses means what lies there";
}

TEST_F(PointersTest, ADragEndsHoweverItEnds) {
    auto& card = Put<Dragged>("card", {0, 0}, {200, 200});
    // Moves the pressed card by 30 pixels, which starts a drag, and throws away the events so far.
    // What each case then lists is how the drag ended.
    const auto begin = [&] {
        input.PressPointer({960, 540});
        input.MovePointer({990, 540});
        Frames(1);
        EXPECT_EQ(pointers.Dragged(), &card.Owner());
        Take();
    };
    begin();
    input.ReleasePointer({990, 540});
    Frames(1);
    EXPECT_THAT(Take(), ElementsAre("card up", "card end"));

    begin();
    // Hiding the card breaks the drag off: the press is cancelled, the drag gets its end, and the
    // card is left as well.
    card.Owner().SetActive(false);
    Frames(1);
    EXPECT_THAT(Take(), ElementsAre("card up, cancelled", "card end", "card exit"));
    EXPECT_EQ(pointers.Dragged(), nullptr);
    input.ReleasePointer({990, 540});
    card.Owner().SetActive(true);
    Frames(1);
    Take();

    begin();
    input.Feed(InputEvent(InputEvent::Kind::FocusLost));
    Frames(1);
    EXPECT_THAT(Take(), ElementsAre("card up, cancelled", "card end", "card exit"));

    begin();
    // A new parent ends the drag too, but the card stays active under the pointer, so there is no
    // exit.
    card.Owner().SetParent(&Object::Create("another row", &root));
    Frames(1);
    EXPECT_THAT(Take(), ElementsAre("card up, cancelled", "card end"));

    begin();
    card.SetEnabled(false);
    Frames(1);
    EXPECT_EQ(pointers.Dragged(), nullptr);
    card.SetEnabled(true);
    Take();

    begin();
    // Nothing may keep pointing at the card once it is gone, neither as the dragged nor as the
    // pressed object.
    card.Owner().Destroy();
    Frames(2);
    EXPECT_EQ(pointers.Dragged(), nullptr);
    EXPECT_EQ(pointers.Pressed(), nullptr);
}

TEST_F(PointersTest, ADoubleClickPressesNothingThatItHasBrought) {
    const auto click = [&](Vector2 place, int pointer) {
        input.PressPointer(place, PointerButton::Left, pointer);
        input.ReleasePointer(place, PointerButton::Left, pointer);
        Frames(1);
    };
    // Empties the list through Take, so it can be asked once after a click; a second question
    // would find nothing.
    const auto wasClicked = [&](const char* name) {
        return std::ranges::count(Take(), std::string(name) + " click") == 1;
    };
    const Vector2 middle{960, 540};
    Put<Listener>("door", {0, 0}, {200, 200});
    Put<Listener>("beside", {150, 0}, {80, 200});
    auto& answer = Put<Listener>("answer", {0, 0}, {300, 300});
    for (const int pointer : {-1, 0}) {  // a mouse and a finger
        for (const int framesUntilItComes : {0, 1, 15, 70}) {
            for (const int frames : {2, 8, 18}) {
                SCOPED_TRACE(testing::Message() << pointer << ' ' << framesUntilItComes << ' ' << frames);
                answer.Owner().SetActive(false);
                Frames(60);
                click(middle, pointer);
                EXPECT_TRUE(wasClicked("door"));
                Frames(framesUntilItComes);
                answer.Owner().SetActive(true);
                // The first pause already counts towards the gap. With 15 and 18 the second click
                // comes 3 frames after the answer; with 15 and 2 the difference is below 0, and it
                // comes in the moment the answer does.
                Frames(std::max(frames - framesUntilItComes, 0));
                // A finger strays farther between two taps than a mouse does, and both offsets
                // still count as the same place. Door and answer both reach that far, so a miss
                // can't explain the result.
                click(middle + (pointer < 0 ? Vector2{5, -8} : Vector2{-45, 60}), pointer);
                EXPECT_FALSE(wasClicked("answer")) << "nobody has seen it";
                // After a refused click a pause of 38 frames is enough for the next one to be
                // meant.
                Frames(38);
                click(middle, pointer);
                EXPECT_TRUE(wasClicked("answer"));
            }
        }
    }
    // Who presses on and on hasn't looked, until it has lain there for a second.
    answer.Owner().SetActive(false);
    Frames(120);
    click(middle, 0);
    answer.Owner().SetActive(true);
    Take();
    // Clicks every 12 frames, four times, and each is refused. The 14 frames after the loop bring
    // the answer's age to 62 frames, and the next click gets through.
    for (int frame = 0; frame < 48; frame += 12) {
        Frames(11);
        click(middle, 0);
        EXPECT_FALSE(wasClicked("answer")) << frame;
    }
    Frames(14);
    click(middle, 0);
    EXPECT_TRUE(wasClicked("answer"));
    // What was there before is never held up, nor who presses for the first time, or comes back from elsewhere.
    answer.Owner().SetActive(false);
    Frames(120);
    // Fast clicks that change places go through each time, because both targets have been there
    // all along.
    for (int i = 0; i < 5; ++i) {
        click(middle, -1);
        EXPECT_TRUE(wasClicked("door"));
        click(middle + Vector2{150, 0}, -1);
        EXPECT_TRUE(wasClicked("beside"));
    }
    Frames(30);
    // The answer is brand new here as well, but the last click was 150 pixels away, so this one
    // isn't the second half of a double click.
    answer.Owner().SetActive(true);
    click(middle, -1);
    EXPECT_TRUE(wasClicked("answer"));
}

TEST_F(PointersTest, APressIsNoneOfWhatWasShownAnew) {
    auto& button = Put<Button>("button", {0, 0}, {200, 200});
    int clicks = 0;
    button.Clicked.Add([&] { ++clicks; });
    input.PressPointer({960, 540});
    Frames(1);
    // Both switches happen between two frames. When the release is handled the button is active
    // again, so looking at its present state would not reveal that it was hidden in between.
    button.Owner().SetActive(false);
    button.Owner().SetActive(true);  // it asks something else now
    input.ReleasePointer({960, 540});
    Frames(1);
    EXPECT_EQ(clicks, 0);
    Remote::Press("button");
    Frames(1);
    EXPECT_EQ(clicks, 1);
}

TEST_F(PointersTest, AFingerThatRestsReadsWhatCanBeRead) {
    auto& thing = Put<Card>("thing", {0, 0}, {200, 200});
    auto& button = Put<Listener>("button", {300, 0}, {200, 200});
    // Its middle lies at 300 + 60 = 360 and it reaches from 340 to 380, so holding at 300 touches
    // the button beside the sign.
    Put<Sign>("sign", {60, 0}, {40, 40}, &button.Owner());
    const auto hold = [&](float x, int frames, int pointer) {
        input.PressPointer({960 + x, 540}, PointerButton::Left, pointer);
        Frames(frames);
    };
    const auto letGo = [&](float x, int pointer) {
        input.ReleasePointer({960 + x, 540}, PointerButton::Left, pointer);
        Frames(1);
        return Take();
    };
    // 29 frames on the sign are too short for reading, and beside it there is nothing to read
    // however long the finger rests, so all four end as clicks.
    for (const auto& [x, frames] : {std::pair{360, 29}, {300, 29}, {300, 40}, {300, 400}}) {
        hold(x, frames, 0);
        EXPECT_THAT(letGo(x, 0), ElementsAre("button enter", "button down", "button up", "button click", "button exit"))
            << "at " << x << " for " << frames;
    }
    hold(360, 40, 0);
    EXPECT_THAT(Take(), ElementsAre("button enter", "button down", "button up, cancelled")) << "it shows that";
    EXPECT_THAT(letGo(360, 0), ElementsAre("button exit"));
    // The same 40 frames with the mouse are an ordinary click: holding still reads for a finger
    // alone. The mouse also stays where it is after the release, so no exit follows.
    hold(360, 40, -1);
    EXPECT_THAT(letGo(360, -1), ElementsAre("button enter", "button down", "button up", "button click"));
    input.MovePointer({0, 0});
    Frames(1);
    Take();

    hold(0, 40, 0);
    EXPECT_THAT(letGo(0, 0), ElementsAre("thing enter", "thing down", "thing up, cancelled", "thing exit"));
    hold(0, 40, 0);
    Take();
    // A thing that can be dragged stays pressed while it is read, unlike the button above, whose
    // press is cancelled at once. That is why a move can still begin the drag here, and why losing
    // the focus below still finds a press to cancel.
    input.MovePointer({960 + 50, 540}, 0);
    Frames(1);
    EXPECT_EQ(pointers.Dragged(0), &thing.Owner()) << "who has read it may take it along";
    EXPECT_THAT(letGo(50, 0), ElementsAre("thing begin", "thing up", "thing end", "thing exit"));

    hold(0, 40, 0);
    Take();
    input.Feed(InputEvent(InputEvent::Kind::FocusLost));
    Frames(1);
    EXPECT_THAT(Take(), ElementsAre("thing up, cancelled", "thing exit"));
    input.Feed(InputEvent(InputEvent::Kind::FocusGained));
    Frames(10);
    EXPECT_THAT(Take(), ElementsAre()) << "it was lifted elsewhere";
}

TEST_F(PointersTest, AFingerAsksBeforeItDoesWhatCannotBeUndone) {
    auto& button = Put<Button>("button", {0, 0}, {200, 200});
    auto& tag = Put<Tag>("tag", {0, 0}, {200, 200}, &button.Owner());
    int clicks = 0;
    button.Clicked.Add([&] { ++clicks; });
    // Holds for 4 frames and waits out the rest, so frames is the distance from this press to the
    // next. It must be at least 4.
    const auto tap = [&](int pointer, int frames) {
        input.PressPointer({960, 540}, PointerButton::Left, pointer);
        Frames(4);
        input.ReleasePointer({960, 540}, PointerButton::Left, pointer);
        Frames(frames - 4);
    };
    for (const bool asksFirst : {false, true}) {
        // Without asking first, a finger presses at once and the tag is told nothing. With it, the
        // first tap goes to the tag and the button stays unpressed; the mouse presses in both
        // cases.
        button.asksFirst = asksFirst;
        tap(0, 120);
        EXPECT_EQ(std::exchange(clicks, 0), asksFirst ? 0 : 1);
        EXPECT_EQ(std::exchange(tag.isTold, false), asksFirst);
        tap(-1, 120);
        EXPECT_EQ(std::exchange(clicks, 0), 1) << "a mouse has rested there";
    }
    // The second half of a double tap is not meant; whoever taps on, at any pace, is heard.
    for (const int pace : {12, 18, 24, 30, 36, 45, 60}) {
        SCOPED_TRACE(pace);
        tag.isTold = false;
        // Starts one pace below zero because the loop adds a pace after the first tap too. At a
        // pace of 36 the taps fall at 0, 36 and 72: 36 is too early, so the one at 72 presses.
        // Each pace listed has a multiple between 39 and 74.
        int frames = -pace;  // from the first tap to the one that presses
        // The bound of 120 ends the loop when no tap presses; the check against 75 then fails.
        for (; clicks == 0 && frames < 120; frames += pace) tap(0, pace);
        EXPECT_GT(frames, 38);
        EXPECT_LT(frames, 75);
        Frames(120);
        clicks = 0;
    }
    // One that fails takes no other touch with it.
    int others = 0;
    Put<Button>("other", {300, 0}, {200, 200}).Clicked.Add([&] { ++others; });
    tag.fails = true;
    tag.isTold = false;
    Frames(1);
    // Both fingers tap within the same frame. The first meets the tag that throws, and the second
    // must still reach the other button.
    for (const auto& [pointer, x] : {std::pair{0, 960.0f}, {1, 1260.0f}}) {
        input.PressPointer({x, 540}, PointerButton::Left, pointer);
        input.ReleasePointer({x, 540}, PointerButton::Left, pointer);
    }
    Frames(2);
    EXPECT_EQ(others, 1);
}

TEST_F(PointersTest, ADragCanBeRefused) {
    auto& card = Put<Dragged>("card", {0, 0}, {200, 200});
    card.refuses = true;
    input.PressPointer({960, 540});
    input.MovePointer({1000, 540});
    // The drag was turned down at the first move, so this one must not ask again: "begin" is
    // listed once, no "end" follows, and the release still clicks.
    input.MovePointer({1020, 540});
    input.ReleasePointer({1020, 540});
    Frames(1);
    EXPECT_THAT(Take(), ElementsAre("card enter", "card down", "card begin", "card up", "card click"));
    Put<Listener>("answer", {0, 0}, {200, 200});
    Frames(1);
    Take();
    input.PressPointer({960, 540});
    input.ReleasePointer({960, 540});
    Frames(1);
    EXPECT_THAT(Take(), ElementsAre("answer enter")) << "the second half of a double click hasn't seen it";
}

TEST_F(PointersTest, AListTakesTheDragFromTheButtonInIt) {
    Get<Layouts>().Add("List",
                       R"(<form name="List"><scroll name="SRect_A" anchor="center" size="300,200" layout="column">
        <button name="Btn_1" size="300,150"/><button name="Btn_2" size="300,150"/><button name="Btn_3" size="300,150"/>
        </scroll></form>)");
    Object& form = Get<Layouts>().Make("List", &root);
    Frames(1);
    auto& scroll = *form.Find("SRect_A")->Get<ScrollView>();
    int clicks = 0;
    form.Find("SRect_A/Content/Btn_1")->Get<Button>()->Clicked.Add([&] { ++clicks; });
    EXPECT_FLOAT_EQ(scroll.VerticalPlace(), 1);
    input.PressPointer({960, 540});
    input.MovePointer({960, 600});
    Frames(1);
    input.MovePointer({960, 640});
    Frames(1);
    // The content is 3 * 150 = 450 high in a view of 200, so 250 can be scrolled. Dragging by 100
    // moves the place from 1, the top, to 1 - 100 / 250 = 0.6.
    EXPECT_NEAR(scroll.VerticalPlace(), 0.6f, 0.01f);
    input.ReleasePointer({960, 640});
    Frames(1);
    EXPECT_EQ(clicks, 0);
    // Once the list has taken the drag, the button must be let go of as well, or it would go on
    // looking pressed.
    EXPECT_FALSE(form.Find("SRect_A/Content/Btn_1")->Get<Button>()->IsHeld());
    scroll.SetVerticalPlace(1);
    Frames(1);
    Remote::Press("List/Btn_1");
    Frames(1);
    EXPECT_EQ(clicks, 1);
    // What is scrolled away can't be touched.
    EXPECT_FALSE(Remote::CanPress("List/Btn_3"));
    scroll.Reveal(RectTransform::On(*form.Find("SRect_A/Content/Btn_3")));
    EXPECT_TRUE(Remote::CanPress("List/Btn_3"));
    // A finger rolls as it presses, and where all is seen there is nothing to scroll.
    const auto isClickAfter = [&](float way) {
        // Any movement left from the try before would shift the content under the finger, so it is
        // stopped and the place put back to the top.
        scroll.StopMovement();
        scroll.SetVerticalPlace(1);
        Frames(60);
        clicks = 0;
        input.PressPointer({960, 540}, PointerButton::Left, 0);
        input.MovePointer({960, 540 + way}, 0);
        input.ReleasePointer({960, 540 + way}, PointerButton::Left, 0);
        Frames(1);
        return clicks == 1;
    };
    EXPECT_TRUE(isClickAfter(20));
    EXPECT_FALSE(isClickAfter(30));
    // With Btn_1 alone the content is 150 high in a view of 200. The 30 pixels that began a scroll
    // before are now a click.
    for (const char* below : {"Btn_2", "Btn_3"}) form.Find("SRect_A/Content")->Find(below)->SetActive(false);
    EXPECT_TRUE(isClickAfter(30));
}

TEST_F(PointersTest, TextIsTypedWhereTheCaretIs) {
    Get<Layouts>().Add("Form", R"(<form name="Form"><input name="Input_A" anchor="center" size="400,60" limit="12"/>
        <input name="Input_N" anchor="center" pos="0,100" size="400,60" accepts="integer"/></form>)");
    Object& form = Get<Layouts>().Make("Form", &root);
    auto& field = *form.Find("Input_A")->Get<InputField>();
    std::string finished;
    field.Finished.Add([&](const std::string& text) { finished = text; });
    Remote::Press("Form/Input_A");
    Frames(1);
    EXPECT_TRUE(input.TakesText());
    input.Type("Brim塔l");
    Frames(1);
    const auto key = [&](Key one) {
        input.PressKey(one);
        Frames(2);
    };
    // Puts the caret before the "l", so "!" lands between the two. Backspace then removes "!" in
    // front of the caret and Delete the "l" behind it.
    key(Key::Left);
    input.Type("!");
    Frames(1);
    EXPECT_EQ(field.Text(), "Brim塔!l");
    key(Key::Backspace);
    key(Key::Delete);
    EXPECT_EQ(field.Text(), "Brim塔");
    InputEvent composing{InputEvent::Kind::Composing};
    composing.text = "lin";
    input.Feed(composing);
    Frames(1);
    // Text still being composed shows in the label but isn't part of the field's value until it is
    // typed for good.
    EXPECT_EQ(field.Text(), "Brim塔");
    EXPECT_EQ(field.label->Text(), "Brim塔lin");
    input.Type("林");
    Frames(1);
    EXPECT_EQ(field.label->Text(), "Brim塔林");
    input.Type("and much more of it");
    Frames(1);
    // The limit of 12 counts characters, not bytes: six up to 林 and six more from "and mu",
    // although the two Chinese ones take three bytes each in UTF-8.
    EXPECT_EQ(field.Text(), "Brim塔林and mu");
    key(Key::Enter);
    EXPECT_EQ(finished, field.Text());
    EXPECT_FALSE(input.TakesText());

    Detach(Remote::Type("Form/Input_N", "12a"));
    Frames(8);
    // The whole text is refused because of the "a"; the field doesn't keep the 12 in front of it.
    EXPECT_EQ(Remote::Read("Form/Input_N"), "");
    Detach(Remote::Type("Form/Input_N", "-12"));
    Frames(8);
    EXPECT_EQ(Remote::Read("Form/Input_N"), "-12");
}

TEST_F(PointersTest, AScriptPlaysAndSaysWhereItFails) {
    Get<Layouts>().Add("Form", R"(<form name="Form"><button name="Btn_A" anchor="center" size="200,80" text="none"/>
        <slider name="Slider_A" anchor="center" pos="0,-200" size="400,96"/>
        <dropdown name="Drop_A" anchor="center" pos="0,200" size="300,64" options="one|two|three"/></form>)");
    Object& form = Get<Layouts>().Make("Form", &root);
    auto& button = *form.Find("Btn_A")->Get<Button>();
    button.Clicked.Add([&] { form.Find("Btn_A/Text")->Get<Label>()->SetText("pressed"); });
    // Runs the script to its end frame by frame. Result throws what the script failed with, so an
    // empty string means that every step passed.
    const auto play = [&](const char* script) -> std::string {
        auto task = PlayScript(script, "test");
        app.FrameUntil([&] { return task.Done(); });
        try {
            task.Result();
        } catch (const Error& error) {
            return error.what();
        }
        return "";
    };
    // Options count from 0, so Option_2 is "three". The knob is dropped at the middle of Btn_A,
    // which is also the middle of the slider across, hence 0.5.
    EXPECT_EQ(play(R"(# all kinds of steps
        expect Form/Btn_A = none
        press Form/Btn_A
        expect Form/Btn_A = pressed
        expect no Form/List
        press Drop_A
        press Drop_A/Option_2
        expect Drop_A = three
        drag Slider_A/Knob -> Btn_A
        expect Slider_A = 0.5
        wait 0.5s)"),
              "");
    EXPECT_EQ(play("\nexpect Btn_A = x"), "test:2: expect Btn_A = x: \"Btn_A\" says \"pressed\"");
    button.interactable = false;
    EXPECT_THAT(play("press Btn_A"), HasSubstr("\"Btn_A\" is barred"));
}
