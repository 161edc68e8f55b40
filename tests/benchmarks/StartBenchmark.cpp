// How long a player waits for the screens at the program's start, and which frame holds him up longest.
#include <benchmark/benchmark.h>

#include <chrono>

#include "boot/Launch.h"
#include "engine/core/Application.h"
#include "engine/core/Log.h"
#include "engine/draw/Screen.h"
#include "engine/files/Program.h"
#include "engine/ui/Remote.h"
#include "engine/window/Window.h"

using namespace engine;

namespace {

/// Draws each frame until an element can be pressed and no curtain fades any more. Game time is virtual: what counts is
/// the work, not the fades.
void DrawUntil(benchmark::State& state, const std::string& button) {
    using Clock = std::chrono::steady_clock;
    double longest = 0;
    int frames = 0;
    const bool arrived = Application::The().FrameUntil(
        [&, before = Clock::now()]() mutable {
            const auto now = Clock::now();
            longest = std::max(longest, std::chrono::duration<double, std::milli>(now - before).count());
            before = now;
            ++frames;
            Get<Screen>().Capture([](const Image&) {});
            return Remote::Find(button) && Remote::CanPress(button);
        },
        2000);
    if (!arrived) state.SkipWithError("the screen never came");
    state.counters["frames"] = frames;
    state.counters["longest ms"] = longest;
}

void Start(benchmark::State& state, const std::string& press, const std::string& button) {
    Log::SetTerminal(false);
    Program::SetPersistentFolder("benchmark-saves");
    for (auto _ : state) {
        if (!press.empty()) state.PauseTiming();
        Application application({});
        Get<Window>().Open({.picturesOnly = true});
        boot::Launch::Begin();
        if (!press.empty()) {
            DrawUntil(state, press);
            Remote::Press(press);
            state.ResumeTiming();
        }
        DrawUntil(state, button);
    }
    Log::SetTerminal(true);
}

}  // namespace

// The first start of this process is a cold one.
BENCHMARK_CAPTURE(Start, Login, "", "UILoginForm/Btn_Login")->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Start, LoginToMenu, "UILoginForm/Btn_Login", "UIDomainForm/Btn_Setting")
    ->Iterations(1)
    ->Unit(benchmark::kMillisecond);
