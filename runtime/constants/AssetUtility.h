#pragma once

#include <string>

#include "runtime/constants/ConstantUI.h"

namespace runtime {

/// Where the game's assets lie; the launch's have an `AssetUtility` of their own. Most lie in a folder for their group,
/// "BusinessAssets"; older art that all share lies under "Assets/Asset".
struct AssetUtility {
    /// What the name of an effect ends with, by the player's setting: "_l", "_m", "_h" or nothing.
    static std::string EffectQualityLevelName();
    static std::string CharacterSceneMatQualityLevelName() { return ""; }

    struct Character {
        static std::string GetCharacterPath(const std::string& characterModelName);
        static std::string GetCharacterMatPath(const std::string& matName);
    };

    /// For the player's quality if there is one, else the plain one, whether that exists or not.
    struct Effect {
        static std::string GetEffectPrefabPath(const std::string& effectName);
        /// Without a name, what all have in common for a hit or a critical one.
        static std::string GetBeHitEffectPrefabPath(const std::string& effectName, bool crit);
    };

    struct Entity {
        static std::string GetEntityAsset(const std::string& groupName, const std::string& entityModelName);
        static std::string GetCharacterMatPath(const std::string& entityMatName);
        static std::string GetUIEntityAsset(const std::string& modelName);
    };

    struct Scene {
        static std::string GetSceneAsset(const std::string& groupName, const std::string& sceneName);
        static std::string GetTempSceneAsset(const std::string& sceneName);
        static std::string GetSceneUnitAsset(const std::string& assetName);
    };

    /// Music is a ".mp3" if there is one, all others a ".wav"; else it is the other one, whether that exists or not.
    struct Sound {
        static std::string GetMusicAsset(const std::string& groupName, const std::string& assetName);
        static std::string GetUISoundAsset(const std::string& groupName, const std::string& assetName);
        static std::string GetSoundAsset(const std::string& groupName, const std::string& assetName);
    };

    struct UI {
        static std::string GetUIFormAsset(const ConstantUI::UIFormInfo& info);
        /// In the folder of the form that owns it, "UIShop_GoodsSubForm". Empty, with a line in the log, for a name
        /// that has no owner.
        static std::string GetUISubFormAsset(const ConstantUI::UIFormInfo& info);
        /// Of those that several forms use.
        static std::string GetUIComSubFormAsset(const ConstantUI::UIFormInfo& info);
        static std::string GetUIPrefabAsset(const std::string& uiPrefabName);
        static std::string GetAsyncItemsAsset(const std::string& asyncItemsName);
        static std::string GetPixelHealDamageNumbersAsset();
        static std::string GetPixelGoldAsset();
        static std::string GetPixelUIDamageNumbersAsset();
        static std::string GetSpritePathInUISprites(const std::string& groupName, const std::string& dirName,
                                                    const std::string& spriteName);
        static std::string GetSpritePathInUISprites(const std::string& groupName, const std::string& spriteName);
        static std::string GetTexturePath(const std::string& groupName, const std::string& textureName);
        static std::string GetRenderTexturePath(const std::string& textureName);
        /// A collection, and the key in it of one of its sprites.
        static std::string GetSpriteCollectionPath(const std::string& groupName, const std::string& collectionName);
        static std::string GetSpritePath(const std::string& groupName, const std::string& spriteName,
                                         const std::string& extension);
    };

    struct Video {
        static std::string GetMediaReference(const std::string& assetName);
    };

    struct Weapon {
        static std::string GetWeaponAsset(const std::string& assetName);
        static std::string GetBullletAsset(const std::string& assetName);
    };
};

}  // namespace runtime
