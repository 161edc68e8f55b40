#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Selectable.h"
#include "runtime/forms/UIFixBaseForm.h"

namespace forms {

/// A few words on how something works: `UIExtension::OpenHelpForm("11031")`.
class UIHelpForm : public runtime::UIFixBaseForm {
public:
    engine::Ref<engine::Label> m_TxtM_Content;
    engine::Ref<engine::Button> m_Btn_PicTips, m_Btn_Close;

    void OnInit(const engine::Value& userData) override;
    void OnOpen(const engine::Value& userData) override;

    void Btn_PicTipsEvent();
};

}  // namespace forms
