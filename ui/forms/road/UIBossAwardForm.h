#pragma once

#include "engine/ui/Label.h"
#include "game/flow/forms/BossAward.h"
#include "ui/battle/lists/UIAwardChooseItem.h"
#include "ui/toolkit/focus/HandleKeysConfigList.h"

namespace forms {

/// What a beaten boss leaves behind: his trick, or else something of the stop's last pool. The duel's form leads
/// through it.
class UIBossAwardForm : public game::BossAward {
public:
    engine::Ref<toolkit::CommonItemList> m_ItemList_EventSelectionLIst;
    engine::Ref<engine::Label> m_TxtM_ContentStyle;

    void OnOpen(const engine::Value& userData) override;
    void OnClose(bool isShutdown, const engine::Value& userData) override;

    engine::Task<> WaitClose() override;
    engine::Task<> FlyItem() override;

private:
    template <class Row>
    void Refresh(const Row* row);
    void OnSelect(const config::Item_Config& item, battle::UIAwardChooseItem& entry);

    game::Util::Items _awardItems;
    const config::Item_Config* _selectedItem = nullptr;
    engine::Ref<battle::UIAwardChooseItem> m_SelectedEntry;
    bool m_IsOver = false;
};

}  // namespace forms
