#include "ui/toolkit/focus/KeyCodeManager.h"

#include "boot/forms/UIInitRootForm.h"
#include "engine/core/Application.h"
#include "engine/scene/SceneComponent.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/UIComponent.h"
#include "engine/window/Input.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "runtime/forms/UIFixBaseForm.h"
#include "ui/toolkit/focus/CustomControlManager.h"

namespace toolkit {

using runtime::EUIFormId;
using runtime::UIExtension;

void KeyCodeManager::Step() {
    const auto& input = engine::Get<engine::Input>();
    const bool isWanted = input.WentDown(engine::Key::Escape) || input.WentDown(engine::Key::Back) ||
                          input.WentDown(engine::PadButton::Start);
    if (!isWanted || input.TakesText()) return;
    if (boot::UIInitRootForm::CoversGame()) {
        boot::UIInitRootForm::LeaveLoadingUI();
        return;
    }
    auto& control = runtime::CustomGameEntry::Get<CustomControlManager>();
    control.HasPressedOther();
    const engine::UIForm* top = CustomControlManager::TopForm();
    // A question wants its answer first; the tutorial's overlay makes way.
    const auto* info = top ? UIExtension::InfoOf(*top) : nullptr;
    const bool isAbove =
        top && top->Group()->Name() == engine::NameOf(runtime::EUIGroupName::Guide) && !(info && info->Explains);
    const bool isBeforeGame = runtime::GameEntry::Scene().GetLoadedSceneAssetNames().empty();
    auto* settings = UIExtension::GetUI<runtime::UIFixBaseForm>(EUIFormId::UISettingForm);
    if (isAbove || engine::Dropdown::Opened() || (isBeforeGame && !settings)) {
        control.OnSubmit(EHandleKeyType::B);
    } else if (settings) {
        settings->Close();
    } else {
        UIExtension::OpenUI(EUIFormId::UISettingForm, runtime::FormData(true));
    }
}

}  // namespace toolkit
