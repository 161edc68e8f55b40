// What duels cost that nobody sees: a whole one, played by the bot, and a frame in which the player thinks.
#include <cstdio>
#include <string>

#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include "bots/Bot.h"
#include "bots/Duels.h"
#include "engine/core/Log.h"
#include "game/Game.h"

/// Valgrind counts them in some of the duels: unlike times, they are the same whatever else the machine does. None
/// where it isn't installed.
static double InstructionsAFrame() {
    constexpr int duels = 72;
    const std::string command = fmt::format(
        "valgrind --tool=callgrind --callgrind-out-file=/dev/null --toggle-collect='tests::Duels::Play(int, bool)' "
        "'{}' --duels {} --seed 7 2>&1",
        BRIMTAL_BOT, duels);
    FILE* told = popen(command.c_str(), "r");
    double instructions = 0, frames = 0;
    for (char line[1000]; told && std::fgets(line, sizeof line, told);) {
        std::sscanf(line, "==%*d== Collected : %lf", &instructions);
        std::sscanf(line, "%*d duels a second, %lf frames each", &frames);
    }
    if (told) pclose(told);
    return frames > 0 ? instructions / duels / frames : 0;
}

static void WholeDuel(benchmark::State& state) {
    engine::Application app({.headless = true});
    engine::Log::SetLevel(engine::LogLevel::Error);
    tests::Duels duels(7);
    double frames = 0;
    for (int number = 0; auto _ : state) frames += duels.Play(number++).frames;
    state.counters["frames"] = benchmark::Counter(frames, benchmark::Counter::kAvgIterations);
    static const double instructions = InstructionsAFrame();
    if (instructions > 0) state.counters["instructions/frame"] = instructions;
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
