#include "tools/forms/ToolForms.h"

#include "engine/ui/UIComponent.h"
#include "runtime/constants/AssetUtility.h"
#include "runtime/constants/BusinessConstants.h"
#include "runtime/entry/GameEntry.h"

namespace tools {

using namespace runtime;

void OpenToolForm(const std::string& name, UIFormDataPtr data) {
    const ConstantUI::UIFormInfo info{EUIFormType::MainForm,
                                      BusinessConstants::AssetGroupName::BusinessAssets,
                                      name,
                                      EUIGroupName::Guide,
                                      false,
                                      false};
    const std::string path = AssetUtility::UI::GetUIFormAsset(info);
    auto& ui = GameEntry::UI();
    if (ui.HasUIForm(path) || ui.IsLoadingUIForm(path)) return;
    ui.OpenUIForm(path, engine::NameOf(info.UIGroupName), 0, false, data ? data : std::make_shared<UIFormData>());
}

}  // namespace tools
