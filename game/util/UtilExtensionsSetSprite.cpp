#include "game/util/UtilExtensionsSetSprite.h"

#include "boot/log/Logger.h"
#include "config/Tables.h"
#include "config/tables/MainlineTables.h"
#include "engine/text/LocalizationComponent.h"
#include "game/Game.h"
#include "game/battle/heroes/ItemDataConfigExt.h"
#include "runtime/assets/SpriteCollectionComponent.h"
#include "runtime/constants/AssetUtility.h"
#include "runtime/constants/BusinessConstants.h"
#include "runtime/entry/GameEntry.h"

namespace game {

using boot::Logger;
using engine::Picture;
using runtime::GameEntry;
using runtime::SetSpriteExtensions;

namespace {

/// False when the table of short names doesn't know it.
bool SetFromAtlas(Picture& image, const std::string& name, std::function<void()> done = nullptr) {
    const auto* names = GameEntry::AddressableRes();
    const auto* info = names ? names->GetAddressableResInfo(runtime::EAddressableResGroup::Atlas, name) : nullptr;
    if (!info) return false;
    SetSpriteExtensions::SetSprite(image, info->SpriteCollectionPath, info->ResPath, std::move(done));
    return true;
}

void SetFromCollection(Picture& image, const std::string& collection, const std::string& name) {
    using UI = runtime::AssetUtility::UI;
    constexpr const char* group = runtime::BusinessConstants::AssetGroupName::BusinessAssets;
    SetSpriteExtensions::SetSpriteAsync(image, UI::GetSpriteCollectionPath(group, collection),
                                        UI::GetSpritePath(group, collection + "/" + name, "png"));
}

}  // namespace

void UtilExtensionsSetSprite::SetSpriteByPrefix(Picture& image, const std::string& spriteName,
                                                std::function<void()> loadSpriteSuccess) {
    if (spriteName.empty()) {
        Logger::Error("设置Icon失败！资源名为空！");
        return;
    }
    if (SetFromAtlas(image, spriteName, loadSpriteSuccess)) return;
    const auto sprite = ItemDataConfigExt::ReplaceCharacterSprite(spriteName);
    if (!sprite) {
        Logger::Error("设置Icon失败！找不到资源：" + spriteName);
        if (!image.Shown()) image.Show(spriteName);
        return;
    }
    image.Show(sprite);
    if (loadSpriteSuccess) loadSpriteSuccess();
}

void UtilExtensionsSetSprite::SetGameSprite(Picture& image, const std::string& spriteName) {
    if (!SetFromAtlas(image, spriteName)) SetFromCollection(image, "GameResImages", spriteName);
}

void UtilExtensionsSetSprite::SetLocalizationSprite(Picture& image, const std::string& spriteName) {
    SetFromCollection(image, "Localization", spriteName + "_" + NameOf(GameEntry::Localization().Language));
}

std::string UtilExtensionsSetSprite::GetPathMapString(const std::string& pathName) {
    const auto* row = Tables().TbPathMap->GetOrDefault(pathName);
    return row && !row->PathName.empty() ? row->PathName : pathName;
}

}  // namespace game
