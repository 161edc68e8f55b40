#pragma once

#include "engine/ui/Label.h"
#include "game/flow/forms/BossAward.h"
#include "game/road/AwardChooseFormParams.h"
#include "ui/battle/bar/FlyToOwner.h"
#include "ui/battle/lists/UIAwardChooseItem.h"
#include "ui/toolkit/focus/HandleKeysConfigList.h"

namespace forms {

/// What a beaten boss leaves behind: one of these things is the player's. The duel's form leads through it.
class UIBossAwardForm : public game::BossAward {
public:
    engine::Ref<toolkit::CommonItemList> m_ItemList_EventSelectionLIst;
    engine::Ref<engine::Label> m_TxtM_ContentStyle;

    void OnOpen(const engine::Value& userData) override;
    void OnClose(bool isShutdown, const engine::Value& userData) override;

    engine::Task<> WaitClose() override;
    engine::Task<> FlyItem() override;

private:
    void OnSelect(battle::UIAwardChooseItem& entry);

    std::shared_ptr<game::AwardChooseFormParams> _awardChooseFormParams;
    engine::Ref<battle::UIAwardChooseItem> m_Chosen;
    std::shared_ptr<battle::Landed> m_Landing;  ///< of what was chosen, until it flies
    engine::Source<> m_HasLanded;
};

}  // namespace forms
