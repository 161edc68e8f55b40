#pragma once

#include <vector>

#include "config/rows/ItemRows.h"
#include "game/data/BasePersistenceData.h"

namespace game {

/// The hero's potions: six slots, some of them empty. Nothing here saves.
class PotionData : public Model<PotionPersistenceData, &PersistenceData::PotionPersistenceData> {
public:
    static constexpr int PotionSlotCount = 6;

    PotionData() = default;
    explicit PotionData(const PotionPersistenceData& saved);

    /// One a slot; 0 for an empty one.
    const std::vector<int>& PotionIds() const { return Potions; }
    /// One a slot; null for an empty one.
    std::vector<const config::Potion_Config*> PotionConfigs() const;
    int GetPotionCountById(int id) const;
    int PotionCount() const { return PotionSlotCount - GetPotionCountById(0); }
    bool IsMaxPotion() const { return PotionCount() >= PotionSlotCount; }

    // False, and the player is told, when all slots are full.
    bool GetIsCanAdd(int id) const;
    bool AddPotion(int id);

    void RemovePotion(int index);
    void RemoveAllPotion();
    /// Any of them goes; the result is its id, or 0 when there was none.
    int RandomDropPotion();

    /// The tutorial has its own potion and no other.
    void GiveTutorialPotion();
};

}  // namespace game
