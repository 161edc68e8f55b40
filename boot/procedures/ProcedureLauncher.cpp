/*
 * Opens the launch screens first, since without them `OpenDialog` would end the program at once.
 * Then it either goes on to `ProcedureSplash` or, for a second program, stays in this state with a
 * dialog.
 */
#include "boot/procedures/ProcedureLauncher.h"

#include "boot/forms/UIExtension.h"
#include "boot/launch/Launch.h"
#include "boot/launch/LaunchTexts.h"
#include "boot/procedures/ProcedureSplash.h"
#include "engine/core/Log.h"

namespace boot {

engine::Task<> ProcedureLauncher::Work() {
    engine::Log::Write(engine::LogLevel::Info, "ProcedureLauncher");
    UIExtension::OpenUIInitRootForm();
    if (Launch::IsSecond()) {
        OpenDialog(StartAgainDialog(LaunchTexts::Say("游戏已经在运行，请先关闭另一个窗口。")));
    } else {
        ProcedureOwner()->ChangeState<ProcedureSplash>();
    }
    co_return;
}

}  // namespace boot
