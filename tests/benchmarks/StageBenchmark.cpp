// What a fight on the game's own stage costs that nobody watches: bots and tests play them by the thousand.
// Its instructions say more than its time:
//   valgrind --tool=callgrind --toggle-collect='*PlayToItsEnd*' build/release/benchmarks --benchmark_filter=UnseenFight
#include <benchmark/benchmark.h>

#include "engine/core/Application.h"
#include "engine/core/Log.h"
#include "support/StageShow.h"

namespace {

using namespace engine;

/// A function of its own: what is counted begins when the stage stands and the tables are read.
[[gnu::noinline]] void PlayToItsEnd(Application& application, tests::StageShow& show) {
    show.Play();
    while (!show.IsOver()) application.Frame();
}

void UnseenFight(benchmark::State& state) {
    Log::SetLevel(LogLevel::Warning);
    std::int64_t frames = 0;
    for (auto _ : state) {
        state.PauseTiming();
        {
            Application application({});
            tests::StageShow show;
            frames -= application.Clock().Frame();
            state.ResumeTiming();
            PlayToItsEnd(application, show);
            state.PauseTiming();
            frames += application.Clock().Frame();
        }
        state.ResumeTiming();
    }
    state.counters["frames"] = benchmark::Counter(static_cast<double>(frames), benchmark::Counter::kAvgIterations);
}
BENCHMARK(UnseenFight)->Unit(benchmark::kMillisecond)->Iterations(1);

}  // namespace
