/*
 * Prepares the three kinds of installed files side by side and changes to `ProcedureLoadAssembly`
 * when all of them are through. No server is asked and no update is looked for on this way.
 */
#include "boot/procedures/ProcedureInitResources.h"

#include "boot/launch/GameEntryMain.h"
#include "boot/procedures/ProcedureLoadAssembly.h"
#include "boot/updates/AssembliesComponent.h"
#include "boot/updates/TableConfigComponent.h"
#include "engine/assets/ResourceComponent.h"
#include "engine/core/Log.h"

namespace boot {

namespace {

// The line is written only if `work` ends well; an exception passes through to whoever awaits this
// task.
engine::Task<> Tell(engine::Task<> work, std::string line) {
    co_await work;
    engine::Log::Write(engine::LogLevel::Info, line);
}

engine::Task<> InitResources() {
    engine::Source<> ready;
    // Turns a callback into a task. The callback keeps its own copy of `ready`, since this
    // function returns, and its local one is gone, possibly before the callback is called.
    GameEntryMain::Resource().InitResources([ready]() mutable { ready.Complete(); });
    return ready.Wait();
}

}  // namespace

engine::Task<> ProcedureInitResources::Work() {
    engine::Log::Write(engine::LogLevel::Info, "ProcedureInitResources");
    std::vector<engine::Task<>> parts;
    parts.push_back(Tell(GameEntryMain::Assemblies().InitAssembliesVersion(), "Init assemblies complete."));
    parts.push_back(Tell(GameEntryMain::TableConfig().InitConfigVersion(), "Init config complete."));
    parts.push_back(Tell(InitResources(), "Init resources complete."));
    co_await engine::AllEnd(std::move(parts));
    ProcedureOwner()->ChangeState<ProcedureLoadAssembly>();
}

}  // namespace boot
