#include "ui/forms/menu/UIHandbookForm.h"

#include "game/util/ConfigBranches.h"
#include "game/util/UtilExtensionsSetSprite.h"
#include "runtime/forms/UIExtension.h"

namespace forms {

using engine::On;

static const runtime::FormPart<UIHandbookForm> Known([](auto& part) {
    using Form = UIHandbookForm;
    part("m_Btn_Posion", &Form::m_Btn_Posion)("m_Btn_Card", &Form::m_Btn_Card);
    part("m_Btn_Remains", &Form::m_Btn_Remains)("m_Btn_Back", &Form::m_Btn_Back);
    part("m_PosionImg", &Form::m_PosionImg)("m_CardImg", &Form::m_CardImg);
    part("PosionSps", &Form::m_PosionSps)("CardSps", &Form::m_CardSps);
});

void UIHandbookForm::OnInit(const engine::Value& userData) {
    UIFixBaseForm::OnInit(userData);
    const std::size_t build = game::MacroDefine::IsVertifyVersion() ? 1 : 0;
    game::UtilExtensionsSetSprite::SetSpriteByPrefix(*m_PosionImg, m_PosionSps.at(build));
    game::UtilExtensionsSetSprite::SetSpriteByPrefix(*m_CardImg, m_CardSps.at(build));
    m_Btn_Posion->Clicked.Add(On<&UIHandbookForm::Btn_PosionEvent>(this));
    m_Btn_Card->Clicked.Add(On<&UIHandbookForm::Btn_CardEvent>(this));
    m_Btn_Remains->Clicked.Add(On<&UIHandbookForm::Btn_RemainsEvent>(this));
    m_Btn_Back->Clicked.Add(On<&UIHandbookForm::Btn_BackEvent>(this));
}

void UIHandbookForm::Open(EHandbookType type) {
    runtime::UIExtension::OpenUI(runtime::EUIFormId::UIHandbookDetailForm, runtime::FormData(type));
}

}  // namespace forms
