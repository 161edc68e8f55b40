#include "engine/core/Flow.h"

#include <benchmark/benchmark.h>

#include "engine/core/Application.h"

using namespace engine;

namespace {

Task<> WaitForever() {
    while (true) co_await NextFrame();
}

Task<> AwaitEach(const std::vector<Source<>>& sources) {
    for (const Source<>& source : sources) co_await source.Wait();
}

}  // namespace

/// From the completion of what a flow waits for to its next wait.
static void ResumeOfFlow(benchmark::State& state) {
    const Application application({});
    while (state.KeepRunningBatch(1'000)) {
        state.PauseTiming();
        std::vector<Source<>> sources(1'000);
        Detach(AwaitEach(sources));
        state.ResumeTiming();
        for (Source<>& source : sources) source.Complete();
    }
}
BENCHMARK(ResumeOfFlow);

static void EmptyFrame(benchmark::State& state) {
    Application application({});
    for (auto _ : state) application.Frame();
}
BENCHMARK(EmptyFrame);

/// A frame in which each of them goes on and waits again, or in which none is due.
static void FrameWithHundredFlows(benchmark::State& state) {
    const bool due = state.range(0);
    Application application({});
    for (int i = 0; i < 100; ++i) Detach(due ? WaitForever() : Task<>());
    std::vector<Task<>> waiting;
    for (int i = 0; i < 100 && !due; ++i) {
        waiting.push_back([]() -> Task<> { co_await Until([] { return false; }); }());
    }
    for (auto _ : state) application.Frame();
}
BENCHMARK(FrameWithHundredFlows)->ArgName("due")->Arg(0)->Arg(1);
