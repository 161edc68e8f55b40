#include "ui/forms/login/UILoginForm.h"

#include "boot/log/Logger.h"
#include "online/AntiAddictionManager.h"
#include "online/LoginManager.h"
#include "online/SDKManager.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "runtime/sound/SoundManager.h"

namespace forms {

using engine::On;
using online::AntiAddictionManager;
using online::LoginManager;
using online::SDKManager;
using runtime::CustomGameEntry;
using runtime::GameEntry;
using runtime::UIExtension;

static const runtime::FormPart<UILoginForm> Known([](auto& part) {
    part("m_Btn_Login", &UILoginForm::m_Btn_Login)("m_Input_Code", &UILoginForm::m_Input_Code);
    part("m_Advice", &UILoginForm::m_Advice)("m_Btn_Again", &UILoginForm::m_Btn_Again);
    part("m_Trans_Waiting", &UILoginForm::m_Trans_Waiting);
});

void UILoginForm::OnInit(const engine::Value& userData) {
    UIFixBaseForm::OnInit(userData);
    m_Input_Code->Owner().SetActive(!CustomGameEntry::Get<SDKManager>().IsMobileSDK());
    m_Btn_Login->Clicked.Add(On<&UILoginForm::Btn_LoginEvent>(this));
    m_Btn_Again->Clicked.Add(On<&UILoginForm::DoLogin>(this));
}

void UILoginForm::OnOpen(const engine::Value& userData) {
    UIFixBaseForm::OnOpen(userData);
    CustomGameEntry::Get<runtime::SoundManager>().PlayMusic(10001);
    if (CustomGameEntry::Get<SDKManager>().IsMobileSDK()) DoLogin();
    m_Advice->HideUI();
}

void UILoginForm::Show(bool login, bool again) {
    m_Btn_Login->Owner().SetActive(login);
    m_Btn_Again->Owner().SetActive(again);
    m_Trans_Waiting->SetActive(!login && !again);
}

void UILoginForm::DoLogin() {
    Show(false, false);
    const auto succeeded = [self = engine::Ref<UILoginForm>(this)](const engine::Json&) {
        if (self) self->Show(true, false);
    };
    const auto failed = [self = engine::Ref<UILoginForm>(this)](const engine::Json&) {
        if (!self) return;
        self->Show(false, true);
        UIExtension::OpenTipsLocalization(93803);
    };
    CustomGameEntry::Get<LoginManager>().OnlySDKLogin(succeeded, failed);
}

void UILoginForm::Btn_LoginEvent() {
    if (CustomGameEntry::Get<SDKManager>().IsMobileSDK()) OnSdkEnterGame();
}

void UILoginForm::OnSdkEnterGame() {
    if (!CustomGameEntry::Get<LoginManager>().HasGetSDKAccessToken()) {
        boot::Logger::Error("尚未获取到SDK登录凭证，无法登录");
        return;
    }
    if (!CustomGameEntry::Get<SDKManager>().IsSDKEnv()) {
        UIExtension::OpenTipsLocalization(93804);
        return;
    }
    CustomGameEntry::Get<AntiAddictionManager>().InitAndShowLoginTips([this](bool mayPlay) {
        if (!mayPlay) return;
        GameEntry::Messenger().SendEvent(runtime::EventName::EVENT_LOGIN_SUCC);
        Close();
    });
}

}  // namespace forms
