/*
 * Opens a form only when its layout is there, and otherwise logs the form's name and shows the
 * player a tip.
 */
#include "ui/forms/menu/LaterForms.h"

#include "boot/log/Logger.h"
#include "engine/ui/Layouts.h"
#include "runtime/forms/UIExtension.h"

namespace forms {

/// stands in for the hero selection, which comes later.
void OpenOrTell(runtime::EUIFormId formId, runtime::UIFormDataPtr userData) {
    const auto* info = runtime::ConstantUI::GetUIFormInfo(formId);
    // `info` is tested first because the asset name is read through it; an id without info ends in
    // the tip too.
    if (info && engine::Get<engine::Layouts>().Has(info->AssetName)) {
        runtime::UIExtension::OpenUI(formId, std::move(userData));
        return;
    }
    boot::Logger::Info("The form " + engine::NameOf(formId) + " comes later");
    runtime::UIExtension::OpenTipsLocalization(90110);
}

}  // namespace forms
