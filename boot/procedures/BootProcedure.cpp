#include "boot/procedures/BootProcedure.h"

#include "boot/Logger.h"
#include "boot/UIExtension.h"
#include "boot/UIInitRootForm.h"
#include "engine/core/Application.h"

namespace boot {

void BootProcedure::OnEnter(const engine::FsmPtr& fsm) {
    ProcedureBase::OnEnter(fsm);
    m_HasFailed = false;
    engine::Detach(Guard(Work()));
}

engine::Task<> BootProcedure::Guard(engine::Task<> work) {
    std::string why;
    try {
        co_await work;
        co_return;
    } catch (const std::exception& error) {
        why = error.what();
    }
    Logger::Fatal(engine::SimpleNameOf(typeid(*this)) + ":" + why);
    if (m_HasFailed) co_return;  // later troubles come of the first one
    m_HasFailed = true;
    OpenDialog(TellFailure(why));
}

std::shared_ptr<DialogParams> BootProcedure::TellFailure(const std::string& why) const {
    return QuitDialog("提示", "启动失败，请重启游戏！ ErrorMessage: '" + why + "'", "确定");
}

std::shared_ptr<DialogParams> BootProcedure::QuitDialog(std::string title, std::string message, std::string confirm) {
    auto dialog = engine::ReferencePool::Acquire<DialogParams>();
    dialog->Title = std::move(title);
    dialog->Message = std::move(message);
    dialog->ConfirmText = std::move(confirm);
    dialog->CancelText = "取消";
    dialog->OnClickConfirm = dialog->OnClickCancel = [](const engine::Value&) { engine::Application::The().Quit(); };
    return dialog;
}

void BootProcedure::OpenDialog(const std::shared_ptr<DialogParams>& dialog) {
    if (UIInitRootForm* screens = UIExtension::ZorvUIInitRootForm()) {
        screens->OnOpenUIDialogForm(dialog);
    } else {
        engine::Application::The().Quit(1);
    }
}

}  // namespace boot
