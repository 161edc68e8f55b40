#include "ui/toolkit/focus/KeyCodeManager.h"

#include "boot/forms/UIInitRootForm.h"
#include "engine/core/Application.h"
#include "engine/window/Input.h"
#include "runtime/forms/UIExtension.h"
#include "runtime/forms/UIFixBaseForm.h"

namespace toolkit {

using runtime::EUIFormId;
using runtime::UIExtension;

void KeyCodeManager::Step() {
    const auto& input = engine::Get<engine::Input>();
    const bool wanted = input.WentDown(engine::Key::Escape) || input.WentDown(engine::Key::Back);
<<<<<<< HEAD
    if (!wanted || input.TakesText()) return;
    if (boot::UIInitRootForm::CoversGame()) {
        boot::UIInitRootForm::LeaveLoadingUI();
        return;
    }
    const engine::UIForm* top = CustomControlManager::TopForm();
    const bool isAbove = top && top->Group()->Name() == engine::NameOf(runtime::EUIGroupName::Guide);
    const bool isBeforeGame = runtime::GameEntry::Scene().GetLoadedSceneAssetNames().empty();
    auto* settings = UIExtension::GetUI<runtime::UIFixBaseForm>(EUIFormId::UISettingForm);
    if (isAbove || engine::Dropdown::Opened() || (isBeforeGame && !settings)) {
        runtime::CustomGameEntry::Get<CustomControlManager>().OnSubmit(EHandleKeyType::B);
    } else if (settings) {
        settings->Close();
=======
    if (!wanted || input.TakesText() || boot::UIInitRootForm::CoversGame()) return;
    if (auto* open = UIExtension::GetUI<runtime::UIFixBaseForm>(EUIFormId::UISettingForm)) {
        open->Close();
>>>>>>> main
    } else {
        UIExtension::OpenUI(EUIFormId::UISettingForm, runtime::FormData(true));
    }
}

}  // namespace toolkit
