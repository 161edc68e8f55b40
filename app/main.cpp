#include "engine/core/Application.h"
#include "engine/core/CrashReport.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/core/Options.h"
#include "engine/draw/Screen.h"
#include "engine/files/Program.h"
#include "engine/ui/Remote.h"
#include "engine/window/Window.h"

int main(int count, char** words) {
    engine::Options options;
    if (const auto exitCode = options.Read(count, words)) return *exitCode;
    if (!options.log->empty() && !engine::Log::OpenFile(options.log)) {
        engine::Log::Write(engine::LogLevel::Warning, "Can't write the log to " + *options.log);
    }
    if (!options.saveFolder->empty()) engine::Program::SetPersistentFolder(options.saveFolder);

    engine::Application application({.headless = options.headless, .seed = options.seed});
    engine::CrashReport::Install(engine::Program::PersistentFolder());
    const bool keepsPicture = !options.screenshot->empty();
    if (!options.headless || keepsPicture) {
        engine::Window::Options window;
        window.width = options.size->width;
        window.height = options.size->height;
        window.picturesOnly = options.headless;
        try {
            engine::Get<engine::Window>().Open(window);
        } catch (const engine::Error& error) {
            engine::Log::Write(engine::LogLevel::Fatal, error.what());
            return 1;
        }
    }
    if (!options.script->empty()) engine::Detach(engine::PlayScriptAndQuit(options.script));
    const auto last = static_cast<std::int64_t>(*options.frames);
    do {
        if (keepsPicture && application.Clock().Frame() + 1 == last)
            engine::Get<engine::Screen>().Save(options.screenshot);
    } while (application.Frame() && application.Clock().Frame() != last);
    if (application.WantsRestart()) engine::Program::StartAgainAtEnd(words);
    return application.ExitCode();
}
