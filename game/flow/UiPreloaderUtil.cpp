#include "game/flow/UiPreloaderUtil.h"

#include "boot/log/Logger.h"
#include "engine/event/EventComponent.h"
#include "engine/ui/UIComponent.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"

namespace game {

using engine::On;
using runtime::GameEntry;
using runtime::UIExtension;

void UiPreloaderUtil::Run(std::unique_ptr<Queue> queue) {
    GameEntry::Event().Subscribe<engine::UIFormOpened>(On<&UiPreloaderUtil::OnOpenUIFormSuccess>(this));
    GameEntry::Event().Subscribe<engine::UIFormOpenFailed>(On<&UiPreloaderUtil::OnOpenUIFormFailure>(this));
    IsPreloadDone = false;
    if (!queue) {
        boot::Logger::Error("uiFormIdList is null !!");
        Finish();
        return;
    }
    _uiformQueue = std::move(queue);
    Max = Count = static_cast<int>(_uiformQueue->size());
    OpenUi();
}

void UiPreloaderUtil::OpenUi() {
    while (!_uiformQueue->empty()) {
        const TaskData task = std::move(_uiformQueue->front());
        _uiformQueue->pop();
        _currentUiFormId = task.Id;
        m_SerialId = UIExtension::GetUI(task.Id) ? 0 : UIExtension::OpenUI(task.Id, task.UIFormData);
        if (m_SerialId) return;
        if (--Count < 1) {
            Finish();
            return;
        }
    }
    boot::Logger::Info("_uiformQueue is null or empty !!");  // nothing to prepare
    Finish();
}

void UiPreloaderUtil::OnOpenUIFormSuccess(const engine::Value&, const std::shared_ptr<engine::UIFormOpened>& event) {
    if (event->serialId != m_SerialId) return;
    if (event->form) {
        engine::Detach(CloseAndGoOn());
    } else {
        boot::Logger::Error("uiform is null !!");
        Finish();
    }
}

engine::Task<> UiPreloaderUtil::CloseAndGoOn() {
    co_await engine::NextFrame();
    UIExtension::CloseUI(_currentUiFormId);
    _currentUiFormId = {};
    m_SerialId = 0;
    if (--Count < 1) {
        Finish();
    } else {
        OpenUi();
    }
}

void UiPreloaderUtil::OnOpenUIFormFailure(const engine::Value&,
                                          const std::shared_ptr<engine::UIFormOpenFailed>& event) {
    boot::Logger::Error("Open UI FormFailure !!");
    boot::Logger::Error("Failure form asset name is " + event->assetName);
    if (event->serialId != m_SerialId) return;
    if (--Count > 0) {
        OpenUi();
    } else {
        Finish();
    }
}

void UiPreloaderUtil::Finish() {
    IsPreloadDone = true;
    GameEntry::Event().Unsubscribe<engine::UIFormOpened>(On<&UiPreloaderUtil::OnOpenUIFormSuccess>(this));
    GameEntry::Event().Unsubscribe<engine::UIFormOpenFailed>(On<&UiPreloaderUtil::OnOpenUIFormFailure>(this));
}

}  // namespace game
