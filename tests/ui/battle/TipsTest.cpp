// Where tips open, and when.
#include <fmt/format.h>
#include <gmock/gmock.h>

#include "boot/forms/UIExtension.h"
#include "config/Tables.h"
#include "config/tables/CardTables.h"
#include "engine/core/Application.h"
#include "engine/draw/Screen.h"
#include "engine/text/RichText.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/Remote.h"
#include "engine/ui/Ui.h"
#include "game/Game.h"
#include "game/util/HoverTips.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "support/AppTest.h"
#include "support/LoadedGame.h"
#include "ui/toolkit/focus/HandleKey.h"
#include "ui/toolkit/tips/HoverTipViewManage.h"

using namespace engine;
using game::Util::HoverType;
using toolkit::HoverTipTrigger;

namespace {

// Each test starts from a loaded game and builds its own small form from XML, so that every size
// and position is known. Time is counted in frames, and most checks come in pairs: too early for a
// tip, then late enough.
class TipsTest : public tests::AppTest {
protected:
    TipsTest() { tests::LoadGame(); }

    static toolkit::HoverTipViewManage& tips() { return runtime::CustomGameEntry::Get<toolkit::HoverTipViewManage>(); }
    // Looks the manager up with Find and accepts a missing one as well as a missing view, so a
    // test may ask before any tip has been shown.
    static bool IsOpen() {
        const auto* known = Find<toolkit::HoverTipViewManage>();
        return known && known->HoverTipView() && known->HoverTipView()->Owner().IsActive();
    }
    Object& Make(const std::string& xml) {
        return Get<Layouts>().Read(xml, "test")->Make(&boot::UIExtension::GetInstanceRoot());
    }
};

/// A rectangle as the screen shows it, in pixels.
Rect OnScreen(const Object& element) {
    // Both corners are converted and the size is taken from the results, so it comes out in pixels
    // at whatever scale the UI is drawn.
    const Rect local = element.Get<RectTransform>()->Local();
    const Vector2 low = Get<Ui>().ToScreen(element, local.Min()), high = Get<Ui>().ToScreen(element, local.Max());
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

}  // namespace

TEST_F(TipsTest, EachStandsOnTheScreenBesideItsThing) {
    Object& thing = Make(R"(<image name="Thing" size="220,310"/>)");
    // The view is dereferenced below, so it has to be there before the first card is shown.
    app.FrameUntil([&] { return tips().HoverTipView(); }, 100);
    // Collects the main block, if it is active, and then the active ones among the further blocks.
    // What is inactive isn't on the screen and must not count as overlapping.
    const auto shown = [&] {
        std::vector<Rect> blocks;
        const auto& view = *tips().HoverTipView();
        if (view.primaryModalStyle2->IsActive()) blocks.push_back(OnScreen(*view.primaryModalStyle2));
        for (const auto& block : view.Blocks->Children()) {
            if (block->IsActive()) blocks.push_back(OnScreen(*block));
        }
        return blocks;
    };
    // The comparisons are strict, so rectangles that only touch don't meet: one that ends at x =
    // 100 and one that begins there fail 100 < 100.
    const auto meet = [](const Rect& a, const Rect& b) {
        return a.Min().x < b.Max().x && b.Min().x < a.Max().x && a.Min().y < b.Max().y && b.Min().y < a.Max().y;
    };
    // The shapes are 16:9, 20:9 and 4:3, since a tip that fits beside its thing on a wide screen
    // may have no room on a narrow one.
    for (const auto& [width, height] : {std::pair{1920, 1080}, {2400, 1080}, {1024, 768}}) {
        Get<Screen>().SetSize(width, height);
        Frames(1);
        // Half the size of the root, measured anew for each screen. A place of -1 or 1 thus puts
        // the middle of the thing on the border, where a tip has room on one side only, and 0 puts
        // it in the centre.
        const Vector2 edge = RectTransform::On(Get<Ui>().Root()).Size() / 2;
        const Rect screen{0, 0, static_cast<float>(width), static_cast<float>(height)};
        for (const auto* card : game::Tables().TbCard->DataList()) {
            for (const Vector2 at : {Vector2{-1, 1}, {-0.4f, -1}, {0, 0}, {0.1f, -0.5f}, {1, -0.8f}}) {
                thing.SetPosition({at.x * edge.x, at.y * edge.y, 0});
                tips().CreateHoverTip(game::Util::HoverEntries(card->Id, HoverType::PalmingCard), thing);
                // Measured before any frame has passed and compared with the state one frame
                // later. The layout has to be final at once, or the player would see the tip jump.
                const std::vector<Rect> blocks = shown();
                Frames(1);
                ASSERT_EQ(blocks, shown()) << "it moves once it is seen";
                // With fewer than two blocks the comparison between blocks below would check
                // nothing.
                ASSERT_GE(blocks.size(), 2u);
                for (std::size_t i = 0; i < blocks.size(); ++i) {
                    const std::string where = fmt::format("card {} at {}, {} on {}", card->Id, at.x, at.y, width);
                    EXPECT_TRUE(screen.Contains(blocks[i].Min()) && screen.Contains(blocks[i].Max())) << where;
                    EXPECT_FALSE(meet(blocks[i], OnScreen(thing))) << where;
                    // Looking only at earlier blocks compares each pair once: with three blocks
                    // these are 1-0, 2-0 and 2-1.
                    for (std::size_t other = 0; other < i; ++other) {
                        EXPECT_FALSE(meet(blocks[i], blocks[other])) << where;
                    }
                }
                // Stops at the first bad place, as one mistake in the layout would otherwise be
                // reported for card after card on each screen.
                if (HasFailure()) return;
            }
        }
    }
}

TEST_F(TipsTest, PointerFingerAndFocusOpenThem) {
    // The trigger sits on the outer box and the button inside it, so hovering or touching the
    // button has to reach the trigger of its parent.
    Object& form = Make(R"(<box>
        <box name="Draw" size="200,100" pos="-400,0" parts="HoverTipTrigger"><button name="Btn_Draw" parts="HandleKey"/></box>
        <image name="Beside" size="200,100" pos="400,0"/></box>)");
    int clicks = 0;
    Object& button = *form.Find("Draw/Btn_Draw");
    button.Get<Button>()->Clicked.Add([&] { ++clicks; });
    Remote::Hover("Btn_Draw");
    Frames(20);
    EXPECT_FALSE(IsOpen()) << "there is nothing to tell";
    // The pointer has to leave first, so that the next hover counts as a new arrival.
    Remote::Hover("Beside");

    // The title is the number of times that the entries were asked for. Reading "1" later proves
    // that neither creating the trigger nor the passing pointer asked for them.
    int asked = 0;
    HoverTipTrigger::Create(form.Find("Draw"),
                            [&] { return toolkit::HoverTipEntries(1, {.Title = std::to_string(++asked)}); });
    Remote::Hover("Btn_Draw");
    Frames(3);
    EXPECT_FALSE(IsOpen()) << "the pointer may only pass";
    // Together with the 3 frames above that makes 15, so the tip has to open somewhere between the
    // 4th and the 15th frame.
    Frames(12);
    EXPECT_TRUE(IsOpen());
    EXPECT_EQ(PlainText(tips().HoverTipView()->primaryTitleText->Text()), "1") << "it is asked when it opens";
    // This task ends within the 20 frames, but the pointer still rests on the button, and that
    // alone must keep the tip open.
    const engine::Task<> told = form.Find("Draw")->Get<HoverTipTrigger>()->Tell(200);
    Frames(20);
    EXPECT_TRUE(told.Done() && IsOpen()) << "he still reads it";
    Remote::Hover("Beside");
    Frames(2);
    EXPECT_FALSE(IsOpen());

    const Vector2 place = OnScreen(button).Centre();
    // Holds a finger on the button for so many frames and returns whether the tip was open just
    // before it was lifted. The 40 frames afterwards let a late tip or click show itself, which
    // the caller checks separately.
    const auto touch = [&](int frames) {
        Get<Input>().PressPointer(place, PointerButton::Left, 0);
        Frames(frames);
        const bool wasOpen = IsOpen();
        Get<Input>().ReleasePointer(place, PointerButton::Left, 0);
        Frames(40);
        return wasOpen;
    };
    EXPECT_FALSE(touch(10));
    EXPECT_EQ(clicks, 1) << "a touch is a click";
    EXPECT_TRUE(touch(40));
    EXPECT_EQ(clicks, 1) << "to ask is no click";
    EXPECT_TRUE(IsOpen()) << "the finger has covered it";
    // The tip is still open from the touch before. This press closes it and then counts as a plain
    // click even after 40 frames, which would otherwise have opened a tip.
    EXPECT_FALSE(touch(40)) << "any press closes it";
    EXPECT_EQ(clicks, 2) << "who has read it may press as long as he likes";
    button.Get<toolkit::HandleKey>()->IsOnlyShow = true;
    // The tip isn't open while the finger is down, but it is after the release.
    EXPECT_FALSE(touch(10));
    EXPECT_TRUE(IsOpen()) << "a tap on what can't be pressed asks for it";
    Get<Input>().Feed(InputEvent(InputEvent::Kind::FocusLost));
    Frames(2);
    EXPECT_FALSE(IsOpen());

    // Called directly, this stands for the focus that arrives by keys or pad, without any pointer.
    button.Get<toolkit::HandleKey>()->OnHoverEnter();
    Frames(15);
    EXPECT_TRUE(IsOpen());
    // No frame passes before the text is read, so an open tip has to take over new entries
    // immediately.
    HoverTipTrigger::Create(form.Find("Draw"), {{.Title = "Sold"}});
    EXPECT_EQ(PlainText(tips().HoverTipView()->primaryTitleText->Text()), "Sold")
        << "something else has taken its place";
    runtime::UIExtension::OpenTips("Your pockets are full.");
    app.FrameUntil([&] { return !IsOpen(); }, 30);
    EXPECT_FALSE(IsOpen()) << "another form has opened";
    // Leaves and enters again so that the tip opens while the message is still shown. The check
    // after the wait then proves that the closing of the message leaves it alone.
    button.Get<toolkit::HandleKey>()->OnHoverExit();
    button.Get<toolkit::HandleKey>()->OnHoverEnter();
    const auto hasMessage = [] { return runtime::UIExtension::HasUIForm(runtime::EUIFormId::UITipsForm); };
    EXPECT_TRUE(hasMessage());
    app.FrameUntil([&] { return !hasMessage(); }, 300);
    Frames(5);
    EXPECT_TRUE(IsOpen()) << "a message that floats away takes no tip along";
}

TEST_F(TipsTest, AnyPressClosesThemUntilTheMouseComesBack) {
    Object& form = Make(R"(<box><image name="Thing" size="200,100" pos="-400,0" parts="HoverTipTrigger"/>
        <image name="Beside" size="200,100" pos="400,0"/></box>)");
    HoverTipTrigger::Create(form.Find("Thing"), {{.Title = "A thing"}});
    const Vector2 place = OnScreen(*form.Find("Thing")).Centre();
    // Waiting for the view here keeps its loading out of the frame counts below.
    app.FrameUntil([&] { return tips().HoverTipView(); }, 100);
    for (const int pointer : {-1, 0}) {  // the mouse that rests there, or a finger
        // After 5 frames the tip is still pending, after 30 it is open. The press has to cancel
        // the one and close the other.
        for (const int frames : {5, 30}) {
            SCOPED_TRACE(testing::Message() << pointer << " after " << frames);
            Remote::Hover("Beside");
            Frames(5);
            Remote::Hover("Thing");
            Frames(frames);
            EXPECT_EQ(IsOpen(), frames > 20);
            Get<Input>().PressPointer(place, PointerButton::Left, pointer);
            Frames(3);
            Get<Input>().ReleasePointer(place, PointerButton::Left, pointer);
            // The mouse still rests on the thing, long enough for a tip to open again if the press
            // hadn't ruled that out.
            Frames(30);
            EXPECT_FALSE(IsOpen());
            Remote::Hover("Beside");
            Frames(30);
            EXPECT_FALSE(IsOpen()) << "nobody is there any more";
        }
    }
}

TEST_F(TipsTest, AFingerThatScrollsTakesThemAway) {
    // The image is 900 high in a list of 300, so there is something to scroll.
    Object& list = Make(R"(<scroll pos="0,0" size="400,300" layout="column">
        <image name="Thing" size="400,900" parts="HoverTipTrigger"/></scroll>)");
    HoverTipTrigger::Create(&list, {{.Title = "A thing"}});
    app.FrameUntil([&] { return tips().HoverTipView(); }, 100);
    const Vector2 place = OnScreen(list).Centre();
    Get<Input>().PressPointer(place, PointerButton::Left, 0);
    Frames(40);
    EXPECT_TRUE(IsOpen());
    // The finger stays down while it moves, so it is the scrolling and not the release that has to
    // close the tip.
    Get<Input>().MovePointer(place + Vector2{0, 60}, 0);
    Frames(3);
    EXPECT_FALSE(IsOpen());
}
