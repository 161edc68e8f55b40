#pragma once

#include <string>

namespace boot {

/// Where the boot layer's own assets lie; the game's have an `AssetUtility` of their own.
struct AssetUtility {
    struct UI {
        static std::string GetUIFormAsset(const std::string& assetName);
        static std::string GetSpritePath(const std::string& spriteName);
        static std::string GetSpriteCollectionPath(const std::string& collectionName);
        static std::string GetTexturePath(const std::string& textureName);
        static std::string GetRenderTexturePath(const std::string& textureName);
    };
};

}  // namespace boot
