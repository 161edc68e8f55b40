/*
 * Checks the paths that are put together for effects and sprites. An effect's path depends on the
 * quality setting and on which variants the resource index knows, while the sprite paths are made
 * from their arguments alone.
 */
#include "runtime/constants/AssetUtility.h"

#include <gtest/gtest.h>

#include "engine/assets/ResourceComponent.h"
#include "engine/core/Application.h"
#include "engine/files/SettingComponent.h"
#include "runtime/constants/Constant.h"
#include "runtime/entry/GameEntry.h"

using namespace runtime;

TEST(AssetUtilityTest, EffectsAreThoseOfThePlayersQuality) {
    engine::Application app({});
    auto& index = GameEntry::Resource().Index();
    const std::string folder = "Assets/Asset/Prefabs/EffectPrefab/";
    // Only these variants are known. Their loaders return nothing, as the index is asked for names
    // and no asset is loaded.
    for (const char* name : {"Fire_m", "Fire_h", "CommonEffect/Effect_Common_Crit_h"}) {
        index.Add(folder + name + ".prefab", [] { return nullptr; });
    }
    struct Case {
        int quality;
        const char *name, *path;
        bool crit = false;
    };
    // At quality 3 "Fire" becomes "Fire_h", while the common hit effect has no such variant and
    // keeps its plain path. The critical one is known only with "_h", so quality 2 gets the plain
    // path too.
    for (const Case& each :
         {Case{0, "Fire", "Fire_m"},  // never set
          Case{1, "Fire", "Fire"}, Case{3, "Fire", "Fire_h"}, Case{4, "Fire", "Fire"},
          Case{3, "", "CommonEffect/Effect_Common_Crit_h", true}, Case{2, "", "CommonEffect/Effect_Common_Crit", true},
          Case{3, "", "CommonEffect/Effect_Common_Hit"}}) {
        // The setting stays from case to case, so the one for a player who never chose has to come
        // first.
        if (each.quality) GameEntry::Setting().SetInt(Constant::Setting::EffectQualityLevel, each.quality);
        EXPECT_EQ(AssetUtility::Effect::GetBeHitEffectPrefabPath(each.name, each.crit), folder + each.path + ".prefab")
            << each.quality;
    }
}

TEST(AssetUtilityTest, SpritesHaveTheirKeysBesideTheirCollections) {
    const std::string art = "Assets/Zorv/AssetsHotfix/BusinessAssets/UI/UIArt/";
    EXPECT_EQ(AssetUtility::UI::GetSpriteCollectionPath("BusinessAssets", "GameResImages"),
              art + "AtlasCollection/GameResImages.asset");
    EXPECT_EQ(AssetUtility::UI::GetSpritePath("BusinessAssets", "GameResImages/Shop", "png"),
              art + "Icon/GameResImages/Shop.png");
    EXPECT_EQ(AssetUtility::UI::GetSpritePathInUISprites("BusinessAssets", "Map", "road"),
              art + "UISprites/Map/road.png");
}
