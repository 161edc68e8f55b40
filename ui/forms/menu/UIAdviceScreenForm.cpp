/*
 * Runs one timed showing per opening: full opacity, a wait, a fade, the closing, then the caller's
 * action. `OnOpen` drops the stored action, so a new one has to be set after opening.
 */
#include "ui/forms/menu/UIAdviceScreenForm.h"

#include "engine/core/Application.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Canvas.h"
#include "runtime/forms/UIExtension.h"

namespace forms {

using engine::Task;
using engine::Tween;

static const runtime::FormPart<UIAdviceScreenForm> Known([](auto& part) {
    part("m_Img_Advice", &UIAdviceScreenForm::m_Img_Advice);
});

void UIAdviceScreenForm::OnOpen(const engine::Value& userData) {
    UIFixBaseForm::OnOpen(userData);
    _onClose = nullptr;  // that of an earlier opening
    const engine::Scope::Use whileOpen(WhileAwake());
    engine::Detach(Show());
}

Task<> UIAdviceScreenForm::Show() {
    // The last showing faded to 0, so a form that is opened again would stay invisible without
    // this.
    Group().opacity = 1;
    co_await engine::Delay(4000);
    co_await FadeClose();
}

Task<> UIAdviceScreenForm::FadeClose() {
    const Tween fade = Tween::Value<float>(this, 1, 0, 0.5f, [this](float opacity) { Group().opacity = opacity; });
    co_await fade;
    // Taken out of the member before closing, so it can't run a second time.
    const std::function<void()> onClose = std::exchange(_onClose, nullptr);
    runtime::UIExtension::CloseUIForm(this);
    const engine::Scope::Use outside(engine::Application::The().Program());  // what it starts outlives the notice
    if (onClose) onClose();
}

}  // namespace forms
