/*
 * Ties the close button and the two labels to their names in the layout and closes the form on a
 * click; it sets no text itself.
 */
#include "ui/forms/menu/UIAdviceDetailForm.h"

namespace forms {

static const runtime::FormPart<UIAdviceDetailForm> Known([](auto& part) {
    using Form = UIAdviceDetailForm;
    part("m_Btn_Close", &Form::m_Btn_Close)("m_TxtM_Title", &Form::m_TxtM_Title);
    part("m_TxtM_content", &Form::m_TxtM_content);
});

void UIAdviceDetailForm::OnInit(const engine::Value& userData) {
    UIFixBaseForm::OnInit(userData);
    m_Btn_Close->Clicked.Add(engine::On<&UIAdviceDetailForm::Btn_CloseEvent>(this));
}

}  // namespace forms
