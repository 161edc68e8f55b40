#include "game/data/run/ItemConfigData.h"

#include "game/battle/heroes/ItemDataConfigExt.h"

namespace game {

ItemConfigData::ItemConfigData(const ItemConfigPersistenceData& saved) {
    for (std::size_t i = 0; i < saved.ItemConfigIds.size(); ++i) {
        const int id = saved.ItemConfigIds[i];
        if (GetItemConfigCount(id) > 0) continue;
        // Without its count, it came at least once.
        const int count = i < saved.ItemConfigCounts.size() ? Counted(saved.ItemConfigCounts[i]) : 1;
        ItemConfigIds.push_back(id);
        ItemConfigCounts.push_back(std::max(1, count));
    }
}

void ItemConfigData::AddItemConfig(const config::Item_Config& itemConfig) {
    const auto known = std::ranges::find(ItemConfigIds, itemConfig.Id);
    if (known == ItemConfigIds.end()) {
        ItemConfigIds.push_back(itemConfig.Id);
        ItemConfigCounts.push_back(1);
    } else {
        ++ItemConfigCounts[static_cast<std::size_t>(known - ItemConfigIds.begin())];
    }
    ItemDataConfigExt::ReplaceCharacterBodyByItemCfgId(itemConfig.Id, CampType::Player);
}

int ItemConfigData::GetItemConfigCount(int itemConfigId) const {
    const auto known = std::ranges::find(ItemConfigIds, itemConfigId);
    return known == ItemConfigIds.end() ? 0 : ItemConfigCounts[static_cast<std::size_t>(known - ItemConfigIds.begin())];
}

}  // namespace game
