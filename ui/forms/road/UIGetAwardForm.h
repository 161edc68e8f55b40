#pragma once

#include "engine/ui/Selectable.h"
#include "runtime/forms/UIFixBaseForm.h"
#include "ui/battle/bar/TitleBar.h"
#include "ui/toolkit/focus/HandleKeysConfigList.h"
#include "ui/toolkit/lists/CommonItemList.h"

namespace forms {

/// Things that came without a choice, below the run bar. Opened with boxed `game::Util::Items`; nothing in the game
/// does.
class UIGetAwardForm : public runtime::UIFixBaseForm {
public:
    engine::Ref<engine::Button> m_Btn_Bg, m_Btn_Next;
    engine::Ref<toolkit::CommonItemList> m_ItemList_AwardList;
    engine::Ref<battle::TitleBar> m_TitleBar;

    void OnInit(const engine::Value& userData) override;
    void OnOpen(const engine::Value& userData) override;
};

}  // namespace forms
