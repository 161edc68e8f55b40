#include "ui/toolkit/popups/UIDialogForm.h"

#include "runtime/forms/UIExtension.h"
#include "ui/toolkit/focus/HandleKey.h"

namespace toolkit {

using boot::DialogParams;
using engine::On;

static const runtime::FormPart<UIDialogForm> Known([](auto& part) {
    using Form = UIDialogForm;
    part("m_Btn_bg", &Form::m_Btn_bg)("m_TxtM_Tilte", &Form::m_TxtM_Tilte)("m_TxtM_Content", &Form::m_TxtM_Content);
    part("m_Btn_Cancel", &Form::m_Btn_Cancel)("m_TxtM_Cancel", &Form::m_TxtM_Cancel);
    part("m_Btn_Sure", &Form::m_Btn_Sure)("m_TxtM_Sure", &Form::m_TxtM_Sure);
});

void UIDialogForm::OnInit(const engine::Value& userData) {
    UIFixBaseForm::OnInit(userData);
    m_Btn_bg->Clicked.Add(On<&UIDialogForm::Btn_bgEvent>(this));
    m_Btn_Cancel->Clicked.Add(On<&UIDialogForm::Btn_CancelEvent>(this));
    m_Btn_Sure->Clicked.Add(On<&UIDialogForm::Btn_SureEvent>(this));
}

void UIDialogForm::OnOpen(const engine::Value& userData) {
    UIFixBaseForm::OnOpen(userData);
    if (!m_UIFormData) return;
    const engine::Value& data = m_UIFormData->UserData;
    m_DialogParams = data.Is<DialogParams>() ? data.As<DialogParams>() : nullptr;
    if (!m_DialogParams) {
        Close();
        return;
    }
    m_TxtM_Tilte->SetText(m_DialogParams->Title);
    m_TxtM_Content->SetText(m_DialogParams->Message);
    m_TxtM_Sure->SetText(m_DialogParams->ConfirmText);
    m_TxtM_Cancel->SetText(m_DialogParams->CancelText);
    m_Btn_Sure->Owner().SetActive(m_DialogParams->IsShowConfirmBtn);
    m_Btn_Cancel->Owner().SetActive(m_DialogParams->IsShowCancelBtn);
    if (auto* key = m_Btn_Sure->Owner().Get<HandleKey>()) {
        using enum EHandleKeyType;  // where there is nothing to refuse, the way back confirms
        key->SetHandleKeyType(m_DialogParams->IsShowCancelBtn ? std::vector{A} : std::vector{A, B});
    }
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
    const std::shared_ptr<DialogParams> params = std::exchange(m_DialogParams, nullptr);
    runtime::UIExtension::CloseUIForm(this);
    if (params) params->Run(callback);
}

}  // namespace toolkit
