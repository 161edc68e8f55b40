#include "ui/forms/trade/UIComposeHelpForm.h"

#include "runtime/saves/GameConfig.h"

namespace forms {

static const runtime::FormPart<UIComposeHelpForm> Known([](auto& part) {
    part("m_Btn_Close", &UIComposeHelpForm::m_Btn_Close);
});

void UIComposeHelpForm::OnInit(const engine::Value& userData) {
    UIFixBaseForm::OnInit(userData);
    m_Btn_Close->Clicked.Add(this, [this] { Close(); });
    runtime::GameConfig::SettingData::SetIsTutorOpenComposeFinished(true);
}

}  // namespace forms
