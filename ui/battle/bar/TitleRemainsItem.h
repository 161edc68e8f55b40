#pragma once

#include "ui/battle/bar/RemainsItem.h"
#include "ui/toolkit/lists/CommonItemList.h"

namespace battle {

/// What a `TitleRemainsItem` shows.
class TitleRemainsItemData : public engine::Shared {
public:
    const config::Remains_Config* RemainsConfig;

    explicit TitleRemainsItemData(const config::Remains_Config& row) : RemainsConfig(&row) {}
};

/// A relic of the player's as the entry of a list.
class TitleRemainsItem : public toolkit::CommonItem {
public:
    engine::Ref<RemainsItem> m_RemainsItem;

    void BindData(int currentIndex, toolkit::CommonItemDataPtr itemData) override;
};

}  // namespace battle
