#pragma once

#include "config/rows/EventRows.h"
#include "engine/data/Enum.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "ui/toolkit/lists/CommonItemList.h"

namespace forms {

ENUM(SelectionDialogType, UIGameEventForm, UIDialogueForm);

/// A form that offers options.
class SelectionForm {
public:
    virtual ~SelectionForm() = default;
    /// The option was taken. False when nothing came of it.
    virtual bool OnSelectionChoice(config::EventSelectionData eventSelectionData) = 0;
    /// Which of its pages is shown; each has another number.
    int ShownPage() const { return m_ShownPage; }

protected:
    /// What its list shows of the options of this page.
    std::vector<toolkit::CommonItemDataPtr> ItemsOf(const std::vector<config::EventSelectionData>& options,
                                                    SelectionDialogType type) const;

    int m_ShownPage = 0;
};

struct EventSelectionItemData : toolkit::CommonItemData {
    config::EventSelectionData EventSelectionData;
    forms::SelectionDialogType SelectionDialogType{};
    int Page = 0;  ///< to which it belongs
};

/// An option of an event or a dialogue: what it says, what it costs and what it does.
class EventSelectionItem : public toolkit::CommonItem {
public:
    engine::Ref<engine::Label> SelectionContent, Hint, CostText;
    engine::Ref<engine::Object> Cost;
    engine::Ref<engine::Picture> CostIcon;
    bool CanClick = false;

    void BindData(int currentIndex, toolkit::CommonItemDataPtr itemData) override;
    void CheckCanClick();
    void Select(bool selected) override;

private:
    void ShowCost();
    void ShowTip();

    std::shared_ptr<EventSelectionItemData> _itemData;
};

}  // namespace forms
