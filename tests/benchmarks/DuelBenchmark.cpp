// What duels cost that nobody sees: a whole one, played by the bot, and a frame in which the player thinks.
#include <benchmark/benchmark.h>

#include "bots/Bot.h"
#include "bots/Duels.h"
#include "engine/core/Log.h"
#include "game/Game.h"

static void WholeDuel(benchmark::State& state) {
    engine::Application app({.headless = true});
    engine::Log::SetLevel(engine::LogLevel::Error);
    tests::Duels duels(7);
    double frames = 0;
    for (int number = 0; auto _ : state) frames += duels.Play(number++).frames;
    state.counters["frames"] = benchmark::Counter(frames, benchmark::Counter::kAvgIterations);
}
BENCHMARK(WholeDuel)->Unit(benchmark::kMillisecond);

static void FrameInWhichThePlayerThinks(benchmark::State& state) {
    engine::Application app({.headless = true});
    engine::Log::SetLevel(engine::LogLevel::Error);
    tests::Duels duels(7);
    duels.SetUp(0);
    {
        const tests::Bot bot;
        const engine::Task<bool> opening = duels.Scene().Phases().OpeningPhase();
        app.FrameUntil([&] { return opening.Done(); });
    }
    game::GameLogic& duel = game::Duel();
    duel.StartFsm();
    app.FrameUntil([&] { return duel.Controls.IsInteractive(); });
    for (auto _ : state) app.Frame();
}
BENCHMARK(FrameInWhichThePlayerThinks);
