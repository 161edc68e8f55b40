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
    if (!wanted || input.TakesText() || boot::UIInitRootForm::CoversGame()) return;
    if (auto* open = UIExtension::GetUI<runtime::UIFixBaseForm>(EUIFormId::UISettingForm)) {
        open->Close();
    } else {
        UIExtension::OpenUI(EUIFormId::UISettingForm, runtime::FormData(true));
    }
}

}  // namespace toolkit
