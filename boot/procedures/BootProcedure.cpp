/*
 * Runs a launch procedure's flow and turns an exception from it into a log line, a dialog and the
 * end of all downloads. `OnEnter` starts `Work` inside `Guard`, and `Guard` hands what it catches
 * to `Fail`. `Fail` chooses the dialog, partly through the two virtual `Tell` methods, which
 * derived procedures override to change the words. The dialogs all start from `QuitDialog`, and
 * callers replace only the button that should do something else.
 */
#include "boot/procedures/BootProcedure.h"

#include "boot/forms/UIExtension.h"
#include "boot/forms/UIInitRootForm.h"
#include "boot/launch/GameEntryMain.h"
#include "boot/launch/LaunchTexts.h"
#include "boot/log/Logger.h"
#include "boot/updates/WholeVersion.h"
#include "engine/core/Application.h"
#include "engine/net/DownloadComponent.h"

namespace boot {

void BootProcedure::OnEnter(const engine::FsmPtr& fsm) {
    ProcedureBase::OnEnter(fsm);
    // The same object may be entered again, and a failure of the earlier round must not silence
    // this one's dialog.
    m_HasFailed = false;
    // Nobody awaits the detached flow, so `Guard` is the place where its exceptions are caught.
    engine::Detach(Guard(Work()));
}

engine::Task<> BootProcedure::Guard(engine::Task<> work) {
    try {
        co_await work;
    } catch (const std::exception& why) {
        Fail(why);
    }
}

void BootProcedure::Fail(const std::exception& why) {
    Logger::Fatal(engine::SimpleNameOf(typeid(*this)) + ":" + why.what());
    // The log line above is written for every failure, the dialog only for the first.
    if (m_HasFailed) return;  // later troubles come of the first one
    m_HasFailed = true;
    // Tested before the network case, because a full or locked disk needs its own advice, whatever
    // was being done at the time.
    if (dynamic_cast<const engine::WriteError*>(&why)) {
        OpenDialog(QuitDialog("提示", LaunchTexts::Say("游戏的文件夹写不进去，请检查磁盘空间和权限。"), "确定"));
    } else {
        const bool isNetwork = dynamic_cast<const engine::NetworkError*>(&why);
        OpenDialog(isNetwork ? TellNetworkFailure(why.what()) : TellFailure(why.what()));
    }
    // Comes after the flag is set: should ending the downloads make a waiting flow fail, that is
    // logged but opens no second dialog.
    GameEntryMain::Download().RemoveAllDownloads();
}

std::shared_ptr<DialogParams> BootProcedure::TellNetworkFailure(const std::string& why) const {
    return StartFailed(why);
}

std::shared_ptr<DialogParams> BootProcedure::TellFailure(const std::string& why) const {
    return StartFailed(why);
}

void BootProcedure::TellThatStartFailed(const std::string& why) {
    OpenDialog(GameFailed(why));
}

std::shared_ptr<DialogParams> BootProcedure::GameFailed(const std::string& why) {
    // When `GiveUp` returns true the player is offered a restart, and the reason goes to the log
    // alone; otherwise the dialog itself carries the reason.
    if (!WholeVersion::GiveUp()) return StartFailed(why);
    Logger::Error("The update can't be used: " + why);
    return StartAgainDialog(LaunchTexts::Say("更新无法使用，游戏会退回上个版本。"));
}

std::shared_ptr<DialogParams> BootProcedure::StartFailed(const std::string& why) {
    return QuitDialog("提示", LaunchTexts::Say("启动失败，请重启游戏！ ErrorMessage: '{}'", why), "确定");
}

std::shared_ptr<DialogParams> BootProcedure::QuitDialog(const std::string& title, std::string message,
                                                        const std::string& confirm, const std::string& cancel) {
    auto dialog = engine::ReferencePool::Acquire<DialogParams>();
    dialog->Title = LaunchTexts::Say(title);
    dialog->Message = std::move(message);
    dialog->ConfirmText = LaunchTexts::Say(confirm);
    dialog->CancelText = LaunchTexts::Say(cancel);
    // Both buttons quit by default, so a dialog whose caller changes nothing still can't leave the
    // player stuck.
    dialog->OnClickConfirm = dialog->OnClickCancel = [](const engine::Value&) { engine::Application::The().Quit(); };
    return dialog;
}

std::shared_ptr<DialogParams> BootProcedure::StartAgainDialog(std::string message) {
    auto dialog = QuitDialog("提示", std::move(message), "重新启动", "退出游戏");
    dialog->OnClickConfirm = [](const engine::Value&) { engine::Application::The().Restart(); };
    return dialog;
}

void BootProcedure::OpenDialog(const std::shared_ptr<DialogParams>& dialog) {
    if (UIInitRootForm* screens = UIExtension::ZorvUIInitRootForm()) {
        screens->OnOpenUIDialogForm(dialog);
    } else {
        // Exit code 1 lets whoever started the program see that it did not end normally.
        engine::Application::The().Quit(1);
    }
}

}  // namespace boot
