#include "boot/procedures/ProcedureLauncher.h"

#include "boot/forms/UIExtension.h"
#include "boot/launch/Launch.h"
#include "boot/launch/LaunchTexts.h"
#include "boot/procedures/ProcedureSplash.h"
#include "engine/core/Application.h"
#include "engine/core/Log.h"

namespace boot {

engine::Task<> ProcedureLauncher::Work() {
    engine::Log::Write(engine::LogLevel::Info, "ProcedureLauncher");
    UIExtension::OpenUIInitRootForm();
    if (Launch::IsSecond()) {
        TellOfOther();
    } else {
        ProcedureOwner()->ChangeState<ProcedureSplash>();
    }
    co_return;
}

void ProcedureLauncher::TellOfOther() {
    const std::string message = LaunchTexts::Say("游戏已经在运行，请先关闭另一个窗口。");
    const auto dialog = QuitDialog("提示", message, "再试一次", "退出游戏");
    dialog->OnClickConfirm = [](const engine::Value&) { engine::Application::The().Restart(); };
    OpenDialog(dialog);
}

}  // namespace boot
