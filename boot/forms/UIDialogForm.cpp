#include "boot/forms/UIDialogForm.h"

#include "engine/core/Application.h"
#include "engine/ui/Glance.h"
#include "engine/ui/Parts.h"
#include "engine/window/Input.h"

namespace boot {

using engine::On;

static const engine::Part<UIDialogForm> Known("LaunchDialog", [](engine::Part<UIDialogForm>& part) {
    part("m_Btn_bg", &UIDialogForm::m_Btn_bg)("m_TxtM_Tilte", &UIDialogForm::m_TxtM_Tilte)(
        "m_TxtM_Content", &UIDialogForm::m_TxtM_Content)("m_Btn_Cancel", &UIDialogForm::m_Btn_Cancel)(
        "m_TxtM_Cancel", &UIDialogForm::m_TxtM_Cancel)("m_Btn_Sure", &UIDialogForm::m_Btn_Sure)(
        "m_TxtM_Sure", &UIDialogForm::m_TxtM_Sure);
    part("Ribbon", &UIDialogForm::m_Ribbon);
});

static double UnscaledTime() {
    return engine::Application::The().Clock().Time(engine::TimeKind::Unscaled);
}

void UIDialogForm::OnInit(const engine::Value& userData) {
    UIBaseForm::OnInit(userData);
    m_Btn_bg->Clicked.Add(On<&UIDialogForm::Btn_bgEvent>(this));
    m_Btn_Cancel->Clicked.Add(On<&UIDialogForm::Btn_CancelEvent>(this));
    m_Btn_Sure->Clicked.Add(On<&UIDialogForm::Btn_SureEvent>(this));
}

void UIDialogForm::Step() {
    using engine::Key;
    using engine::PadButton;
    if (UnscaledTime() - m_Opened < engine::Glance::Least) return;
    const auto& input = engine::Get<engine::Input>();
    if (input.WentDown(Key::Enter) || input.WentDown(Key::PadEnter) || input.WentDown(PadButton::A)) {
        m_Btn_Sure->Press();
    } else if (input.WentDown(Key::Escape) || input.WentDown(Key::Back) || input.WentDown(PadButton::B)) {
        m_Btn_Cancel->Press();
    }
}

void UIDialogForm::OpenView(const engine::Value& userData) {
    if (!userData.Is<DialogParams>()) return;
    m_DialogParams = userData.As<DialogParams>();
    m_Opened = UnscaledTime();
    m_TxtM_Tilte->SetText(m_DialogParams->Title);
    m_Ribbon->SetActive(!m_DialogParams->Title.empty());
    m_TxtM_Content->SetText(m_DialogParams->Message);
    m_TxtM_Sure->SetText(m_DialogParams->ConfirmText);
    m_TxtM_Cancel->SetText(m_DialogParams->CancelText);
}

void UIDialogForm::Btn_SureEvent() {
    CloseWith(&DialogParams::OnClickConfirm);
}

void UIDialogForm::Btn_CancelEvent() {
    CloseWith(&DialogParams::OnClickCancel);
}

void UIDialogForm::Btn_bgEvent() {
    if (m_DialogParams && m_DialogParams->BgCanCloseView) CloseWith(&DialogParams::OnClickBackground);
}

void UIDialogForm::CloseWith(DialogParams::Callback DialogParams::*callback) {
    const std::shared_ptr<DialogParams> params = m_DialogParams;
    CloseView();
    if (params) params->Run(callback);
}

}  // namespace boot
