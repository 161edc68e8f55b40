#include "ui/forms/login/UISelfAntiAddictionLoginForm.h"

#include "boot/log/Logger.h"
#include "online/LoginManager.h"
#include "online/WebApi.h"
#include "online/data/AccountRecords.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "runtime/saves/LocalDataSaveUtil.h"
#include "ui/toolkit/focus/HandleKeysConfigList.h"

namespace forms {

using engine::On;
using runtime::CustomGameEntry;
using runtime::UIExtension;

static const runtime::FormPart<UISelfAntiAddictionLoginForm> Known([](auto& part) {
    using Form = UISelfAntiAddictionLoginForm;
    part("m_Btn_Login", &Form::m_Btn_Login)("m_Input_Account", &Form::m_Input_Account);
    part("m_Input_Secret", &Form::m_Input_Secret)("m_Img_logo", &Form::m_Img_logo);
    part("m_Trans_IdCardContent", &Form::m_Trans_IdCardContent)("m_Btn_IDCardMask", &Form::m_Btn_IDCardMask);
    part("m_Input_Name", &Form::m_Input_Name)("m_Input_CardID", &Form::m_Input_CardID);
    part("m_Btn_PushIdCard", &Form::m_Btn_PushIdCard);
    part.Calls("Btn_IDCardMaskEvent", &Form::Btn_IDCardMaskEvent);
});

void UISelfAntiAddictionLoginForm::OnInit(const engine::Value& userData) {
    UIFixBaseForm::OnInit(userData);
    m_Btn_Login->Clicked.Add(On<&UISelfAntiAddictionLoginForm::Btn_LoginEvent>(this));
    m_Btn_IDCardMask->Clicked.Add(On<&UISelfAntiAddictionLoginForm::Btn_IDCardMaskEvent>(this));
    m_Btn_PushIdCard->Clicked.Add(On<&UISelfAntiAddictionLoginForm::Btn_PushIdCardEvent>(this));
}

void UISelfAntiAddictionLoginForm::OnOpen(const engine::Value& userData) {
    UIFixBaseForm::OnOpen(userData);
    ShowIdCard(false);
    m_Input_Account->SetText(runtime::LocalDataSaveUtil::GetData<std::string>(online::LoginManager::LastAccount));
    m_Input_Secret->SetText("");
}

void UISelfAntiAddictionLoginForm::ShowIdCard(bool isShown) {
    m_Trans_IdCardContent->SetActive(isShown);
    Owner().GetInChildren<toolkit::HandleKeysConfigList>(true)->Init(isShown ? 1 : 0);
}

void UISelfAntiAddictionLoginForm::Btn_LoginEvent() {
    constexpr int NoAccount = 94808, NoPassword = 94809, UnknownAccount = 94810;
    if (m_Input_Account->Text().empty()) return UIExtension::OpenTipsLocalization(NoAccount);
    if (m_Input_Secret->Text().empty()) return UIExtension::OpenTipsLocalization(NoPassword);
    const engine::Ref<UISelfAntiAddictionLoginForm> form(this);
    const auto known = [form](const engine::Json& data) {
        if (data.IsNull()) {
            UIExtension::OpenTipsLocalization(UnknownAccount);
        } else if (form) {
            form->LogIn(engine::FromJson<online::CheckAge>(data).age_enum);
        }
    };
    const auto unknown = [form](const engine::Json&) {
        if (form) form->ShowIdCard(true);
    };
    CustomGameEntry::WebApi().check_age(m_Input_Account->Text(), known, unknown);
}

void UISelfAntiAddictionLoginForm::Btn_PushIdCardEvent() {
    const auto known = [form = engine::Ref<UISelfAntiAddictionLoginForm>(this)](online::AgeType ageType) {
        boot::Logger::Info(" QueryIdCard ageType:" + engine::NameOf(ageType));
        if (!form) return;
        form->ShowIdCard(false);
        form->LogIn(static_cast<int>(ageType));
    };
    CustomGameEntry::AntiAddictionManager().QueryIdCard(m_Input_Name->Text(), m_Input_CardID->Text(), known);
}

void UISelfAntiAddictionLoginForm::LogIn(int ageEnum) const {
    CustomGameEntry::LoginManager().AntiAddictionLogin(m_Input_Account->Text(), m_Input_Secret->Text(), ageEnum,
                                                       nullptr, nullptr);
}

void UISelfAntiAddictionLoginForm::Btn_IDCardMaskEvent() {
    ShowIdCard(false);
}

}  // namespace forms
