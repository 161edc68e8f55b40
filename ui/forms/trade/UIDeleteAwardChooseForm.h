#pragma once

#include <memory>
#include <vector>

#include "engine/ui/Label.h"
#include "engine/ui/Selectable.h"
#include "game/flow/forms/DeleteAwardChooseFormData.h"
#include "game/flow/forms/EventGetAwardFormData.h"
#include "runtime/forms/UIFixBaseForm.h"
#include "ui/forms/road/PotionOrRemainsItem.h"
#include "ui/toolkit/focus/HandleKeysConfigList.h"
#include "ui/toolkit/lists/CommonItemList.h"

namespace forms {

/// A potion, by its place in the hero's pockets, or a relic, by its row.
struct DeleteAwardChooseItemData : game::PotionOrRemainsData {
    bool Selected = false;

    using PotionOrRemainsData::PotionOrRemainsData;
    int RowId() const override;
};

class DeleteAwardChooseItem : public PotionOrRemainsItem {
public:
    engine::Ref<engine::Object> selected;

    void BindData(int currentIndex, toolkit::CommonItemDataPtr itemData) override;
};

/// So many potions or relics have to go, and the player chooses which. Sometimes he may go back instead. Opened with
/// `game::DeleteAwardChooseFormData`, and only when he has as many.
class UIDeleteAwardChooseForm : public runtime::UIFixBaseForm {
public:
    engine::Ref<engine::Label> m_TxtM_Name, m_TxtM_BattleCardNum;
    engine::Ref<engine::Button> m_Btn_ShowAllCard, m_Btn_Confirm, m_Btn_Back;
    engine::Ref<toolkit::CommonItemList> ItemList;

    void OnInit(const engine::Value& userData) override;
    void OnOpen(const engine::Value& userData) override;

    void InitData(std::shared_ptr<game::DeleteAwardChooseFormData> awardChooseFormParams);
    /// Marks it, or takes the mark away. One too many takes the first mark away.
    void OnSelect(int index);

    void Btn_ConfirmEvent();
    void Btn_BackEvent();
    void Btn_ShowAllCardEvent();

private:
    void RefreshUI();
    void ShowList();
    void ShowTip();
    bool HasChosen() const;

    std::shared_ptr<game::DeleteAwardChooseFormData> _awardChooseFormParams;
    std::vector<std::shared_ptr<DeleteAwardChooseItemData>> _applyData;
    std::vector<int> _selectedIndices;  ///< the first mark comes first
};

}  // namespace forms
