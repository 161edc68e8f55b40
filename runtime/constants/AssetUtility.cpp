#include "runtime/constants/AssetUtility.h"

#include <fmt/format.h>

#include "boot/log/Logger.h"
#include "engine/assets/ResourceComponent.h"
#include "engine/core/Log.h"
#include "engine/files/SettingComponent.h"
#include "runtime/constants/Constant.h"
#include "runtime/entry/GameEntry.h"

namespace runtime {

namespace {

using Text = const std::string&;

/// In the folder of a group of assets.
std::string InGroup(Text group, std::string_view folder, Text name, std::string_view extension) {
    constexpr std::string_view groups = "Assets/Zorv/AssetsHotfix/";
    std::string all;
    all.reserve(groups.size() + group.size() + 1 + folder.size() + name.size() + extension.size());
    return all.append(groups).append(group).append("/").append(folder).append(name).append(extension);
}
std::string InBusiness(std::string_view folder, Text name, std::string_view extension) {
    return InGroup("BusinessAssets", folder, name, extension);
}
std::string InShared(const std::string& path) {
    return "Assets/Asset/" + path;
}

std::string PrefabNumbers(const char* name) {
    return InBusiness("UI/UIPrefabs/DamageNumbers/", name, ".prefab");
}

std::string SoundPath(Text group, Text name, const char* wanted, const char* otherwise) {
    std::string path = InGroup(group, "Sounds/", name, wanted);
    if (!GameEntry::Resource().Exists(path)) path.replace(path.size() - 4, 4, otherwise);
    return path;
}

std::string EffectPath(Text name) {
    const std::string path = InShared("Prefabs/EffectPrefab/" + name);
    const std::string wanted = path + AssetUtility::EffectQualityLevelName() + ".prefab";
    if (GameEntry::Resource().Exists(wanted)) return wanted;
    engine::Log::Write(engine::LogLevel::Warning, fmt::format("'{}'不存在 使用默认特效", wanted));
    return path + ".prefab";
}

std::string FormPath(Text group, Text folder, Text name) {
    return InGroup(group, "UI/UIForms/" + folder + "/", name, ".prefab");
}

}  // namespace

std::string AssetUtility::EffectQualityLevelName() {
    switch (GameEntry::Setting().GetInt(Constant::Setting::EffectQualityLevel, 2)) {
        case 1:
            return "_l";
        case 2:
            return "_m";
        case 3:
            return "_h";
        default:
            return "";
    }
}

std::string AssetUtility::Character::GetCharacterPath(Text name) {
    return InShared("Prefabs/CharacterPrefab/" + name + ".prefab");
}
std::string AssetUtility::Character::GetCharacterMatPath(Text name) {
    return InShared("CharacterResources/" + name + ".mat");
}

std::string AssetUtility::Effect::GetEffectPrefabPath(Text effectName) {
    return EffectPath(effectName);
}
std::string AssetUtility::Effect::GetBeHitEffectPrefabPath(Text effectName, bool crit) {
    if (!effectName.empty()) return EffectPath(effectName);
    return EffectPath(crit ? "CommonEffect/Effect_Common_Crit" : "CommonEffect/Effect_Common_Hit");
}

std::string AssetUtility::Entity::GetEntityAsset(Text group, Text name) {
    return InGroup(group, "EntityPrefabs/", name, ".prefab");
}
std::string AssetUtility::Entity::GetCharacterMatPath(Text name) {
    return Character::GetCharacterMatPath(name);
}
std::string AssetUtility::Entity::GetUIEntityAsset(Text name) {
    return InGroup("MurvexHotfix", "Prefabs/", name, ".prefab");
}

std::string AssetUtility::Scene::GetSceneAsset(Text group, Text name) {
    return InGroup(group, "Scenes/", name, ".scene");
}
std::string AssetUtility::Scene::GetTempSceneAsset(Text name) {
    return "Assets/Zorv/Environment/Scenes/" + name + ".scene";
}
std::string AssetUtility::Scene::GetSceneUnitAsset(Text name) {
    return InShared("Prefabs/" + name + ".prefab");
}

std::string AssetUtility::Sound::GetMusicAsset(Text group, Text name) {
    return SoundPath(group, name, ".mp3", ".wav");
}
std::string AssetUtility::Sound::GetUISoundAsset(Text group, Text name) {
    return SoundPath(group, name, ".wav", ".mp3");
}
std::string AssetUtility::Sound::GetSoundAsset(Text group, Text name) {
    return SoundPath(group, name, ".wav", ".mp3");
}

std::string AssetUtility::UI::GetUIFormAsset(const ConstantUI::UIFormInfo& info) {
    std::string folder = info.AssetName;
    for (std::size_t at; (at = folder.find("Form")) != std::string::npos;) folder.erase(at, 4);
    return FormPath(info.ModuleName, folder, info.AssetName);
}
std::string AssetUtility::UI::GetUISubFormAsset(const ConstantUI::UIFormInfo& info) {
    const std::size_t dash = info.AssetName.find('_');
    if (dash != std::string::npos) return FormPath(info.ModuleName, info.AssetName.substr(0, dash), info.AssetName);
    boot::Logger::Error("UISubForm prefab wrong name.It should be [UIxxx_xxxSubForm]");
    return "";
}
std::string AssetUtility::UI::GetUIComSubFormAsset(const ConstantUI::UIFormInfo& info) {
    return FormPath(info.ModuleName, "UISub", info.AssetName);
}
std::string AssetUtility::UI::GetUIPrefabAsset(Text name) {
    return InBusiness("UI/UIPrefabs/", name, ".prefab");
}
std::string AssetUtility::UI::GetAsyncItemsAsset(Text name) {
    return InBusiness("UI/UIPrefabs/AsyncItems/", name, ".prefab");
}
std::string AssetUtility::UI::GetPixelHealDamageNumbersAsset() {
    return PrefabNumbers("PixelHeal");
}
std::string AssetUtility::UI::GetPixelGoldAsset() {
    return PrefabNumbers("PixelGold");
}
std::string AssetUtility::UI::GetPixelUIDamageNumbersAsset() {
    return PrefabNumbers("PixelTextUI");
}
std::string AssetUtility::UI::GetSpritePathInUISprites(Text group, Text folder, Text name) {
    return GetSpritePathInUISprites(group, folder + "/" + name);
}
std::string AssetUtility::UI::GetSpritePathInUISprites(Text group, Text name) {
    return InGroup(group, "UI/UIArt/UISprites/", name, ".png");
}
std::string AssetUtility::UI::GetTexturePath(Text group, Text name) {
    return InGroup(group, "UI/UIArt/Texture/", name, ".png");
}
std::string AssetUtility::UI::GetRenderTexturePath(Text name) {
    return "Assets/Zorv/AssetsHotfix/UI/UIArt/Texture/" + name + ".renderTexture";
}
std::string AssetUtility::UI::GetSpriteCollectionPath(Text group, Text name) {
    return InGroup(group, "UI/UIArt/AtlasCollection/", name, ".asset");
}
std::string AssetUtility::UI::GetSpritePath(Text group, Text name, Text extension) {
    return InGroup(group, "UI/UIArt/Icon/", name, "." + extension);
}

std::string AssetUtility::Video::GetMediaReference(Text name) {
    return InBusiness("Video/", name, ".asset");
}

std::string AssetUtility::Weapon::GetWeaponAsset(Text name) {
    return InShared("Prefabs/WeaponPrefab/" + name + ".prefab");
}
std::string AssetUtility::Weapon::GetBullletAsset(Text name) {
    return InShared("Prefabs/EffectPrefab/" + name + ".prefab");
}

}  // namespace runtime
