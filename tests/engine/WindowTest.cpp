/*
 * Tests how the window and the screen agree on a size, with SDL's offscreen driver in place of a
 * real display. The fixture opens a window of 640 by 360, runs one frame and asks SDL for the size
 * of the desktop. One test then asks for full-screen pictures of odd heights; the other pushes Alt
 * and Enter into SDL's queue and looks at what the window, the screen and the callback report a
 * frame later.
 */
#include "engine/window/Window.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include "engine/core/Application.h"
#include "engine/draw/Screen.h"
#include "engine/window/Input.h"

using namespace engine;

namespace {

/// A real window on a display that nobody sees.
class WindowTest : public testing::Test {
protected:
    WindowTest() {
        // SDL reads the variable when its video part starts, so it is set ahead of Open().
        SDL_setenv("SDL_VIDEODRIVER", "offscreen", 1);
        window.Open({.width = 640, .height = 360});
        app.Frame();
        SDL_DisplayMode mode;
        EXPECT_EQ(SDL_GetDesktopDisplayMode(0, &mode), 0);
        display = {mode.w, mode.h};
    }
    ~WindowTest() override { unsetenv("SDL_VIDEODRIVER"); }

    Application app{{}};
    Window& window = Get<Window>();
    Screen& screen = Get<Screen>();
    Window::Resolution display{};
};

}  // namespace

TEST_F(WindowTest, APictureInFullScreenFitsTheDisplay) {
    // The height asked for is kept between 270 and the display's: 1 becomes 270, 400 stays.
    for (const auto& [asked, drawn] : {std::pair{1, 270}, std::pair{400, 400}, std::pair{50'000, display.height},
                                       std::pair{2'000'000'000, display.height}}) {
        window.SetResolution(1920, asked, true);
        EXPECT_EQ(screen.Height(), drawn) << asked;
        EXPECT_EQ(screen.Width(), display.width * drawn / display.height) << asked;
        app.Frame();
    }
}

TEST_F(WindowTest, AltAndEnterSwitchToFullScreenAndBack) {
    Window::Resolution chosen{};
    window.Switched = [&](Window::Resolution size, bool) { chosen = size; };
    SDL_Event press{};
    press.type = SDL_KEYDOWN;
    press.key.keysym.scancode = SDL_SCANCODE_RETURN;
    press.key.keysym.mod = KMOD_LALT;
    for (const bool fullScreen : {true, false, true}) {
        SDL_PushEvent(&press);
        app.Frame();
        EXPECT_FALSE(Get<Input>().WentDown(Key::Enter)) << "it would press what is selected";
        EXPECT_EQ(window.IsFullScreen(), fullScreen);
        const Window::Resolution expected = fullScreen ? display : Window::Resolution{640, 360};
        EXPECT_EQ(chosen, expected);
        EXPECT_EQ((Window::Resolution{screen.Width(), screen.Height()}), expected);
    }
}
