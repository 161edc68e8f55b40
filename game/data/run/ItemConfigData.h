#pragma once

#include <vector>

#include "config/rows/ItemRows.h"
#include "game/data/BasePersistenceData.h"

namespace game {

/// How often the run has brought which item, in the order in which they first came. The hero wears what can be worn.
/// Nothing here saves.
class ItemConfigData : public Model<ItemConfigPersistenceData, &PersistenceData::ItemConfigPersistenceData> {
public:
    ItemConfigData() = default;
    explicit ItemConfigData(const ItemConfigPersistenceData& saved);

    void AddItemConfig(const config::Item_Config& itemConfig);
    int GetItemConfigCount(int itemConfigId) const;
};

}  // namespace game
