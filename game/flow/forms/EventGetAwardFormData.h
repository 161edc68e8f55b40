#pragma once

#include <optional>
#include <vector>

#include "config/rows/ItemRows.h"
#include "engine/core/Value.h"
#include "game/util/LootRolls.h"

namespace game {

/// A potion, a relic or a card, by its row.
class PotionOrRemainsData : public engine::Shared {
public:
    int DataId;
    config::ItemType ItemType;

    PotionOrRemainsData(int dataId, config::ItemType itemType) : DataId(dataId), ItemType(itemType) {}
    /// What is shown of it.
    virtual int RowId() const { return DataId; }
};

/// What the form that shows what was gained or lost, `EUIFormId::UIEventGetAwardForm`, is opened with. It changes
/// nothing: that has happened before.
class EventGetAwardFormData : public engine::Shared {
public:
    std::optional<Util::Items> ItemList;
    std::optional<std::vector<PotionOrRemainsData>> PotionOrRemainsList;  ///< shown when there are no items
    /// Off for what was lost.
    bool IsAwardLightEffect = true;

    explicit EventGetAwardFormData(std::optional<Util::Items> itemList,
                                   std::optional<std::vector<PotionOrRemainsData>> potionOrRemainsList = {})
        : ItemList(std::move(itemList)), PotionOrRemainsList(std::move(potionOrRemainsList)) {}
};

}  // namespace game
