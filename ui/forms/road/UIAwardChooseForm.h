#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Selectable.h"
#include "game/road/AwardChooseFormParams.h"
#include "runtime/forms/UIFixBaseForm.h"
#include "ui/battle/bar/TitleBar.h"
#include "ui/battle/lists/UIAwardChooseItem.h"
#include "ui/toolkit/focus/HandleKeysConfigList.h"

namespace forms {

/// The player chooses what he takes along, one offer after the other. What he takes is his, and flies to the run bar.
/// Opened with `game::AwardChooseFormParams`.
class UIAwardChooseForm : public runtime::UIFixBaseForm {
public:
    engine::Ref<battle::TitleBar> m_TitleBar;
    engine::Ref<toolkit::CommonItemList> ItemList;
    engine::Ref<engine::Label> m_TxtM_Tip;
    engine::Ref<engine::Button> m_Btn_Next;

    void OnInit(const engine::Value& userData) override;
    void OnOpen(const engine::Value& userData) override;

private:
    void InitData(std::shared_ptr<game::AwardChooseFormParams> awardChooseFormParams);
    void ShowOffer();
    void ShowTip();
    void ShowItems(bool isShow);
    /// Lets keys reach what is left.
    void ReachItems();
    void OnSelect(int index, battle::UIAwardChooseItem& item);
    void Next();
    engine::Task<> GoOn(bool isMoreToCome);

    std::shared_ptr<game::AwardChooseFormParams> _awardChooseFormParams;
    std::vector<std::shared_ptr<battle::UIAwardChooseItemData>> _applyData;
    /// The next offer is on its way: this one is over.
    bool m_GoesOn = false;
};

}  // namespace forms
