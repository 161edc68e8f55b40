#include "engine/ui/UIForm.h"

#include "engine/core/Application.h"
#include "engine/core/Log.h"
#include "engine/ui/UIComponent.h"

namespace engine {

void UIForm::Destroyed() {
    if (auto* ui = engine::Find<UIComponent>()) ui->Lost(*this);
}

void UIForm::Tell(const Scope& scope, const std::function<void(UIFormLogic&)>& hook) {
    const Scope::Use inside(scope);
    try {
        hook(*m_Logic);
    } catch (...) {
        Log::Failure("An error in " + m_Logic->Name());
    }
}

std::string UIFormLogic::Name() const {
    return Owner().Name();
}

void UIFormLogic::SetVisible(bool visible) {
    if (!m_Available) {
        Log::Write(LogLevel::Warning, "UI form '" + Name() + "' is not available.");
        return;
    }
    if (m_Visible == visible) return;
    m_Visible = visible;
    InternalSetVisible(visible);
}

void UIFormLogic::OnOpen(const Value&) {
    m_Available = true;
    SetVisible(true);
}

void UIFormLogic::OnClose(bool, const Value&) {
    SetVisible(false);
    m_Available = false;
}

void UIFormLogic::InternalSetVisible(bool visible) {
    Owner().SetActive(visible);
}

}  // namespace engine
