#pragma once

#include <map>
#include <optional>
#include <string>

#include "engine/core/Value.h"
#include "engine/data/Enum.h"
#include "engine/data/Record.h"

namespace runtime {

ENUM(EAddressableResGroup, Atlas, NoAtlas, Spine, Material, Animator, Prefab, Resources);

/// Where an asset is that code asks for by a short name.
struct AddressableResInfo {
    RECORD(AddressableResInfo);
    FIELD(std::string, SpriteName);
    /// The collection that holds the sprite, for the group `Atlas`.
    FIELD(std::string, SpriteCollectionPath);
    /// The asset, or the sprite's key in its collection.
    FIELD(std::string, ResPath);
};

struct AddressableResGroup {
    using Map = std::map<std::string, AddressableResInfo>;

    RECORD(AddressableResGroup);
    FIELD(EAddressableResGroup, Group);
    FIELD(Map, Addressables);
};

/// The game's table of short names, loaded at its start and never changed: `GameEntry::AddressableRes()`. Sprites that
/// it doesn't name are the drawings.
struct AddressableRes : engine::Shared {
    using Groups = std::map<EAddressableResGroup, AddressableResGroup>;

    RECORD(AddressableRes);
    FIELD(Groups, _addressableResGroups);

    /// Null when there is none of that name.
    const AddressableResInfo* GetAddressableResInfo(EAddressableResGroup group, const std::string& assetName) const;

    // Paths; nothing for an unknown name
    std::optional<std::string> GetSpritePathNoAtlas(const std::string& spriteName) const;
    std::optional<std::string> GetSpinePath(const std::string& spineName) const;
    std::optional<std::string> GetMaterialPath(const std::string& materialName) const;
    std::optional<std::string> GetAnimControllerPath(const std::string& materialName) const;
    std::optional<std::string> GetPrefabPath(const std::string& prefabName) const;
    /// An empty text for an unknown name.
    std::string GetSpritePathInResources(const std::string& spriteName) const;

private:
    const AddressableResInfo* FindDrawing(const std::string& name) const;
    std::optional<std::string> PathOf(EAddressableResGroup group, const std::string& assetName) const;

    mutable std::map<std::string, AddressableResInfo> m_Drawings;  // those that were asked for
};

}  // namespace runtime
