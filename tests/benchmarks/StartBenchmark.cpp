// How long a player waits: from the start to the login, and from its button to the menu. Drawn runs take real time and
// draw every frame; without a window it is the time that a test waits. Cold is the first time in this process, warm the
// second.
#include <benchmark/benchmark.h>

#include <cstdlib>
#include <filesystem>
#include <memory>
#include <optional>

#include "boot/launch/Launch.h"
#include "engine/core/Application.h"
#include "engine/core/Log.h"
#include "engine/draw/Screen.h"
#include "engine/files/Program.h"
#include "engine/ui/Remote.h"
#include "engine/window/Window.h"

using namespace engine;

namespace {

constexpr const char* Login = "UILoginForm/Btn_Login";
constexpr const char* Menu = "UIDomainForm/Btn_Setting";

/// A run with a folder of its own, which never touches the player's.
class Run {
public:
    explicit Run(bool isDrawn) : m_IsDrawn(isDrawn) {
        Log::SetTerminal(false);
        setenv("SDL_AUDIODRIVER", "dummy", 0);  // not every machine has a sound card
        Program::SetPersistentFolder(m_Folder);
        m_Application = std::make_unique<Application>(Application::Options{.headless = !isDrawn});
        if (isDrawn) Get<Window>().Open({.picturesOnly = true});
        boot::Launch::Begin();
    }
    ~Run() {
        m_Application.reset();
        Program::SetPersistentFolder("");
        std::filesystem::remove_all(m_Folder);
        Log::SetTerminal(true);
    }
    bool Until(const char* button) {
        return m_Application->FrameUntil([this, button] {
            if (m_IsDrawn) Get<Screen>().Capture([](const Image&) {});
            return Remote::CanPress(button);
        });
    }
    void Rest() {
        const double end = m_Application->Clock().Time() + 1;
        m_Application->FrameUntil([&] { return m_Application->Clock().Time() > end; });
    }

private:
    const bool m_IsDrawn;
    const std::string m_Folder = (std::filesystem::temp_directory_path() / "brimtal-benchmark").string();
    std::unique_ptr<Application> m_Application;
};

void StartToLogin(benchmark::State& state, bool isDrawn) {
    std::optional<Run> run;  // its end doesn't count
    for (auto _ : state) {
        run.emplace(isDrawn);
        if (!run->Until(Login)) state.SkipWithError("there is no login");
    }
}

void ButtonToMenu(benchmark::State& state, bool isDrawn) {
    Run run(isDrawn);
    run.Until(Login);
    run.Rest();  // the button still grows to its place
    for (auto _ : state) {
        Remote::Press(Login);
        if (!run.Until(Menu)) state.SkipWithError("there is no menu");
    }
}

#define WAIT(Function, name, isDrawn) \
    BENCHMARK_CAPTURE(Function, name, isDrawn)->Iterations(1)->Unit(benchmark::kMillisecond)->UseRealTime()
WAIT(StartToLogin, Drawn cold, true);
WAIT(StartToLogin, Drawn warm, true);
WAIT(StartToLogin, Headless cold, false);
WAIT(StartToLogin, Headless warm, false);
WAIT(ButtonToMenu, Drawn cold, true);
WAIT(ButtonToMenu, Drawn warm, true);
WAIT(ButtonToMenu, Headless cold, false);
WAIT(ButtonToMenu, Headless warm, false);

}  // namespace
