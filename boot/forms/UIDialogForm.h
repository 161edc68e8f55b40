#pragma once

#include <memory>

#include "boot/forms/DialogParams.h"
#include "boot/forms/UIBaseForm.h"
#include "engine/ui/Label.h"
#include "engine/ui/Selectable.h"

namespace boot {

/// The question of the launch screens. The game's own dialogs are `toolkit::UIDialogForm`.
class UIDialogForm : public UIBaseForm {
public:
    engine::Ref<engine::Button> m_Btn_bg;
    engine::Ref<engine::Label> m_TxtM_Tilte, m_TxtM_Content;
    engine::Ref<engine::Button> m_Btn_Cancel;
    engine::Ref<engine::Label> m_TxtM_Cancel;
    engine::Ref<engine::Button> m_Btn_Sure;
    engine::Ref<engine::Label> m_TxtM_Sure;
    /// Behind the title; a dialog without a title has none.
    engine::Ref<engine::Object> m_Ribbon;

    void Created() override { OnInit({}); }
    void OnInit(const engine::Value& userData) override;
    /// Enter and Escape, A and B of a gamepad press the buttons, too, once it could be read.
    void Step() override;
    /// Takes `DialogParams`; anything else changes nothing.
    void OpenView(const engine::Value& userData);
    void CloseView() { Owner().SetActive(false); }

    // Each hides the dialog first, so that its callback may show the next one.
    void Btn_SureEvent();
    void Btn_CancelEvent();
    void Btn_bgEvent();

private:
    void CloseWith(DialogParams::Callback DialogParams::*callback);

    std::shared_ptr<DialogParams> m_DialogParams;
    double m_Opened = 0;
};

}  // namespace boot
