#pragma once

#include "engine/ui/InputField.h"
#include "engine/ui/Selectable.h"
#include "runtime/forms/UIFixBaseForm.h"
#include "ui/toolkit/popups/Advice.h"

namespace forms {

/// The first screen of every start. It logs the player in at the store by itself; then its button leads into the game,
/// which it announces with `EVENT_LOGIN_SUCC`.
class UILoginForm : public runtime::UIFixBaseForm {
public:
    engine::Ref<engine::Button> m_Btn_Login;
    engine::Ref<engine::InputField> m_Input_Code;
    engine::Ref<toolkit::Advice> m_Advice;
    /// Seen after a login that failed.
    engine::Ref<engine::Button> m_Btn_Again;
    /// Seen while the store is asked.
    engine::Ref<engine::Object> m_Trans_Waiting;

    void OnInit(const engine::Value& userData) override;
    void OnOpen(const engine::Value& userData) override;

private:
    void Btn_LoginEvent();
    void DoLogin();
    void OnSdkEnterGame();
    void Show(bool login, bool again);
};

}  // namespace forms
