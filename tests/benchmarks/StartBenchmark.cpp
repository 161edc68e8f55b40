#include <benchmark/benchmark.h>

#include <cstdlib>
#include <filesystem>

#include "boot/Launch.h"
#include "engine/core/Application.h"
#include "engine/core/Log.h"
#include "engine/files/Program.h"
#include "engine/ui/Remote.h"
#include "engine/window/Window.h"

using namespace engine;

namespace {

constexpr const char* LoginButton = "UILoginForm/Btn_Login";

double Milliseconds(const std::function<bool()>& condition) {
    const auto begin = std::chrono::steady_clock::now();
    if (!Application::The().FrameUntil(condition, 3600)) throw Error("The game came to a halt");
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - begin).count();
}

}  // namespace

/// From the program's start to the login, and from its button to the menu with its curtain up. Cold is the first start
/// of its kind in this process, warm the second.
static void StartToMenu(benchmark::State& state, bool hasWindow) {
    // Never in the player's own saves, and on no display
    const std::string folder = std::filesystem::temp_directory_path() / "brimtal-benchmark";
    std::filesystem::remove_all(folder);
    Program::SetPersistentFolder(folder);
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    Log::SetTerminal(false);
    for (auto _ : state) {
        const auto begin = std::chrono::steady_clock::now();
        Application application({.headless = !hasWindow});
        if (hasWindow) Get<Window>().Open({.width = 1920, .height = 1080});
        boot::Launch::Begin();
        const std::chrono::duration<double, std::milli> opening = std::chrono::steady_clock::now() - begin;
        const auto canPress = [] { return Remote::Find(LoginButton) && Remote::CanPress(LoginButton); };
        const double login = opening.count() + Milliseconds(canPress);
        const double menu = Milliseconds([&canPress] {
            if (canPress()) Remote::Press(LoginButton);  // it may still be on its way
            return Remote::Find("UIDomainForm") && !Remote::Find("UIInitRootForm/FadeForm");
        });
        state.counters["start to login, ms"] = login;
        state.counters["button to menu, ms"] = menu;
    }
    Log::SetTerminal(true);
    std::filesystem::remove_all(folder);
}
#define START(Name, hasWindow) \
    BENCHMARK_CAPTURE(StartToMenu, Name, hasWindow)->Iterations(1)->Unit(benchmark::kMillisecond)->UseRealTime()
START(Headless / Cold, false);
START(Headless / Warm, false);
START(Window / Cold, true);
START(Window / Warm, true);
