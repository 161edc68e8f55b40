#include "game/flow/UiPreloaderUtil.h"

#include "boot/Logger.h"
#include "engine/ui/UIComponent.h"
#include "runtime/GameEntry.h"
#include "runtime/UIExtension.h"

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
        // One that doesn't exist never opens and never fails.
        if (!UIExtension::GetUI(task.Id) && UIExtension::OpenUI(task.Id, task.UIFormData)) return;
        if (--Count < 1) {
            Finish();
            return;
        }
    }
    boot::Logger::Error("_uiformQueue is null or empty !!");
    Finish();
}

bool UiPreloaderUtil::IsCurrent(const std::string& assetName) const {
    return _currentUiFormId != runtime::EUIFormId{} &&
           assetName == UIExtension::GetAssetNameByUiFormId(_currentUiFormId);
}

void UiPreloaderUtil::OnOpenUIFormSuccess(const engine::Value&, const std::shared_ptr<engine::UIFormOpened>& event) {
    if (!event->form) {
        boot::Logger::Error("uiform is null !!");
        Finish();
    } else if (IsCurrent(event->form->UIFormAssetName())) {
        engine::Detach(CloseAndGoOn());
    }
}

engine::Task<> UiPreloaderUtil::CloseAndGoOn() {
    co_await engine::NextFrame();
    UIExtension::CloseUI(_currentUiFormId);
    _currentUiFormId = {};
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
    if (!IsCurrent(event->assetName)) return;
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
