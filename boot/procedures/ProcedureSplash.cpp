/*
 * Decides once which way the launch takes and has no other work. Editor mode is tested first and
 * so overrides the resource mode; it goes straight to `ProcedureLoadAssembly`. `Package` goes
 * through `ProcedureInitResources`, and every other mode through the version check.
 */
#include "boot/procedures/ProcedureSplash.h"

#include "boot/launch/GameEntryMain.h"
#include "boot/procedures/ProcedureCheckVersion.h"
#include "boot/procedures/ProcedureInitResources.h"
#include "boot/procedures/ProcedureLoadAssembly.h"
#include "engine/assets/BaseComponent.h"
#include "engine/core/Log.h"

namespace boot {

using engine::Log;
using engine::LogLevel;

engine::Task<> ProcedureSplash::Work() {
    Log::Write(LogLevel::Info, "ProcedureSplash");
    if (GameEntryMain::Base().EditorResourceMode()) {
        Log::Write(LogLevel::Info, "Updatable resource mode detected.");
        ProcedureOwner()->ChangeState<ProcedureLoadAssembly>();
    } else if (GameEntryMain::Resource().mode == engine::ResourceMode::Package) {
        Log::Write(LogLevel::Info, "Package resource mode detected.");
        ProcedureOwner()->ChangeState<ProcedureInitResources>();
    } else {
        Log::Write(LogLevel::Info, "Updatable resource mode detected.");
        ProcedureOwner()->ChangeState<ProcedureCheckVersion>();
    }
    // Nothing is awaited here, so this statement is what makes the function a coroutine; without
    // it no task would be returned.
    co_return;
}

}  // namespace boot
