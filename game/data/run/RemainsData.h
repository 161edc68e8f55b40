#pragma once

#include <vector>

#include "config/rows/ItemRows.h"
#include "game/data/BasePersistenceData.h"

namespace game {

/// The hero's relics, in the order in which they came, each once. Nothing here saves.
class RemainsData : public Model<RemainsPersistenceData, &PersistenceData::RemainsPersistenceData> {
public:
    using Rows = std::vector<const config::Remains_Config*>;

    RemainsData() = default;
    explicit RemainsData(const RemainsPersistenceData& saved);

    Rows RemainsConfigs() const;
    bool HasRemains(int id) const;
    bool GetIsCanAdd(int id) const { return !HasRemains(id); }
    int RemainsCount() const { return static_cast<int>(Remains.size()); }
    /// False, with an error line, when he has it.
    bool AddRemains(int id);
    void RemoveRemains(int id);

    // Some never leave him.
    Rows GetCanRemoveRemains() const;
    int RemainsCountWithoutResident() const { return static_cast<int>(GetCanRemoveRemains().size()); }
    /// Any of the others goes; the result is its id, or 0 when there was none.
    int RandomDropRemainsWithoutResident();

    // What they give together
    /// The sum, for a price off or for places up the sleeve.
    int GetRemainsAttributeByName(config::Attributes attributeName) const;
    /// The troupes that become the hero's own.
    std::vector<int> GetRemainsRaces() const;
};

}  // namespace game
