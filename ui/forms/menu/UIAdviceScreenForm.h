#pragma once

#include <functional>

#include "engine/ui/Picture.h"
#include "runtime/forms/UIFixBaseForm.h"

namespace forms {

/// A notice that fills the screen for four seconds and fades. What follows it is said right after it was opened:
///
///     const auto notice = co_await UIExtension::OpenUIAsync<UIAdviceScreenForm>(EUIFormId::UIAdviceScreenForm);
///     if (notice) notice->SetOnCloseAction([] { ... });
class UIAdviceScreenForm : public runtime::UIFixBaseForm {
public:
    engine::Ref<engine::Picture> m_Img_Advice;

    void OnOpen(const engine::Value& userData) override;
    /// Runs when the form has closed by itself.
    void SetOnCloseAction(std::function<void()> onClose) { _onClose = std::move(onClose); }

private:
    engine::Task<> Show();
    engine::Task<> FadeClose();

    std::function<void()> _onClose;
};

}  // namespace forms
