#pragma once

#include <string>

#include "engine/core/Value.h"
#include "engine/math/Vector.h"

namespace runtime {

/// What an entity is shown with: who it is, which asset it gets, and where it stands.
class EntityData : public engine::Shared {
public:
    EntityData(int entityId, int typeId, std::string groupName, std::string assetName)
        : AssetName(std::move(assetName)), GroupName(std::move(groupName)), m_Id(entityId), m_TypeId(typeId) {}

    /// Of this entity alone: `EntityComponentExtension::GenEntityId()`.
    int Id() const { return m_Id; }
    /// A row of a table, as whoever shows it likes.
    int TypeId() const { return m_TypeId; }

    /// The bare name, "Hero", and the group of assets that has it, "BusinessAssets". In which group of entities it is
    /// shown is another matter.
    std::string AssetName, GroupName;
    /// Where it is placed when it is shown, within its group. Setting these doesn't move a shown one.
    engine::Vector3 Position;
    engine::Quaternion Rotation{0, 0, 0, 0};
    bool IsOwner = false;

private:
    int m_Id, m_TypeId;
};

}  // namespace runtime
