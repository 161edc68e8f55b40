#pragma once

#include "config/rows/EventRows.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "game/duel/cards/Poker.h"
#include "runtime/forms/UIFixBaseForm.h"
#include "ui/battle/bar/TitleBar.h"
#include "ui/forms/story/EventSelectionItem.h"
#include "ui/toolkit/focus/HandleKeysConfigList.h"

namespace forms {

/// An event on the road, page by page: each does something when it is shown, and each option costs or brings something
/// and leads to the next page, or on with the run. Opened with the number of its first page.
class UIGameEventForm : public runtime::UIFixBaseForm, public SelectionForm {
public:
    engine::Ref<engine::Picture> m_Img_Event;
    engine::Ref<engine::Label> m_TxtM_Title, m_TxtM_Content;
    engine::Ref<toolkit::CommonItemList> m_ItemList_Selections;
    engine::Ref<battle::TitleBar> m_TitleBar;

    void OnInit(const engine::Value& userData) override;
    void OnOpen(const engine::Value& userData) override;

    /// Shows a page.
    void Refresh(int eventId);
    bool OnSelectionChoice(config::EventSelectionData eventSelectionData) override;
    /// The options of the page; one of them by chance where it says so.
    std::vector<config::EventSelectionData> GetEventSelectionDatas() const;
    /// What the page does by itself.
    void DoEventByEventType();

private:
    using Chosen = std::function<void(const game::Pokers& chosen)>;

    void ShowSelections();
    void OnSelectionsShown();
    void Grant(const config::EventSelectionData& option, bool isLast);
    void UpgradeCard(int titleId);
    void EvolveCard();

    engine::Ref<toolkit::HandleKeysConfigList> m_Keys;
    const config::EventData_Config* _eventDataConfig = nullptr;
    bool _currentIsOverEvent = false;
    std::vector<config::EventSelectionData> _eventSelectionDatas;
    /// The last one that was taken, also on a page before this one.
    std::optional<config::EventSelectionData> _currentEventSelectionData;
};

}  // namespace forms
