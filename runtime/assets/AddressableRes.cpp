/*
 * Finds assets by group and short name, first in the loaded table. For the group Atlas a name that
 * the table lacks may still be a drawing that the engine's Ui knows; FindDrawing then makes up an
 * entry and keeps it in m_Drawings. The path getters go through PathOf with groups other than
 * Atlas, so they see the table alone.
 */
#include "runtime/assets/AddressableRes.h"

#include "engine/core/Application.h"
#include "engine/ui/Ui.h"
#include "runtime/constants/AssetUtility.h"
#include "runtime/constants/BusinessConstants.h"

namespace runtime {

using Group = EAddressableResGroup;
using Path = std::optional<std::string>;

namespace {

/// Drawings of one kind share a collection, so that they go together.
std::string CollectionOf(const std::string& name) {
    // The dot belongs to the prefix: "cardback.red" doesn't begin with "card.", so the order of
    // the rows doesn't matter. A name such as "portrait.fox" goes to "Head", and one that fits no
    // row to "Icon".
    static constexpr std::pair<std::string_view, const char*> kinds[] = {
        {"unit.", "Unit"},       {"cutout.", "Unit"},        {"portrait.", "Head"},      {"card.", "Unit"},
        {"scene.", "EventPic"},  {"place.", "Route"},        {"cardback.", "PokerBack"}, {"front.", "Poker"},
        {"pins.", "PokerLevel"}, {"emblem.", "MonsterRace"}, {"plate.", "MonsterRace"}};
    for (const auto& [kind, collection] : kinds) {
        if (name.starts_with(kind)) return collection;
    }
    return "Icon";
}

}  // namespace

const AddressableResInfo* AddressableRes::GetAddressableResInfo(Group group, const std::string& assetName) const {
    if (assetName.empty()) return nullptr;
    const auto found = _addressableResGroups.find(group);
    if (found != _addressableResGroups.end()) {
        const auto entry = found->second.Addressables.find(assetName);
        // The table comes first, so an entry in it overrides a drawing of the same name.
        if (entry != found->second.Addressables.end()) return &entry->second;
    }
    return group == Group::Atlas ? FindDrawing(assetName) : nullptr;
}

const AddressableResInfo* AddressableRes::FindDrawing(const std::string& name) const {
    const auto known = m_Drawings.find(name);
    // Callers hold pointers into this map. They stay valid as drawings are added, because a
    // std::map doesn't move its elements; erasing one would leave them dangling.
    if (known != m_Drawings.end()) return &known->second;
    // Unknown names aren't remembered, so the Ui is asked again the next time.
    if (!engine::Get<engine::Ui>().Picture(name)) return nullptr;
    using UI = AssetUtility::UI;
    const std::string group = BusinessConstants::AssetGroupName::BusinessAssets, collection = CollectionOf(name);
    // This inserts into a mutable member from a const method, so even lookups must not run on
    // several threads at once.
    AddressableResInfo& info = m_Drawings[name];
    info.SpriteName = name;
    info.SpriteCollectionPath = UI::GetSpriteCollectionPath(group, collection);
    // For "portrait.fox" the sprite is "Head/portrait.fox" within the group, while the
    // collection's path is built from "Head" alone.
    info.ResPath = UI::GetSpritePath(group, collection + "/" + name, "png");
    return &info;
}

Path AddressableRes::PathOf(Group group, const std::string& assetName) const {
    const AddressableResInfo* info = GetAddressableResInfo(group, assetName);
    // The path is copied, so unlike the pointer it doesn't depend on the table.
    return info ? Path(info->ResPath) : std::nullopt;
}

Path AddressableRes::GetSpritePathNoAtlas(const std::string& name) const {
    return PathOf(Group::NoAtlas, name);
}
Path AddressableRes::GetSpinePath(const std::string& name) const {
    return PathOf(Group::Spine, name);
}
Path AddressableRes::GetMaterialPath(const std::string& name) const {
    return PathOf(Group::Material, name);
}
Path AddressableRes::GetAnimControllerPath(const std::string& name) const {
    return PathOf(Group::Animator, name);
}
Path AddressableRes::GetPrefabPath(const std::string& name) const {
    return PathOf(Group::Prefab, name);
}
std::string AddressableRes::GetSpritePathInResources(const std::string& name) const {
    // Callers can't tell an unknown name from an entry whose path is empty.
    return PathOf(Group::Resources, name).value_or("");
}

}  // namespace runtime
