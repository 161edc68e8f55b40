/*
 * Looks up assets by group and short name in _addressableResGroups. The path getters differ only
 * in the group that they pass to PathOf, which asks GetAddressableResInfo and copies the path out
 * of the entry.
 */
#include "runtime/AddressableRes.h"

namespace runtime {

using Group = EAddressableResGroup;
using Path = std::optional<std::string>;

const AddressableResInfo* AddressableRes::GetAddressableResInfo(Group group, const std::string& assetName) const {
    const auto found = _addressableResGroups.find(group);
    // An empty name counts as unknown, even if the table had an entry under it. The pointer
    // returned leads into the table itself, so it holds only as long as that entry.
    if (assetName.empty() || found == _addressableResGroups.end()) return nullptr;
    const auto entry = found->second.Addressables.find(assetName);
    return entry == found->second.Addressables.end() ? nullptr : &entry->second;
}

Path AddressableRes::PathOf(Group group, const std::string& assetName) const {
    const AddressableResInfo* info = GetAddressableResInfo(group, assetName);
    return info ? Path(info->ResPath) : std::nullopt;
}

Path AddressableRes::GetSpritePathNoAtlas(const std::string& name) const { return PathOf(Group::NoAtlas, name); }
Path AddressableRes::GetSpinePath(const std::string& name) const { return PathOf(Group::Spine, name); }
Path AddressableRes::GetMaterialPath(const std::string& name) const { return PathOf(Group::Material, name); }
Path AddressableRes::GetAnimControllerPath(const std::string& name) const { return PathOf(Group::Animator, name); }
Path AddressableRes::GetPrefabPath(const std::string& name) const { return PathOf(Group::Prefab, name); }
// An unknown name and an entry with an empty path look the same to the caller here.
std::string AddressableRes::GetSpritePathInResources(const std::string& name) const {
    return PathOf(Group::Resources, name).value_or("");
}

}  // namespace runtime
