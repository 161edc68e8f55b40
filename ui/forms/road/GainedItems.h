#pragma once

#include <functional>

#include "game/util/LootRolls.h"
#include "ui/battle/lists/UIAwardChooseItem.h"
#include "ui/toolkit/focus/HandleKeysConfigList.h"
#include "ui/toolkit/lists/CommonItemList.h"

namespace forms {

/// The entries of a list that only shows something; keys reach them in the first row of their own.
void ShowEntries(toolkit::CommonItemList& list, std::vector<toolkit::CommonItemDataPtr> entries,
                 toolkit::HandleKeysConfigList& keys);
/// Things as `UIAwardChooseItem`, to be looked at or to be taken.
std::vector<toolkit::CommonItemDataPtr> EntriesOf(
    const game::Util::Items& items,
    const std::function<void(const config::Item_Config& item, battle::UIAwardChooseItem& entry)>& take = nullptr);

}  // namespace forms
