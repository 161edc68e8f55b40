#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Selectable.h"
#include "runtime/forms/UIFixBaseForm.h"

namespace forms {

/// The whole text of the notice on the front screens; `toolkit::Advice` opens it.
class UIAdviceDetailForm : public runtime::UIFixBaseForm {
public:
    engine::Ref<engine::Button> m_Btn_Close;
    engine::Ref<engine::Label> m_TxtM_Title, m_TxtM_content;

    void OnInit(const engine::Value& userData) override;

private:
    void Btn_CloseEvent() { Close(); }
};

}  // namespace forms
