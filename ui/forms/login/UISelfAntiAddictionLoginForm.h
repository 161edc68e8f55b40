#pragma once

#include "engine/ui/InputField.h"
#include "engine/ui/Selectable.h"
#include "online/AntiAddictionManager.h"
#include "runtime/forms/UIFixBaseForm.h"

namespace forms {

/// The way in with an account of the game's own. Whose age nobody knows yet first says who he is. Nothing in the game
/// opens it.
class UISelfAntiAddictionLoginForm : public runtime::UIFixBaseForm {
public:
    engine::Ref<engine::Button> m_Btn_Login, m_Btn_IDCardMask, m_Btn_PushIdCard;
    engine::Ref<engine::InputField> m_Input_Account, m_Input_Secret, m_Input_Name, m_Input_CardID;
    engine::Ref<engine::Object> m_Img_logo, m_Trans_IdCardContent;

    void OnInit(const engine::Value& userData) override;
    void OnOpen(const engine::Value& userData) override;
    void Btn_IDCardMaskEvent();

private:
    void Btn_LoginEvent();
    void Btn_PushIdCardEvent();
    void LogIn(int ageEnum) const;
    void ShowIdCard(bool isShown);
};

}  // namespace forms
