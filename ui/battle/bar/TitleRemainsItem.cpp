#include "ui/battle/bar/TitleRemainsItem.h"

#include "engine/ui/Parts.h"

namespace battle {

static const engine::Part<TitleRemainsItem> Known("TitleRemainsItem", [](auto& part) {
    part("m_RemainsItem", &TitleRemainsItem::m_RemainsItem);
});

void TitleRemainsItem::BindData(int currentIndex, toolkit::CommonItemDataPtr itemData) {
    CommonItem::BindData(currentIndex, itemData);
    const auto relic = itemData ? itemData->GetData<TitleRemainsItemData>() : nullptr;
    if (relic) m_RemainsItem->SetRemainsItem(*relic->RemainsConfig, game::CampType::Player);
}

}  // namespace battle
