#pragma once

#include "engine/ui/InputField.h"
#include "engine/ui/Label.h"
#include "runtime/forms/UIFixBaseForm.h"

namespace tools {

/// For developers, in the midst of a duel: the player's draw pile, and cards that come on top of it or leave it.
class UIAddPokerToDrawForm : public runtime::UIFixBaseForm {
public:
    engine::Ref<engine::Button> m_Btn_Mask, m_Btn_Add, m_Btn_Delet, m_Btn_DeleteAll;
    engine::Ref<engine::Label> m_TxtM_Name;
    engine::Ref<engine::InputField> m_Input_AddCardIds, m_Input_DeleteCardIds;

    void OnInit(const engine::Value& userData) override;
    void OnOpen(const engine::Value& userData) override;

    /// Shows what lies there now.
    void RefreshPokerList();

private:
    void Btn_AddEvent();
    void Btn_DeletEvent();
    void Btn_DeleteAllEvent();
};

}  // namespace tools
