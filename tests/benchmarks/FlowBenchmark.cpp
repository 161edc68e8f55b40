/*
 * Measures what flows cost: starting one that ends at once, resuming one through a completed
 * source, and frames with a hundred of them. The small coroutines are the loads, which the
 * benchmarks detach after making an application. EmptyFrame is the baseline to subtract from the
 * frames with flows.
 */
#include "engine/core/Flow.h"

#include <benchmark/benchmark.h>

#include "engine/core/Application.h"

using namespace engine;

namespace {

Task<> GoOnEachFrame() {
    while (true) co_await NextFrame();
}

Task<> WaitForever() {
    co_await Until([] { return false; });
}

Task<> EndAtOnce() {
    co_return;
}

// Holds only a reference, so the vector has to live until the flow has passed its last source.
Task<> AwaitEach(const std::vector<Source<>>& sources) {
    for (const Source<>& source : sources) co_await source.Wait();
}

}  // namespace

/// What a flow costs that does nothing.
static void FlowThatEndsAtOnce(benchmark::State& state) {
    const Application application({});
    for (auto _ : state) Detach(EndAtOnce());
}
BENCHMARK(FlowThatEndsAtOnce);

/// From the completion of what a flow waits for to its next wait.
static void ResumeOfFlow(benchmark::State& state) {
    const Application application({});
    while (state.KeepRunningBatch(1'000)) {
        state.PauseTiming();
        std::vector<Source<>> sources(1'000);
        Detach(AwaitEach(sources));
        state.ResumeTiming();
        // Completed in the order the flow awaits them, so each call meets a flow waiting for just
        // this source.
        for (Source<>& source : sources) source.Complete();
    }
}
BENCHMARK(ResumeOfFlow);

static void EmptyFrame(benchmark::State& state) {
    Application application({});
    for (auto _ : state) application.Frame();
}
BENCHMARK(EmptyFrame);

static void FrameWithHundredFlows(benchmark::State& state) {
    Application application({});
    for (int i = 0; i < 100; ++i) Detach(state.range(0) ? GoOnEachFrame() : WaitForever());
    for (auto _ : state) application.Frame();
}
BENCHMARK(FrameWithHundredFlows)->ArgName("resumed")->Arg(0)->Arg(1);
