/*
 * Carries a run from its options to its exit code. Run sets up the log, creates the application
 * and locks the save folder; then it opens the window, applies the options and lets Begin start
 * the first procedure, and PlayFrames drives the frames until the application stops or the
 * requested count is reached. An engine error during the setup is printed and ends the run with
 * code 1. What the options decide for others stays in static members, which the header's getters
 * hand out.
 */
#include "boot/launch/Launch.h"

#include <vector>

#include "boot/forms/UIInitRootForm.h"
#include "boot/launch/GameEntryMain.h"
#include "boot/launch/ZorvSettingsUtils.h"
#include "boot/log/ZorvLogHelper.h"
#include "boot/platform/CrossPlatformComponent.h"
#include "boot/procedures/ProcedureCheckVersion.h"
#include "boot/procedures/ProcedureInitResources.h"
#include "boot/procedures/ProcedureLauncher.h"
#include "boot/procedures/ProcedureLoadAssembly.h"
#include "boot/procedures/ProcedureSplash.h"
#include "boot/procedures/ProcedureUpdateResources.h"
#include "boot/util/ZorvWebRequestAgentHelper.h"
#include "engine/art/FigureAssets.h"
#include "engine/art/PictureAssets.h"
#include "engine/core/CrashReport.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/debug/DebuggerComponent.h"
#include "engine/draw/Screen.h"
#include "engine/files/FolderLock.h"
#include "engine/files/Program.h"
#include "engine/ui/Remote.h"
#include "engine/window/Window.h"

namespace boot {

using engine::Application;
using engine::Log;
using engine::LogLevel;

namespace {

constexpr const char* FigureFolder = "Assets/Zorv/AssetsHotfix/BusinessAssets/Drovel/Drovel_Units";
constexpr int WebRequestsAtOnce = 3;

// Lives in a function, because AtStart objects in other source files push into it while statics
// are still being initialised, in an order that isn't fixed.
std::vector<std::function<void()>>& StartWork() {
    static std::vector<std::function<void()>> work;
    return work;
}

}  // namespace

Launch::AtStart::AtStart(std::function<void()> work) {
    StartWork().push_back(std::move(work));
}

int Launch::Run() {
#ifdef BRIMTAL_FOR_PLAYERS
    Log::SetTerminal(true, engine::LogChannel::Warning);
#endif
    // A log file that can't be opened costs only a warning; the run goes on.
    if (m_Options.log.IsGiven() && !Log::OpenFile(m_Options.log)) {
        Log::Write(LogLevel::Warning, "Can't write the log to " + *m_Options.log);
    }
    if (!m_Options.log.IsGiven()) Log::SetLevel(LogLevel::Info);  // a player's terminal needs no details
    Log::SetSink(ZorvLogHelper::Log);

    // The virtual clock of a run without a window always begins at the same date.
    const auto now = static_cast<std::uint64_t>(engine::Clock(m_Options.headless).UnixMilliseconds());
    std::optional<engine::FolderLock> saves;  // the application may save until it is gone
    Application application({.headless = m_Options.headless, .seed = m_Options.seed.IsGiven() ? *m_Options.seed : now});
    try {
        if (m_Options.saveFolder.IsGiven()) engine::Program::SetPersistentFolder(m_Options.saveFolder);
        // The folder option has to be applied first, since the lock is taken on whichever folder
        // is current.
        s_IsSecond = saves.emplace(engine::Program::PersistentFolder()).IsTaken();
        // A second run with a window goes on, so that it can tell the player; one without a window
        // ends here with code 1.
        if (s_IsSecond && m_Options.headless) throw engine::Error("The game already runs with this save folder");
        engine::CrashReport::Install(engine::Program::PersistentFolder());
        OpenWindow();
        ApplyOptions();
        Begin();
    } catch (const engine::Error& error) {
        Log::Print(engine::LogChannel::Error, error.what());
        return 1;
    }
    PlayFrames();
    if (application.WantsRestart()) engine::Program::StartAgainAtEnd(m_Words);
    return application.ExitCode();
}

// Without a window to be seen, a run opens one for pictures only if a screenshot is wanted, and
// otherwise none. Each other run opens a normal window.
void Launch::OpenWindow() const {
    const bool picturesOnly = m_Options.headless;
    if (m_Options.screenshot.IsGiven() && !m_Options.frames.IsGiven()) {
        throw engine::Error("--screenshot needs --frames: it shows the last one");
    }
    s_HasOwnWindow = picturesOnly || m_Options.size.IsGiven() || s_IsSecond;
    // Set on the screen itself, because such a run may return just below without opening a window
    // that would bring the size.
    if (picturesOnly && m_Options.size.IsGiven()) {
        engine::Get<engine::Screen>().SetSize(m_Options.size->width, m_Options.size->height);
    }
    if (picturesOnly && !m_Options.screenshot.IsGiven()) return;
    engine::Window::Options window;
    window.width = m_Options.size->width;
    window.height = m_Options.size->height;
    window.picturesOnly = picturesOnly;
    engine::Get<engine::Window>().Open(window);
}

void Launch::ApplyOptions() const {
    if (m_Options.language.IsGiven()) {
        // Only "en" selects English here; whatever else was given selects simplified Chinese. The
        // choice is also kept in s_Language, so that Language() can tell a request from a setting.
        s_Language = *m_Options.language == "en" ? engine::Language::English : engine::Language::ChineseSimplified;
        GameEntryMain::Localization().Language = *s_Language;
    }
    if (m_Options.updates.IsGiven()) {
        // Has to happen before Begin starts the procedures, which work in the mode chosen by then.
        // The given address takes the place of the inner one, and the server type makes that the
        // one in use.
        GameEntryMain::Resource().mode = engine::ResourceMode::Updatable;
        ResourcesArea& area = ZorvSettingsUtils::ResourcesArea();
        area.ServerType = ServerTypeEnum::Intranet;
        area.InnerResourceSourceUrl = m_Options.updates;
    }
    s_HasDuels = m_Options.duels;
    s_Server = m_Options.server;
#ifdef BRIMTAL_FOR_PLAYERS
    GameEntryMain::Debugger().opensByKey = m_Options.console;
#endif
    // Detached, because Run must go on to Begin and PlayFrames while the script plays.
    if (m_Options.script.IsGiven()) engine::Detach(engine::PlayScriptAndQuit(m_Options.script));
}

void Launch::Begin() {
    for (int i = 0; i < WebRequestsAtOnce; ++i) GameEntryMain::WebRequest().AddAgent<ZorvWebRequestAgentHelper>();
    engine::Get<CrossPlatformComponent>();
    engine::AddFigureAssets(FigureFolder);
    engine::AddPictureAssets();
    // Runs before the launch screens are placed and the procedures are set up, so it can't count
    // on either. The list isn't emptied: a further Begin, as in tests with applications of their
    // own, does it all again.
    for (const auto& work : StartWork()) work();

    UIInitRootForm::Place();

    auto& procedures = GameEntryMain::Procedure();
    procedures.Initialize(engine::States<ProcedureLauncher, ProcedureSplash, ProcedureInitResources,
                                         ProcedureCheckVersion, ProcedureUpdateResources, ProcedureLoadAssembly>());
    procedures.StartProcedure<ProcedureLauncher>();
}

// Counts from 1 up to and including the last frame: 3 plays three frames, 0 none. Without a count,
// only a false from Frame ends the loop.
void Launch::PlayFrames() const {
    Application& application = Application::The();
    const auto last = static_cast<std::int64_t>(*m_Options.frames);
    for (std::int64_t frame = 1; !m_Options.frames.IsGiven() || frame <= last; ++frame) {
        // OpenWindow has refused a screenshot without a frame count, so the last frame is known
        // here. With 60 frames, Save is called in round 60, just before that frame is played.
        if (m_Options.screenshot.IsGiven() && frame == last) {
            engine::Get<engine::Screen>().Save(m_Options.screenshot);
        }
        if (!m_Options.headless) Log::Flush();  // for whoever reads along
        if (!application.Frame()) break;
    }
}

}  // namespace boot
