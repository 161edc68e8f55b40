#include "engine/core/Application.h"
#include "engine/core/CrashReport.h"
#include "engine/core/Log.h"
#include "engine/core/Options.h"
#include "engine/files/Program.h"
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
    if (!options.headless) engine::Get<engine::Window>().Open({});
    while (application.Frame()) {
        if (options.frames > 0 && application.Clock().Frame() >= static_cast<std::int64_t>(*options.frames)) break;
    }
    return application.ExitCode();
}
