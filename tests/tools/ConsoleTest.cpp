/*
 * Tests the console that lies over the game, by pressing keys, moving the pointer and running
 * frames of an Application. Pages are functions registered by name, and a few frames pass after
 * each input before the outcome is checked. The other tests let a page throw while it is drawn,
 * and clear the stored login.
 */
#include <gmock/gmock.h>
#include <imgui.h>

#include "engine/core/Application.h"
#include "engine/debug/DebuggerComponent.h"
#include "engine/files/SettingComponent.h"
#include "engine/ui/Pointers.h"
#include "engine/window/Input.h"
#include "runtime/entry/GameEntry.h"
#include "support/LoadedGame.h"
#include "tools/console/CustomSettingsWindow.h"

using namespace engine;
using runtime::GameEntry;

TEST(ConsoleTest, OpensOverTheGameAndShowsItsPages) {
    Application app{{}};
    auto& console = GameEntry::Debugger();
    int drawn = 0;
    // Registering a name again replaces the page, so this first function must not run.
    console.SetPage("One", [] { FAIL() << "another one has taken its place"; });
    console.SetPage("One", [&] { ++drawn; });
    console.SetPage("Two", [] {});
    const auto frames = [&](int count) {
        while (count-- > 0) app.Frame();
    };
    frames(3);
    EXPECT_EQ(drawn, 0);
    Get<Input>().PressKey(Key::F12);
    frames(3);
    EXPECT_TRUE(console.IsOpen());
    EXPECT_EQ(console.ShownPage(), "One");
    EXPECT_GT(drawn, 0);

    Get<Input>().MovePointer({600, 400});
    // The pointer now rests on the console, which has to catch it before the game's own elements
    // do.
    frames(2);
    ASSERT_TRUE(Get<Pointers>().Hovered());
    EXPECT_EQ(Get<Pointers>().Hovered()->Name(), "Console") << "what lies behind stays untouched";
    console.ShowPage("Two");
    frames(3);
    EXPECT_EQ(console.ShownPage(), "Two");
    Get<Input>().PressKey(Key::F12);
    frames(3);
    EXPECT_FALSE(console.IsOpen());
    EXPECT_FALSE(Get<Pointers>().Hovered());
}

TEST(ConsoleTest, APageThatFailsEndsNothingElse) {
    Application app{{}};
    int failures = 0;
    const auto listening = Log::Listen([&](LogChannel, const std::string& text) {
        failures += text.find("The page 'Broken' of the console failed: too early") != text.npos;
    });
    auto& console = GameEntry::Debugger();
    // The page throws with a tab bar, a child window and an ID still open. The console has to
    // close them itself, or ImGui's stacks would be unbalanced in the frames that follow.
    console.SetPage("Broken", [] {
        ImGui::BeginTabBar("Own");
        ImGui::BeginChild("Inner");
        ImGui::PushID("Deeper");
        throw Error("too early");
    });
    console.SetPage("Whole", [] {});
    console.SetOpen(true);
    for (int i = 0; i < 5; ++i) app.Frame();
    EXPECT_EQ(console.ShownPage(), "Broken");
    EXPECT_GT(failures, 0);
    // After five frames with the failing page, another one can still be chosen and shown.
    console.ShowPage("Whole");
    for (int i = 0; i < 3; ++i) app.Frame();
    EXPECT_EQ(console.ShownPage(), "Whole");
}

TEST(ConsoleTest, TheNextStartLogsInAnew) {
    Application app{{}};
    GameEntry::Setting().SetText("Pref_Login_Token", "secret");
    tools::CustomSettingsWindow::ClearTokenAndQuit();
    EXPECT_FALSE(GameEntry::Setting().Has("Pref_Login_Token"));
    EXPECT_TRUE(app.HasQuit());
}
