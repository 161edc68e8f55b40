#pragma once

#include <memory>

#include "boot/forms/DialogParams.h"
#include "engine/ui/Label.h"
#include "engine/ui/Selectable.h"
#include "runtime/forms/UIFixBaseForm.h"

namespace toolkit {

/// A question with up to two buttons. Opened with `UIExtension::OpenCommonDialog`, or by its id with `DialogParams`.
class UIDialogForm : public runtime::UIFixBaseForm {
public:
    engine::Ref<engine::Button> m_Btn_bg;
    engine::Ref<engine::Label> m_TxtM_Tilte, m_TxtM_Content;
    engine::Ref<engine::Button> m_Btn_Cancel;
    engine::Ref<engine::Label> m_TxtM_Cancel;
    engine::Ref<engine::Button> m_Btn_Sure;
    engine::Ref<engine::Label> m_TxtM_Sure;

    void OnInit(const engine::Value& userData) override;
    void OnOpen(const engine::Value& userData) override;

    // Each closes the dialog first, so that its callback may open the next one.
    void Btn_SureEvent();
    void Btn_CancelEvent();
    void Btn_bgEvent();
    void Btn_CloseEvent() { Close(); }

private:
    void CloseWith(boot::DialogParams::Callback boot::DialogParams::*callback);

    std::shared_ptr<boot::DialogParams> m_DialogParams;
};

}  // namespace toolkit
