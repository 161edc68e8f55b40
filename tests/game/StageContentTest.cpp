// Whatever the tables and the code name for the stage is there: figures, movements, effects, places, sounds.
#include <fmt/format.h>
#include <gtest/gtest.h>

#include "config/Tables.h"
#include "config/tables/HeroTables.h"
#include "config/tables/ItemTables.h"
#include "config/tables/MonsterTables.h"
#include "config/tables/RuleTables.h"
#include "engine/art/Artwork.h"
#include "engine/assets/ResourceComponent.h"
#include "engine/core/Application.h"
#include "engine/motion/Animator.h"
#include "engine/sound/SoundComponent.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layouts.h"
#include "game/Game.h"
#include "game/battle/heroes/ItemDataConfigExt.h"
#include "game/battle/round/GameBattleLogicContant.h"
#include "runtime/constants/AssetUtility.h"
#include "runtime/constants/BusinessConstants.h"
#include "runtime/entry/GameEntry.h"
#include "support/StageShow.h"

using namespace runtime;
using game::GameBattleLogicContant;

namespace {

// Reads the game's real tables and looks up what they name. The members are built in order, so the
// application and the stage are up before the tables are fetched.
class StageContent : public testing::Test {
protected:
    // Expects rather than asserts, so one run reports everything that is missing. The second
    // argument tells which row or code asked for it.
    void Need(const std::string& path, const std::string& who) {
        EXPECT_TRUE(GameEntry::Resource().Exists(path)) << who << " wants " << path;
    }
    // An empty name means that the row has no figure, and passes.
    void NeedFigure(const std::string& name, const std::string& who) {
        if (!name.empty()) Need(BusinessConstants::Prefab::Drovel_UnitsPrefab + name + ".prefab", who);
    }
    static std::string EntityPath(const std::string& name) {
        return AssetUtility::Entity::GetEntityAsset("BusinessAssets", name);
    }

    engine::Application app{{}};
    tests::StageShow stage;
    const config::Tables& tables = game::Tables();
};

TEST_F(StageContent, Figures) {
    for (const auto* row : tables.TbMonster->DataList()) NeedFigure(row->ResourceName, "creature " + row->MonsterName);
    // A hero's row names two figures, and both must be there.
    for (const auto* row : tables.TbHero->DataList()) {
        NeedFigure(row->ResourceName, "hero " + row->HeroName);
        NeedFigure(row->CharImg, "hero " + row->HeroName);
    }
    for (const auto* row : tables.TbEnemy->DataList()) NeedFigure(row->CharImg, "enemy " + row->HeroName);
    for (const auto* row : tables.TbBuff->DataList()) NeedFigure(row->Unit, fmt::format("buff {}", row->Id));
    // These are named by code and not by a row, so the loops above can't find them.
    for (const char* name : {"Unit001", GameBattleLogicContant::ShadowSoldierResource}) NeedFigure(name, "the code");

    for (const auto* row : tables.TBItem->DataList()) {
        const std::string& name = row->BodyResource;
        // Items that change nothing on the body, or name no resource, have nothing to look up.
        if (row->BodyChange == config::BodyType::None || name.empty()) continue;
        // What is worn on the head is an entity of its own and is looked up as a file. For other
        // parts of the body the name must lead to a sprite that can replace the character's.
        if (row->BodyChange == config::BodyType::Head) {
            Need(EntityPath(name), fmt::format("item {}", row->Id));
        } else {
            EXPECT_TRUE(game::ItemDataConfigExt::ReplaceCharacterSprite(name)) << "item " << row->Id << ": " << name;
        }
    }
}

TEST_F(StageContent, Movements) {
    const auto& clips = *engine::Get<engine::Artwork>().Clips();
    // Goes through the members of the enumeration itself, so a newly added animation is checked
    // without a change here. An empty name means that it has no clip.
    for (const auto& member : NamesOf(config::SoldierAnimation{}).Members()) {
        const std::string name =
            GameBattleLogicContant::GetAnimNameBySoldierAnimation(static_cast<config::SoldierAnimation>(member.value));
        EXPECT_TRUE(name.empty() || clips.FindFor(name)) << name;
    }
    // Each card that is drawn waits for it.
    EXPECT_LE(clips.LengthOf("0_idle"), 0.3f);

    // Both controllers must know the same nine clips. The clips are found by name, so the spelling
    // here has to match the controllers, odd as some of it looks.
    for (const std::string name : {"HitController", "enemyskinHitController"}) {
        const auto hits = engine::Get<engine::ResourceComponent>().Need<engine::AnimationController>(
            BusinessConstants::AssetGroup::BusinessAssetsPath + ("UIArt/animation/" + name) + ".controller");
        for (const char* clip :
             {"hit", "impact", "dissapper", "undissapper", "death", "hologram", "dark", "select", "enemyskin"}) {
            EXPECT_TRUE(hits->FindFor(clip)) << name << " can't " << clip;
        }
    }
}

TEST_F(StageContent, Effects) {
    for (const auto* row : tables.TBEntity->DataList()) {
        const auto layout = engine::Get<engine::ResourceComponent>().Need<engine::Template>(EntityPath(row->AssetName));
        // The template is made into a real object, because the parts inside can be looked up only
        // there. It has to be destroyed on both ways out of the loop, or the objects would pile up
        // row by row.
        engine::Object& made = layout->Make(nullptr);
        // This part tells a large figure from an ordinary effect.
        const engine::Object* stand = made.Find("pos/scale/stand");
        if (!stand) {
            // An ordinary effect needs a way to end: a lifetime above 0 in its row, or the length
            // of its animation.
            EXPECT_TRUE(row->LifeTime > 0 || row->AutoReadAnimLifeTime) << row->AssetName << " would never end";
            made.Destroy();
            continue;
        }
        // One of the large figures behind the heroes
        const auto& moves = *stand->Get<engine::Animator>()->Controller();
        // A large figure is driven by the names of its movements, so each of the seven must be in
        // its controller.
        for (const char* name : {"birth", "idle", "attack", "vs", "vsloop", "vsend", "break"}) {
            EXPECT_TRUE(moves.Find(name)) << row->AssetName << " can't " << name;
        }
        // These parts are reached by their full path. Renaming or moving one inside the layout
        // breaks the lookup.
        for (const char* path : {"pos/scale/stand/vsend/vseffect", "eff/birth/teleportyelloworb",
                                 "eff/21attack/heavenseclipse", "eff/21attack/21p_strike"}) {
            EXPECT_TRUE(made.Find(path)) << row->AssetName << " has no " << path;
        }
        EXPECT_LE(moves.LengthOf("idle"), 0.3f) << "each fight waits for it";
        EXPECT_TRUE(made.Find("eff/21attack")->Get<engine::Canvas>()) << "strikes leave the figure and must be seen";
        made.Destroy();
    }
    // Ids written in code. GetOrDefault gives null for a missing row, which fails the check; an id
    // that code starts to use must be added here by hand.
    for (const int id : {7, 9, 12, 33, 35, 38, 40, 43}) EXPECT_TRUE(tables.TBEntity->GetOrDefault(id)) << id;

    namespace flights = BusinessConstants::EntityAsset::UIEffect;
    // These constants are whole paths already, unlike the entity names further down, which
    // EntityPath completes.
    for (const char* path : {flights::CoinTrail, flights::DiamondTrail, flights::PokerPoint, flights::CardWinEffect,
                             flights::CardLoseEffect, flights::RemainsExcute, flights::RemainsExcuteDebuff,
                             flights::SoldierExcuteCommon, flights::SoldierExcuteHelth, flights::SoldierExcuteDamage,
                             flights::SoldierExcuteAttackStrength, flights::DuelCardWinEffect}) {
        Need(path, "the code");
    }
    Need(AssetUtility::UI::GetPixelHealDamageNumbersAsset(), "the code");
    Need(AssetUtility::UI::GetPixelGoldAsset(), "the code");
    Need(AssetUtility::UI::GetPixelUIDamageNumbersAsset(), "the code");
    for (const char* name : {"Soldiers", "Hero"}) Need(EntityPath(name), "the code");
}

TEST_F(StageContent, PlacesAndSounds) {
    engine::Get<engine::SoundComponent>();  // knows under which endings sounds lie
    for (const auto* row : tables.TBScene->DataList()) {
        Need(AssetUtility::Scene::GetSceneAsset("BusinessAssets", row->AssetName), fmt::format("scene {}", row->Id));
    }
    // The group is part of the path, so a sound moved to another group in the table must move on
    // disk too.
    for (const auto* row : tables.TbSounds_Config->DataList()) {
        Need(AssetUtility::Sound::GetSoundAsset(row->GroupName, row->SoundName), fmt::format("sound {}", row->Id));
    }
    // A hand-kept list, like the entity ids above: the table can't tell which sounds are asked for
    // by number. The loop before checks that a row's file exists, this one that the row does.
    for (const int id :
         {20001, 20004, 20006, 20007, 20008, 20009, 20010, 20011, 20012, 20013, 20014, 30007, 30008, 30009,
          30011, 30013, 30016, 30017, 30021, 30023, 30024, 30025, 30026, 30027, 30028, 30029, 30030, 30031,
          30032, 30033, 30034, 30035, 30036, 30038, 30039, 30040, 30041, 10004, 10005, 10006}) {
        EXPECT_TRUE(tables.TbSounds_Config->GetOrDefault(id)) << "the code plays " << id;
    }
}

}  // namespace
