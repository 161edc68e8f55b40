/*
 * Checks how interface rectangles get their place and size from anchors, pivot, offsets, the
 * screen and layout groups. Child hangs a rectangle below a parent object, and the fixture
 * supplies a running application with the root of its interface. A change to one rectangle has to
 * reach its descendants within the call, so those tests read the results straight away. Layout
 * groups work later, and their results are read after ArrangeNow or after a frame.
 */
#include <gmock/gmock.h>

#include "engine/core/Application.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Ui.h"

using namespace engine;

namespace {

RectTransform& Child(Object& parent, Vector2 size = {100, 100}) {
    auto& rect = RectTransform::On(Object::Create("child", &parent));
    rect.SetSizeDelta(size);
    return rect;
}

class RectTransformTest : public testing::Test {
protected:
    // Stays declared before root, whose initializer already asks the running application for its
    // Ui.
    Application app{{}};
    Object& root = Get<Ui>().Root();
};

}  // namespace

TEST_F(RectTransformTest, HangsOnItsAnchors) {
    auto& panel = Child(root, {400, 200});
    struct Case {
        Vector2 min, max, pivot, position, delta;
        Vector2 place, size;
    };
    // Places are measured from the centre of the 400 by 200 panel, so its top left corner is
    // (-200, 100). The second case hangs there and moves by (10, -20), which gives (-190, 80).
    // Where the anchors lie apart, the delta is added to the distance between them: the third case
    // gets 400 - 20 = 380 by 200 - 10 = 190, the fourth the full width and a height of 0 + 30.
    const Case cases[] = {
        {{0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, 0.5f}, {10, 20}, {50, 40}, {10, 20}, {50, 40}},
        {{0, 1}, {0, 1}, {0, 1}, {10, -20}, {50, 40}, {-190, 80}, {50, 40}},
        {{0, 0}, {1, 1}, {0.5f, 0.5f}, {0, 0}, {-20, -10}, {0, 0}, {380, 190}},
        {{0, 1}, {1, 1}, {0.5f, 1}, {0, 0}, {0, 30}, {0, 100}, {400, 30}},
    };
    for (const Case& c : cases) {
        auto& rect = Child(panel.Owner());
        rect.SetAnchors(c.min, c.max);
        rect.SetPivot(c.pivot);
        rect.SetSizeDelta(c.delta);
        rect.SetAnchoredPosition(c.position);
        EXPECT_EQ(rect.Owner().Position(), Vector3(c.place));
        EXPECT_EQ(rect.Size(), c.size);
        EXPECT_EQ(rect.AnchoredPosition(), c.position);
    }
}

TEST_F(RectTransformTest, FollowsItsParentWithinTheCall) {
    auto& panel = Child(root, {400, 200});
    auto& corner = Child(panel.Owner());
    corner.SetAnchors({1, 1}, {1, 1});
    corner.SetAnchoredPosition({-10, -10});
    auto& filling = Child(panel.Owner());
    // The margins go left, top, right, bottom. That is why OffsetMin below is (left, bottom) =
    // (10, 40) and OffsetMax is (-right, -top) = (-30, -20).
    filling.Fill(10, 20, 30, 40);
    auto& deep = Child(filling.Owner());
    deep.Fill();
    // No frame runs after this. The top right corner moves to (300, 150), so the corner child
    // stands at (290, 140), and the filling one shrinks to 600 - 10 - 30 = 560 by 300 - 20 - 40 =
    // 240, which deep takes over.
    panel.SetSizeDelta({600, 300});
    EXPECT_EQ(corner.Owner().Position(), Vector3(290, 140));
    EXPECT_EQ(corner.AnchoredPosition(), (Vector2{-10, -10}));
    EXPECT_EQ(deep.Size(), (Vector2{560, 240}));
    EXPECT_EQ(filling.OffsetMin(), (Vector2{10, 40}));
    EXPECT_EQ(filling.OffsetMax(), (Vector2{-30, -20}));
}

TEST_F(RectTransformTest, KeepsItsPlaceOrItsValuesBelowANewParent) {
    auto& left = Child(root, {400, 200});
    auto& right = Child(root, {100, 100});
    right.SetAnchoredPosition({500, 0});
    auto& moved = Child(left.Owner());
    moved.SetAnchors({0, 0}, {0, 0});
    moved.SetAnchoredPosition({30, 30});
    const Vector3 before = moved.Owner().WorldPosition();
    moved.Owner().SetParent(&right.Owner(), true);
    EXPECT_NEAR(moved.Owner().WorldPosition().x, before.x, 1e-4);
    // The child stood at -200 + 30 = -170. The left edge of its new parent lies at 500 - 50 = 450,
    // so keeping the place in the world changes the anchored value to -620.
    EXPECT_NEAR(moved.AnchoredPosition().x, -170 - 450, 1e-2);
    moved.Owner().SetParent(&left.Owner(), false);
    EXPECT_NEAR(moved.AnchoredPosition().x, -620, 1e-2);
    // Without keeping the place the anchored -620 stays and is measured from the left edge of the
    // old parent again: -200 - 620 = -820.
    EXPECT_NEAR(moved.Owner().Position().x, -820, 1e-2);
}

TEST_F(RectTransformTest, TheScreenKeepsItsWidthInUnitsWhileFormsHaveRoom) {
    struct Case {
        int width, height;
        Vector2 units;
    };
    // The width is 1920 units as long as the height that follows from it suffices: 2340 by 1080
    // gives 1920 * 1080 / 2340 = 886.15. For 3840 by 1080 that would be only 540, so the height is
    // held at 810 and the width grows to 2880.
    for (const Case& c :
         {Case{1920, 1080, {1920, 1080}}, Case{1280, 720, {1920, 1080}}, Case{2340, 1080, {1920, 886.15f}},
          Case{1600, 1200, {1920, 1440}}, Case{3840, 1080, {2880, 810}}}) {
        Get<Screen>().SetSize(c.width, c.height);
        app.Frame();
        const auto& area = RectTransform::On(root);
        EXPECT_NEAR(area.Width(), c.units.x, 0.1f);
        EXPECT_NEAR(area.Height(), c.units.y, 0.1f);
        // Its corners are the corners of the screen.
        const Vector2 corner = Get<Ui>().ToScreen(root, area.Local().Max());
        EXPECT_NEAR(corner.x, c.width, 0.1f);
        EXPECT_NEAR(corner.y, c.height, 0.1f);
    }
}

TEST_F(RectTransformTest, RowsAndGridsPlaceTheirChildren) {
    auto& area = Child(root, {500, 100});
    auto& row = area.Owner().Add<HorizontalGroup>();
    row.padding = {10, 5, 10, 5};
    row.spacing = 20;
    auto& a = Child(area.Owner(), {100, 50});
    auto& b = Child(area.Owner(), {200, 50});
    auto& ignored = Child(area.Owner(), {30, 30});
    ignored.Owner().Add<LayoutElement>().ignored = true;
    auto& hidden = Child(area.Owner(), {30, 30});
    hidden.Owner().SetActive(false);
    ArrangeNow(area.Owner());
    // The row starts at -250 + 10 = -240, so the centre of a is at -190. After its 100 units and
    // the spacing of 20, b starts at -120 and has its centre at -20. Both hang 5 below the top
    // edge: 50 - 5 - 25 = 20. The ignored and the hidden child take no room.
    EXPECT_EQ(a.Owner().Position(), Vector3(-190, 20));
    EXPECT_EQ(b.Owner().Position(), Vector3(-20, 20));
    EXPECT_EQ(ignored.Owner().Position(), Vector3());

    // Squeezed when there is too little room, and back to their own size afterwards.
    row.controlsWidth = true;
    area.SetSizeDelta({190, 100});
    ArrangeNow(area.Owner());
    // Padding and spacing leave 190 - 20 - 20 = 150 for children that want 100 and 200, so both
    // get half of their width.
    EXPECT_NEAR(a.Width(), 50, 0.01);
    EXPECT_NEAR(b.Width(), 100, 0.01);
    row.controlsWidth = false;
    ArrangeNow(area.Owner());
    EXPECT_EQ(a.Width(), 100);

    auto& box = Child(root, {330, 10});
    box.Owner().Add<SizeFitter>().height = true;
    auto& grid = box.Owner().Add<GridGroup>();
    grid.cell = {100, 80};
    grid.spacing = {10, 5};
    std::vector<RectTransform*> cells;
    for (int i = 0; i < 4; ++i) cells.push_back(&Child(box.Owner()));
    ArrangeNow(box.Owner());
    // Three columns fit, as 3 * 100 + 2 * 10 = 320 is within 330. Four cells therefore need two
    // rows, 2 * 80 + 5 = 165 high.
    EXPECT_EQ(box.Height(), 165);
    EXPECT_EQ(cells[3]->Size(), (Vector2{100, 80}));
    // The fourth cell opens the second row: -165 + 50 = -115 across, and 82.5 - 80 - 5 - 40 =
    // -42.5 down.
    EXPECT_EQ(cells[3]->Owner().Position(), Vector3(-115, -42.5f));
    cells[0]->Owner().Destroy();
    app.Frame();
    EXPECT_EQ(box.Height(), 80);
}

TEST_F(RectTransformTest, AFrameArrangesWhatHasChanged) {
    struct Counting : VerticalGroup {
        int times = 0;
        void Arrange(int axis) override {
            // Adds nothing for axis 0 and one for axis 1, so an arrangement of both axes counts
            // once.
            times += axis;
            VerticalGroup::Arrange(axis);
        }
    };
    const auto column = [](Object& parent) -> Counting& {
        Object& object = Child(parent, {300, 300}).Owner();
        auto& group = object.Add<Counting>();
        group.controlsWidth = group.controlsHeight = group.fillsWidth = true;
        return group;
    };
    Counting &outer = column(root), &inner = column(outer.Owner()), &other = column(root);
    std::vector<Label*> labels;
    for (int i = 0; i < 3; ++i) {
        labels.push_back(&Object::Create("text", &(i < 2 ? inner : other).Owner()).Add<Label>());
        labels.back()->SetText("text");
    }
    app.Frame();
    const Ref<Object> first = &labels[0]->Owner();
    // The steps build on each other, so their order matters: the first label moves to the other
    // column before it is destroyed, and labels[0] must not be used after that. The numbers are
    // the arrangements expected of outer, inner and other in the one frame after the change. A
    // change inside inner also concerns outer, which contains it, while other stands apart.
    const struct {
        const char* what;
        std::function<void()> change;
        int outer, inner, other;
    } steps[] = {
        {"nothing", [] {}, 0, 0, 0},
        {"something without a place", [] { Object::Create("effect").Add<Canvas>(); }, 0, 0, 0},
        {"a text", [&] { labels[0]->SetText("two\nlines"); }, 1, 1, 0},
        {"the order", [&] { labels[1]->Owner().SetSiblingIndex(0); }, 1, 1, 0},
        {"one rests", [&] { labels[1]->Owner().SetActive(false); }, 1, 1, 0},
        {"another place", [&] { first->SetParent(&other.Owner()); }, 1, 1, 1},
        {"an end", [&] { first->Destroy(); }, 0, 0, 1},
        {"an own wish", [&] { labels[2]->Owner().Add<LayoutElement>().preferred.y = 99; }, 0, 0, 1},
        {"less room",
         [&] {
             outer.Area().SetSize({100, 100});
         },
         1, 1, 0},
    };
    for (const auto& step : steps) {
        outer.times = inner.times = other.times = 0;
        step.change();
        app.Frame();
        EXPECT_EQ(std::vector({outer.times, inner.times, other.times}),
                  std::vector({step.outer, step.inner, step.other}))
            << step.what;
    }
    // The wish set some steps earlier still holds, because the column controls the height of its
    // children.
    EXPECT_EQ(labels[2]->Area().Height(), 99);
}
