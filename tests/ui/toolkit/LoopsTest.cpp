// What layouts show later, and what they keep moving.
#include <gmock/gmock.h>

#include "engine/core/Application.h"
#include "engine/core/Log.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/Picture.h"
#include "ui/toolkit/looks/Delays.h"
#include "ui/toolkit/looks/Loops.h"

using engine::Object;
using engine::Picture;

namespace {

class LoopsTest : public testing::Test {
protected:
    Object& Make(const std::string& xml) { return engine::Get<engine::Layouts>().Read(xml, "test")->Make(nullptr); }
    // Sixty frames make a second. The product is cut to whole frames, so 0.25 gives 15.
    void Seconds(double count) {
        for (int i = 0; i < static_cast<int>(count * 60); ++i) app.Frame();
    }

    engine::Application app{{}};
};

}  // namespace

TEST_F(LoopsTest, WhatComesLaterComesAgainLaterWhenItIsSwitchedOnAnew) {
    Object& sparks = Make(R"(<box><part type="Delay" timeSpeed="2"/><image name="Star"/></box>)");
    const auto isSeen = [&] { return sparks.Find("Star")->Get<Picture>()->IsEnabled(); };
    // At double speed the one second passes in half a second: hidden after 0.4, seen after 0.6.
    // The second round proves that switching off and on starts the wait anew instead of leaving
    // the star visible.
    for (int time = 0; time < 2; ++time) {
        Seconds(0.4);
        EXPECT_FALSE(isSeen());
        Seconds(0.2);
        EXPECT_TRUE(isSeen()) << "twice as fast as its second";
        sparks.SetActive(false);
        sparks.SetActive(true);
    }
}

TEST_F(LoopsTest, EachDelayHasItsOwnClock) {
    Object& all = Make(R"(<box>
        <box name="Comes"><part type="DelayActive"/></box>
        <box name="Goes"><part type="DelayDeactiveSelf" delayTime="1"/></box>
        <box name="Stays"><part type="DelayDeactiveSelf" delayTime="1"/></box>
        <box name="Children"><part type="DelayDeactiveChild" delayTime="1"/><box name="Child" active="false"/></box>
        <box name="Shows"><part type="DelayShowChildActive" CacheObj="Shown"/><box name="Shown"/></box>
        <box name="Dies"><part type="DelayDestroy" delayTime="1"/></box>
      </box>)");
    // Find() gives null for a box that has been destroyed, so a missing box counts as not shown.
    const auto isShown = [&](const char* path) { return all.Find(path) && all.Find(path)->IsActive(); };
    Seconds(0.1);
    EXPECT_FALSE(isShown("Comes") || isShown("Shows/Shown"));
    // The child is inactive in the layout yet shown here: its delay first switches it on and takes
    // it away later.
    EXPECT_TRUE(isShown("Goes") && isShown("Children/Child") && isShown("Dies"));
    // At speed 0 the frames still run but game time stands still. DelayActive waits through this
    // second, while DelayDestroy counts on and removes its box.
    app.Clock().SetSpeed(0);
    Seconds(1);
    EXPECT_FALSE(isShown("Comes")) << "the game is paused";
    EXPECT_FALSE(all.Find("Dies")) << "which doesn't count here";
    app.Clock().SetSpeed(1);
    // Off for 1.1 seconds and back for 0.5, the box is still there, because its delay of one
    // second starts again when it is switched on.
    all.Find("Stays")->SetActive(false);
    Seconds(1.1);
    all.Find("Stays")->SetActive(true);
    Seconds(0.5);
    EXPECT_TRUE(isShown("Comes") && isShown("Shows/Shown") && isShown("Stays"));
    EXPECT_FALSE(isShown("Goes") || isShown("Children/Child"));
}

TEST_F(LoopsTest, AFlipBookStopsAtItsEndOrBeginsAnew) {
    Object& book = Make(R"(<image frames="glass.0 glass.1 glass.2" parts="ImageFrameAnimation"/>)");
    auto& pages = *book.Get<toolkit::ImageFrameAnimation>();
    const auto shown = [&] { return book.Get<Picture>()->Key(); };
    pages.SetFrameInterval(0);
    // An interval of zero is raised to 0.01, so that a page keeps some duration.
    EXPECT_FLOAT_EQ(pages.frameInterval, 0.01f);
    pages.frameInterval = 0.1f;
    app.Frame();
    EXPECT_EQ(shown(), "glass.0");
    // At 0.1 seconds a page, the third page is up after 0.25 seconds, and 0.1 later the book has
    // wrapped round to the first.
    Seconds(0.25);
    EXPECT_EQ(shown(), "glass.2");
    Seconds(0.1);
    EXPECT_EQ(shown(), "glass.0");
    pages.loop = false;
    // Page 99 is far past the three there are. Without the loop the book must rest on its last
    // page, even after a second that would be enough for ten more.
    pages.GotoFrame(99);
    Seconds(1);
    EXPECT_EQ(shown(), "glass.2");
}

TEST_F(LoopsTest, GlowRunsOnWhileTheGameIsPaused) {
    Object& lamp = Make(R"(<image><part type="ShaderShining" IsAutoShining="true" Intensity="0.5"/></image>)");
    Object& arrow = Make(R"(<image><part type="UpDownMove"/></image>)");
    Object& hint = Make(R"(<image><part type="FlashComponent"/></image>)");
    const auto glow = [&] { return lamp.Get<Picture>()->material->Float("_GlowGlobal"); };
    Seconds(1.5);
    EXPECT_GT(arrow.Position().y, 1);
    EXPECT_LT(hint.Get<Picture>()->color.a, 0.9f);
    app.Clock().SetSpeed(0);
    // Both values are taken after the clock has stopped, so a difference in the glow can't come
    // from game time. The arrow follows game time and must keep exactly the same height.
    const float before = glow(), height = arrow.Position().y;
    Seconds(0.3);
    EXPECT_NE(glow(), before);
    EXPECT_EQ(arrow.Position().y, height);
    lamp.Get<toolkit::ShaderShining>()->StopShining();
    EXPECT_EQ(glow(), 0);
    // Switching the arrow off returns it to its starting height, so no offset is left behind from
    // the middle of a move.
    arrow.SetActive(false);
    EXPECT_EQ(arrow.Position().y, 0);
}
