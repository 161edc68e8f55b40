#include <benchmark/benchmark.h>

#include "boot/events/MessengerComponent.h"
#include "boot/events/MessengerInfo.h"
#include "engine/core/Application.h"
#include "runtime/time/TimerComponent.h"

using namespace engine;

/// One event with a pooled payload to five handlers.
static void BusSend(benchmark::State& state) {
    const Application application({});
    auto& bus = Get<boot::MessengerComponent>();
    constexpr boot::EventId moved{0x50001};
    int heard = 0;
    for (int i = 0; i < 5; ++i) bus.RegisterEvent(moved, On([&heard](const Value&) { return Value(++heard); }));
    for (auto _ : state) {
        auto info = ReferencePool::Acquire<boot::MessengerInfo>();
        info->intParam1 = 1;
        bus.SendEvent(moved, info);
    }
}
BENCHMARK(BusSend);

/// A timer from its making to its call, a thousand due in one frame.
static void Timer(benchmark::State& state) {
    Application application({});
    auto& timers = Get<runtime::TimerComponent>();
    int called = 0;
    while (state.KeepRunningBatch(1'000)) {
        for (int i = 0; i < 1'000; ++i) timers.AddOnceTimer(0, On([&called] { ++called; }));
        application.Frame();
    }
}
BENCHMARK(Timer);
