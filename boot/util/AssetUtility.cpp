/*
 * Builds asset paths from bare names by fixed patterns. Nothing here checks that an asset exists.
 */
#include "boot/util/AssetUtility.h"

#include <fmt/format.h>

namespace boot {

std::string AssetUtility::UI::GetUIFormAsset(const std::string& assetName) {
    std::string folder = assetName;
    // The folder is the name without any "Form", searched from the start again after each removal:
    // "LoginForm" gives "Login/LoginForm.prefab" below UIForms. The file itself keeps the full
    // name.
    for (std::size_t at; (at = folder.find("Form")) != std::string::npos;) folder.erase(at, 4);
    return fmt::format("Assets/Zorv/AssetsHotfix/UI/UIForms/{}/{}.prefab", folder, assetName);
}

std::string AssetUtility::UI::GetSpritePath(const std::string& spriteName) {
    return fmt::format("Assets/UITemp/{}.png", spriteName);
}

std::string AssetUtility::UI::GetSpriteCollectionPath(const std::string& collectionName) {
    return fmt::format("Assets/Zorv/Asset/UI/UIArt/AtlasCollection/{}.asset", collectionName);
}

std::string AssetUtility::UI::GetTexturePath(const std::string& textureName) {
    return fmt::format("Assets/Zorv/Asset/UI/UIArt/Texture/{}.png", textureName);
}

std::string AssetUtility::UI::GetRenderTexturePath(const std::string& textureName) {
    return fmt::format("Assets/Zorv/Asset/UI/UIArt/Texture/{}.renderTexture", textureName);
}

}  // namespace boot
