#include "ui/forms/road/UIGetAwardForm.h"

#include "ui/forms/road/GainedItems.h"

namespace forms {

static const runtime::FormPart<UIGetAwardForm> Known([](auto& part) {
    using Form = UIGetAwardForm;
    part("m_Btn_Bg", &Form::m_Btn_Bg)("m_Btn_Next", &Form::m_Btn_Next);
    part("m_ItemList_AwardList", &Form::m_ItemList_AwardList)("m_TitleBar", &Form::m_TitleBar);
});

void UIGetAwardForm::OnInit(const engine::Value& userData) {
    UIFixBaseForm::OnInit(userData);
    for (const auto& button : {m_Btn_Bg, m_Btn_Next}) button->Clicked.Add(this, [this] { Close(); });
}

void UIGetAwardForm::OnOpen(const engine::Value& userData) {
    UIFixBaseForm::OnOpen(userData);
    if (!m_UIFormData) return;
    m_TitleBar->Init(false, true);
    const auto* items = m_UIFormData->UserData.Find<engine::Boxed<game::Util::Items>>();
    ShowEntries(*m_ItemList_AwardList, EntriesOf(items ? items->value : game::Util::Items()),
                *Owner().GetInChildren<toolkit::HandleKeysConfigList>(true));
}

}  // namespace forms
