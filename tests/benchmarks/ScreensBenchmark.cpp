// What a frame of the game's own screens costs, from the start on: the time, and what it asks of the graphics card.
#include <benchmark/benchmark.h>

#include <filesystem>

#include "boot/launch/Launch.h"
#include "engine/core/Application.h"
#include "engine/core/Log.h"
#include "engine/draw/Screen.h"
#include "engine/files/Files.h"
#include "engine/files/Program.h"
#include "engine/ui/Remote.h"
#include "engine/window/Window.h"
#include "game/Game.h"
#include "support/DrawingCounts.h"
#include "support/DuelOnScreen.h"
#include "support/FightScene.h"
#include "support/SampleForm.h"

using namespace engine;

namespace {

/// Never the player's.
struct SaveFolder {
    static constexpr const char* Path = "benchmark-saves";

    SaveFolder() { Program::SetPersistentFolder(Path); }
    ~SaveFolder() {
        // The folder is deleted with all that was saved in it, and then the setting is put back to
        // an empty path.
        std::filesystem::remove_all(Path);
        Program::SetPersistentFolder("");
    }
};

// The order of the members matters: the save folder is set before the application starts, and it
// is removed only after the application has ended, since members are destroyed in reverse.
struct Game {
    SaveFolder saves;
    Application application{{}};
    tests::CountingRenderer* renderer = nullptr;

    Game() {
        Log::SetTerminal(false);
        Get<Window>().Open({.picturesOnly = true});
        auto counting = std::make_unique<tests::CountingRenderer>(Window::Options().samples);
        // The screen takes ownership in the next step, so the plain pointer for reading the counts
        // has to be taken before the move.
        renderer = counting.get();
        Get<Screen>().SetRenderer(std::move(counting));
    }
    ~Game() { Log::SetTerminal(true); }

    /// Presses one thing after the other, as soon as it can be pressed; then waits until all has come to rest.
    void Press(const std::vector<std::string>& buttons) {
        boot::Launch::Begin();
        for (const std::string& button : buttons) {
            application.FrameUntil([&] { return Remote::CanPress(button); }, 600);
            // Once a button can be pressed, 60 more frames pass before the press.
            for (int i = 0; i < 60; ++i) application.Frame();
            Remote::Press(button);
        }
        for (int i = 0; i < 90; ++i) application.Frame();
    }

    void Frame() {
        Get<Screen>().Capture([](const Image&) {});
        application.Frame();
    }

    void Measure(benchmark::State& state) {
        Frame();  // makes the pictures
        for (auto _ : state) Frame();
        // The counts are read once after the loop and reported as they stand, not divided by the
        // number of frames.
        state.counters["draws"] = renderer->counts.draws;
        state.counters["batches"] = renderer->counts.batches;
        state.counters["triangles"] = renderer->counts.triangles;
        state.counters["fill"] = renderer->counts.fill;
        state.counters["mixed"] = renderer->counts.mixed;
        state.counters["fine"] = renderer->counts.isFine;
    }
};

void Screens(benchmark::State& state, const std::vector<std::string>& buttons) {
    Game game;
    game.Press(buttons);
    game.Measure(state);
}
// With no buttons to press, the start is only left to come to rest and the first screen is
// measured.
BENCHMARK_CAPTURE(Screens, Login, {})->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Screens, Menu, {"UILoginForm/Btn_Login"})->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Screens, Settings, {"UILoginForm/Btn_Login", "UIDomainForm/Btn_Setting"})
    ->Unit(benchmark::kMillisecond);

// Opens the form directly and never goes through Press, so the game's launch isn't begun here.
void SampleFormShown(benchmark::State& state) {
    Game game;
    tests::SampleForm::Speak(Language::English);
    tests::SampleForm::Open();
    for (int i = 0; i < 90; ++i) game.application.Frame();
    game.Measure(state);
}
BENCHMARK(SampleFormShown)->Name("Screens/SampleForm")->Unit(benchmark::kMillisecond);

void Fight(benchmark::State& state) {
    Game game;
    tests::FightScene scene(7);
    // Lets the scene be drawn once before the strike begins, so that the first frame's extra work
    // doesn't fall into it.
    game.Frame();
    scene.Strike();
    game.Measure(state);
}
BENCHMARK(Fight)->Name("Screens/Fight")->Unit(benchmark::kMillisecond);

/// The player's turn, or the soldiers that his cards have become: his first cycle against a boss.
void Duel(benchmark::State& state, bool isFight) {
    constexpr int Marlow = 1, LadyLampwick = 51;
    Game game;
    tests::DuelOnScreen duel(Marlow, LadyLampwick);
    auto& chooser = duel.Table().Chooser;
    // Answers the questions of the duel in the player's place: if the choice isn't complete yet,
    // it presses the first card offered, then confirms. Without it, a question would stay open and
    // the waits below could go on in vain.
    const auto confirm = [&chooser](const game::CardChoice& question) {
        if (!question.IsComplete()) chooser.Press(*question.Cards.front());
        chooser.Confirm();
    };
    // Added before the duel opens, so that questions asked during the opening are answered too.
    chooser.Asked.Add(On(confirm));
    duel.Enrich();
    duel.Open();
    auto& rules = game::Duel();
    const auto isMine = [&] { return rules.Controls.IsInteractive(); };
    game.application.FrameUntil(isMine, 3600);
    // Draws until the player has 15 points or more, or can't draw any further. At 14 he draws once
    // more, so the total may end above 15.
    while (rules.Controls.CanDraw() && game::Cards().GetCurrentCardPointByCamp(game::CampType::Player) < 15) {
        rules.OnClickDrawCard();
        // Gives the click a few frames to take effect; asked at once, the controls might still
        // count as interactive and the wait would end too early.
        for (int i = 0; i < 5; ++i) game.application.Frame();
        game.application.FrameUntil(isMine, 3600);
    }
    // For the fight, the turn is ended and the frames run until the battle has begun; otherwise
    // the player's turn itself is measured.
    if (isFight) {
        rules.OnClickEndTurn();
        game.application.FrameUntil([&] { return rules.GameInBattle(); }, 3600);
    }
    for (int i = 0; i < 90; ++i) game.application.Frame();
    game.Measure(state);
}
BENCHMARK_CAPTURE(Duel, Turn, false)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Duel, Fight, true)->Unit(benchmark::kMillisecond);

}  // namespace
