#pragma once

#include "engine/ui/Selectable.h"
#include "runtime/forms/UIFixBaseForm.h"

namespace forms {

/// How cards are pinned together, in pictures. It opens by itself the first time.
class UIComposeHelpForm : public runtime::UIFixBaseForm {
public:
    engine::Ref<engine::Button> m_Btn_Close;

    void OnInit(const engine::Value& userData) override;
};

}  // namespace forms
