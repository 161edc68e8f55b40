#include "ui/forms/story/EventSelectionItem.h"

#include <algorithm>

#include <fmt/format.h>

#include "config/Tables.h"
#include "config/tables/ItemTables.h"
#include "engine/data/Text.h"
#include "engine/text/LocalizationComponent.h"
#include "engine/ui/Parts.h"
#include "game/Game.h"
#include "game/data/DataContainer.h"
#include "game/road/EventOptions.h"
#include "game/util/HoverTips.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"

namespace forms {

using config::ResourceType;
using runtime::EUIFormId;
using runtime::GameEntry;

static const engine::Part<EventSelectionItem> Known("EventSelectionItem", [](auto& part) {
    using Item = EventSelectionItem;
    part("SelectionContent", &Item::SelectionContent)("Hint", &Item::Hint);
    part("Cost", &Item::Cost)("CostIcon", &Item::CostIcon)("CostText", &Item::CostText);
});

namespace {

const char* IconOf(ResourceType resource) {
    switch (resource) {
        case ResourceType::Coin:
            return "icon.coin";
        case ResourceType::Diamond:
            return "icon.gem";
        case ResourceType::HP:
        case ResourceType::HPMax:
            return "icon.heart";
        case ResourceType::Head:
            return "icon.hat";
        case ResourceType::Hand:
            return "icon.gloves";
        case ResourceType::Eye:
            return "icon.monocle";
        default:
            return nullptr;
    }
}

}  // namespace

std::vector<toolkit::CommonItemDataPtr> SelectionForm::ItemsOf(const std::vector<config::EventSelectionData>& options,
                                                               SelectionDialogType type) const {
    std::vector<toolkit::CommonItemDataPtr> items;
    for (const config::EventSelectionData& option : options) {
        auto item = std::make_shared<EventSelectionItemData>();
        item->EventSelectionData = option;
        item->SelectionDialogType = type;
        item->Page = m_ShownPage;
        items.push_back(std::move(item));
    }
    return items;
}

void EventSelectionItem::BindData(int currentIndex, toolkit::CommonItemDataPtr itemData) {
    CommonItem::BindData(currentIndex, itemData);
    _itemData = std::dynamic_pointer_cast<EventSelectionItemData>(itemData);
    if (!_itemData) return;
    const auto& texts = GameEntry::Localization();
    const config::EventSelectionData& option = _itemData->EventSelectionData;
    // What he does, and in a second line what comes of it
    const std::string words = texts.GetString(option.SelectionTextId);
    const auto lines = engine::Split(words, "\n");
    SelectionContent->SetText(std::string(lines.empty() ? "" : lines.front()));
    Hint->SetText(std::string(lines.size() < 2 ? "" : lines.back()));
    Hint->Owner().SetActive(lines.size() > 1);
    CheckCanClick();
    GetClickButton()->interactable = CanClick;
    ShowCost();
    ShowTip();
}

void EventSelectionItem::CheckCanClick() {
    const config::EventSelectionData& option = _itemData->EventSelectionData;
    const bool isEvent = _itemData->SelectionDialogType == SelectionDialogType::UIGameEventForm;
    CanClick = isEvent ? game::EventOptions::CheckCanClick(option) : game::EventOptions::CanPay(option);
}

void EventSelectionItem::ShowCost() {
    constexpr const char* MaximumTextId = "20145";
    const config::EventSelectionData& option = _itemData->EventSelectionData;
    const char* icon = IconOf(option.CostType);
    Cost->SetActive(icon && option.CostAmount != 0);
    if (!Cost->IsActive()) return;
    CostIcon->Show(icon);
    CostText->Owner().SetActive(!IsBodyPart(option.CostType));
    int change = -option.CostAmount;
    if (option.CostType == ResourceType::HP) change = std::min(change, game::Hero().MaxHp);
    const std::string amount = fmt::format("{:+}", change);
    const bool isOfMaximum = option.CostType == ResourceType::HPMax;
    CostText->SetText(isOfMaximum ? GameEntry::Localization().GetFormatStr(MaximumTextId, {amount}) : amount);
    const char* color = game::EventOptions::CanPay(option) ? "ink" : "bad";
    CostText->color = engine::Get<engine::Layouts>().Colors().Find(color).value();
}

void EventSelectionItem::ShowTip() {
    const config::EventSelectionData& option = _itemData->EventSelectionData;
    if (!option.ItemGet.empty()) {
        game::Util::CreateHover(game::Tables().TBItem->GetOrDefault(option.ItemGet.front()), &Owner());
    } else {
        toolkit::HoverTipEntries entries(option.TextId > 0 ? 1 : 0);
        for (auto& entry : entries) entry.Content = GameEntry::Localization().GetString(option.TextId);
        toolkit::HoverTipTrigger::Create(&Owner(), std::move(entries));
    }
}

void EventSelectionItem::Select(bool selected) {
    CommonItem::Select(selected);
    if (!selected || !_itemData) return;
    const bool isEvent = _itemData->SelectionDialogType == SelectionDialogType::UIGameEventForm;
    auto* form =
        runtime::UIExtension::GetUI<SelectionForm>(isEvent ? EUIFormId::UIGameEventForm : EUIFormId::UIDialogueForm);
    // Until it is bound anew, it still shows what the page before offered.
    if (form && form->ShownPage() == _itemData->Page) form->OnSelectionChoice(_itemData->EventSelectionData);
}

}  // namespace forms
