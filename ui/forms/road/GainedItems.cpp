#include "ui/forms/road/GainedItems.h"

namespace forms {

void ShowEntries(toolkit::CommonItemList& list, std::vector<toolkit::CommonItemDataPtr> entries,
                 toolkit::HandleKeysConfigList& keys) {
    list.Owner().SetActive(true);
    list.ApplyData(std::move(entries), -1, false, false, [&list, &keys] {
        keys.AddHandleKeysRow(toolkit::KeysBelow(list.Owner()), 1, 0);
        keys.Init(0);
    });
}

std::vector<toolkit::CommonItemDataPtr> EntriesOf(
    const game::Util::Items& items,
    const std::function<void(const config::Item_Config& item, battle::UIAwardChooseItem& entry)>& take) {
    std::vector<toolkit::CommonItemDataPtr> entries;
    for (const auto* item : items) {
        entries.push_back(toolkit::CommonItemData::Create(std::make_shared<battle::UIAwardChooseItemData>(*item)));
        if (!take) continue;
        entries.back()->OnSelectedAction = [take, item](int, bool isSelected, toolkit::CommonItem& entry) {
            if (isSelected) take(*item, static_cast<battle::UIAwardChooseItem&>(entry));
        };
    }
    return entries;
}

}  // namespace forms
