#include <benchmark/benchmark.h>

#include "boot/Launch.h"
#include "config/ConfigComponent.h"
#include "engine/core/Application.h"
#include "engine/core/Log.h"
#include "engine/draw/Screen.h"
#include "engine/window/Window.h"
#include "runtime/GameEntry.h"

using namespace engine;

/// From the program's start to the end of its launch, when the game has its tables; every frame is drawn. Cold is the
/// first start of this process, warm the second.
static void StartToGame(benchmark::State& state) {
    Log::SetTerminal(false);
    for (auto _ : state) {
        Application application({});
        Get<Window>().Open({.picturesOnly = true});
        boot::Launch::Begin();
        const bool started = application.FrameUntil([] {
            Get<Screen>().Capture([](const Image&) {});
            const auto* config = Find<config::ConfigComponent>();
            return config && config->Tables;
        });
        if (!started) state.SkipWithError("the game did not start");
    }
    Log::SetTerminal(true);
}
BENCHMARK(StartToGame)->Name("StartToGame/cold")->Iterations(1)->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK(StartToGame)->Name("StartToGame/warm")->Iterations(1)->Unit(benchmark::kMillisecond)->UseRealTime();
