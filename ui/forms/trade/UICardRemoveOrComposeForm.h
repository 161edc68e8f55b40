#pragma once

#include <memory>

#include "engine/core/Flow.h"
#include "engine/ui/Label.h"
#include "engine/ui/Selectable.h"
#include "game/flow/forms/CommonPokerSelectFormData.h"
#include "runtime/forms/UIFixBaseForm.h"
#include "ui/battle/bar/TitleBar.h"

namespace forms {

/// The workshop: cards are cut out of the deck, or two are pinned together. Each visit allows some of it, and all of it
/// gets dearer in the course of a run.
class UICardRemoveOrComposeForm : public runtime::UIFixBaseForm {
public:
    engine::Ref<engine::Button> m_Btn_Next, m_Btn_Close;
    engine::Ref<engine::Button> m_Btn_Remove, m_Btn_RemoveShow, m_Btn_Compose, m_Btn_ComposeShow;
    engine::Ref<engine::Label> m_TxtM_RemoveCost, m_TxtM_BuffCost, m_RemoveCountLabel, m_ComposeCountLabel;
    engine::Ref<battle::TitleBar> m_TitleBar;

    void OnInit(const engine::Value& userData) override;
    void OnOpen(const engine::Value& userData) override;

    void RefreshUI();
    /// What the deck is opened with, so that the player can choose what goes.
    std::shared_ptr<game::CommonPokerSelectFormData> GetRemoveFormData();

    void RemoveCardLogic();
    void ComposeCardLogic();
    void Btn_NextEvent();
    void Btn_CloseEvent();

private:
    void Remove(const game::Pokers& cards);
    engine::Task<> BackToShop();

    engine::Color _initRemoveColor;
};

}  // namespace forms
