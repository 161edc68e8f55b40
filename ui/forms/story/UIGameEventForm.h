#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "game/road/RoadEvent.h"
#include "runtime/forms/UIFixBaseForm.h"
#include "ui/battle/bar/TitleBar.h"
#include "ui/forms/story/EventSelectionItem.h"
#include "ui/toolkit/focus/HandleKeysConfigList.h"

namespace forms {

/// Shows an event on the road, page by page. Opened with the number of its first page.
class UIGameEventForm : public runtime::UIFixBaseForm, public SelectionForm {
public:
    engine::Ref<engine::Picture> m_Img_Event;
    engine::Ref<engine::Label> m_TxtM_Title, m_TxtM_Content;
    engine::Ref<toolkit::CommonItemList> m_ItemList_Selections;
    engine::Ref<battle::TitleBar> m_TitleBar;

    void OnInit(const engine::Value& userData) override;
    void OnOpen(const engine::Value& userData) override;

    /// The hero comes to that page.
    void Refresh(int eventId);
    bool OnSelectionChoice(config::EventSelectionData eventSelectionData) override;

private:
    void Show();
    void ShowSelections();
    void OnSelectionsShown();

    engine::Ref<toolkit::HandleKeysConfigList> m_Keys;
    std::shared_ptr<game::RoadEvent> m_Event;
};

}  // namespace forms
