/*
 * Drives looping lists and grids, copied looks and shrinking boxes inside a running Application
 * and compares where things end up. The fixture registers two item layouts and a form with one
 * list and one grid; both get their items through Fill, which counts the requests in asked. The
 * tests after it register forms of their own, and those that resize something let frames pass
 * before they measure.
 */
#include <gmock/gmock.h>

#include "engine/core/Application.h"
#include "engine/draw/Screen.h"
#include "engine/ui/CopyLook.h"
#include "engine/ui/Label.h"
#include "engine/ui/LoopView.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Remote.h"
#include "engine/ui/Ui.h"

using namespace engine;
using testing::ElementsAre;

namespace {

class LoopViewTest : public testing::Test {
protected:
    LoopViewTest() {
        layouts.Add("Row", R"(<box name="Row" size="300,50"><text name="Name" text="?"/></box>)");
        layouts.Add("Tall", R"(<box name="Tall" size="300,120"><text name="Name" text="?"/></box>)");
        layouts.Add("List", R"(<form name="List">
            <loop-list name="VListV_A" anchor="center" size="300,200" items="Row,Tall" gap="0,10"/>
            <loop-grid name="VGridV_B" anchor="left" pos="200,0" size="350,200" lanes="3" cell="100,80" gap="10,10" items="Row"/>
            </form>)");
        form = &layouts.Make("List", &Get<Ui>().Root());
    }
    std::vector<std::string> Names(const LoopView& view) {
        std::vector<std::string> names;
        for (Object* item : view.Shown()) names.push_back(item->Find("Name")->Get<Label>()->Text());
        return names;
    }
    // Both views call this through the callback given to Init. It writes the index on the item at
    // each call, so Names can read back which indexes are on show, whatever the item said before.
    Object* Fill(LoopView& view, int index, const char* kind) {
        ++asked;
        Object* item = view.NewItem(kind);
        item->Find("Name")->Get<Label>()->SetText(std::to_string(index));
        return item;
    }
    Application app{{}};
    Layouts& layouts = Get<Layouts>();
    Object* form;
    int asked = 0;
};

}  // namespace

TEST_F(LoopViewTest, AListHoldsOnlyWhatIsSeen) {
    auto& list = *form->Find("VListV_A")->Get<LoopList>();
    // In a view 200 high, item 0 covers 0 to 50, the tall item 1 covers 60 to 180 and item 2
    // starts at 190, so it counts as seen. Item 3 would start at 250.
    list.Init(100, [&](LoopView& view, int index) { return Fill(view, index, index % 3 == 1 ? "Tall" : "Row"); });
    EXPECT_THAT(Names(list), ElementsAre("0", "1", "2"));
    const auto& content = RectTransform::On(*form->Find("VListV_A/Content"));
    // 0 (50), 1 (120), 2: each 10 below the other
    EXPECT_EQ(RectTransform::On(*list.ItemAt(2)).AnchoredPosition().y, -(50 + 10 + 120 + 10 + 25));
    list.ScrollTo(50);
    EXPECT_EQ(Names(list).front(), "50");
    // Nothing follows 99 to fill the view below it, so it is looked for at the end and not at the
    // front.
    list.ScrollTo(99);
    EXPECT_EQ(Names(list).back(), "99");
    EXPECT_LE(content.Owner().Children().size(), 8u);
    asked = 0;
    app.Frame();
    app.Frame();
    EXPECT_EQ(asked, 0);
    list.SetCount(2);
    EXPECT_THAT(Names(list), ElementsAre("0", "1"));
    list.SetCount(0);
    EXPECT_THAT(Names(list), ElementsAre());
}

TEST_F(LoopViewTest, AGridFillsItsRows) {
    auto& grid = *form->Find("VGridV_B")->Get<LoopGrid>();
    grid.Init(20, [&](LoopView& view, int index) { return Fill(view, index, "Row"); });
    // Rows start at 0, 90 and 180 in a height of 200, so the third is seen in part: 3 rows of 3.
    EXPECT_EQ(grid.Shown().size(), 9u);
    EXPECT_EQ(grid.RowOf(7), 2);
    // Three cells and two gaps take 320 of 350, which leaves 15 at each side. Item 4 is the second
    // of the second row.
    EXPECT_EQ(RectTransform::On(*grid.ItemAt(4)).AnchoredPosition(), (Vector2{15 + 110 + 50, -90 - 40}));
    // The wheel acts on what lies under the pointer. One notch must take row 0 out of sight and
    // bring in row 3, which begins at 270.
    Get<Input>().MovePointer(Get<Ui>().ToScreen(*form->Find("VGridV_B"), {}));
    InputEvent wheel(InputEvent::Kind::Wheel);
    wheel.delta = {0, -1};
    Get<Input>().Feed(wheel);
    app.Frame();
    EXPECT_EQ(grid.ItemAt(0), nullptr);
    EXPECT_NE(grid.ItemAt(9), nullptr);
}

TEST(CopyLookTest, OnlyTheLookIsCopied) {
    Application app({});
    auto& layouts = Get<Layouts>();
    layouts.Add(
        "F",
        R"(<form name="F"><box name="Left" at="100,100,300,300"><button name="Btn_A" size="120,80" anchor="center" text="Buy"/></box>
        <box name="Fly"/></form>)");
    Object& form = layouts.Make("F", &Get<Ui>().Root());
    app.Frame();
    Object& original = *form.Find("Left/Btn_A");
    Object& copy = CopyLook(original, form.Find("Fly"));
    EXPECT_LT((copy.WorldPosition() - original.WorldPosition()).Length(), 1e-4);
    EXPECT_EQ(copy.Find("Text")->Get<Label>()->Text(), "Buy");
    EXPECT_EQ(RectTransform::On(copy).Size(), (Vector2{120, 80}));
    EXPECT_EQ(copy.Get<Button>(), nullptr);
    EXPECT_TRUE(Remote::CanPress("Left/Btn_A")) << "the copy lies over it and lets the pointer through";
}

TEST(ShrinkToFitTest, TheMiddleFitsBetweenTheBars) {
    Application app({});
    Get<Layouts>().Add("F", R"(<form name="F"><box name="Middle" at="0,74,1920,856" shrinks="true"/></form>)");
    Object& middle = *Get<Layouts>().Make("F", &Get<Ui>().Root()).Find("Middle");
    app.Frame();
    EXPECT_EQ(middle.Scale().x, 1);
    EXPECT_NEAR(Get<Ui>().ToScreen(middle, {0, 428}).y, 1080 - 74, 0.1);
    Get<Screen>().SetSize(2340, 1080);
    app.Frame();
    app.Frame();
    // The canvas stays 1920 wide, so its height becomes 1920 * 1080 / 2340 = 886.15. The 1080 - 74
    // - 856 = 150 below the box stay free too, which gives a scale of 662.15 / 856, about 0.77.
    const float pixels = 1080 / 886.15f;
    EXPECT_NEAR(middle.Scale().x, (886.15f - 74 - 150) / 856, 0.001);
    EXPECT_NEAR(Get<Ui>().ToScreen(middle, {0, 428}).y, 1080 - 74 * pixels, 0.1);
    EXPECT_NEAR(Get<Ui>().ToScreen(middle, {0, -428}).y, 150 * pixels, 0.1);
}

TEST(ShrinkToFitTest, WhatHasRoomKeepsItsSize) {
    Application app({});
    Get<Layouts>().Add("F", R"(<form name="F"><box name="Middle" at="0,74,1920,856" shrinks="contents">
        <box name="Board" anchor="center" size="500,600"/></box></form>)");
    Object& middle = *Get<Layouts>().Make("F", &Get<Ui>().Root()).Find("Middle");
    Get<Screen>().SetSize(2340, 1080);
    const float room = 886.15f - 74 - 150;
    // The room is 662.15 high: 600 keeps its size, 800 shrinks to about 0.83, and 500 must bring
    // the scale back to 1.
    for (const float height : {600.0f, 800.0f, 500.0f}) {
        RectTransform::On(*middle.Find("Board")).SetSize({500, height});
        app.Frame();
        app.Frame();
        EXPECT_NEAR(middle.Scale().x, std::min(room / height, 1.0f), 0.001) << height;
        EXPECT_NEAR(Get<Ui>().ToScreen(*middle.Find("Board"), {}).y, (150 + room / 2) * 1080 / 886.15f, 0.1) << height;
    }
}
