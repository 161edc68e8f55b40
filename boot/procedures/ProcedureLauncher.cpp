#include "boot/procedures/ProcedureLauncher.h"

#include "boot/forms/UIExtension.h"
#include "boot/procedures/ProcedureSplash.h"
#include "engine/core/Log.h"

namespace boot {

engine::Task<> ProcedureLauncher::Work() {
    engine::Log::Write(engine::LogLevel::Info, "ProcedureLauncher");
    UIExtension::OpenUIInitRootForm();
    ProcedureOwner()->ChangeState<ProcedureSplash>();
    co_return;
}

}  // namespace boot
