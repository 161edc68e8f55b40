/*
 * Dresses a puppet in the pictures that its items name, and checks which part wears what. The
 * fixture supplies a small item table, the figure assets and a RunOfTest that tells
 * ItemDataConfigExt which items were gained and whose rig to change. Plain pictures change at
 * once, while a whole new head is loaded and appears some frames later.
 */
#include <gtest/gtest.h>

#include "config/ConfigComponent.h"
#include "config/MakeTables.h"
#include "engine/art/FigureAssets.h"
#include "engine/assets/ResourceComponent.h"
#include "engine/core/Application.h"
#include "engine/ui/Layouts.h"
#include "game/battle/heroes/ItemDataConfigExt.h"

namespace {

using namespace engine;
using game::CampType;
using game::ItemDataConfigExt;

// Only the player has a rig. For the enemy the answer is null, so a change meant for him finds
// nothing to act on.
struct RunOfTest : game::BodySkinSource {
    std::vector<int> gained;
    Puppet* hero = nullptr;

    const std::vector<int>* GainedItems() const override { return &gained; }
    Puppet* Rig(CampType camp) const override { return camp == CampType::Player ? hero : nullptr; }
};

class BodySkinTest : public testing::Test {
protected:
    BodySkinTest() {
        // Row 4 names a picture that doesn't exist and row 5 a body part of None, so both must
        // leave the puppet as it is.
        Get<config::ConfigComponent>().Tables = MakeTables(R"(
[TBItem: BodyChange BodyResource]
1 Helmet  hair/party
2 WeaponL weapon/umbrella
3 Head    PumpkinHead
4 Cloak   back/nothing
5 None    hair/party
)");
        AddFigureAssets("Assets/Units/");
        run->hero = Puppet::Create("marlow").Get<Puppet>();
        ItemDataConfigExt::SetSource(run);
    }
    // The source is set on the class and would outlive the fixture. It is taken away while the
    // application still exists.
    ~BodySkinTest() override { ItemDataConfigExt::SetSource(nullptr); }

    std::string Worn(Slot slot) const { return run->hero->Part(slot)->Worn().drawing; }

    Application m_Application{{}};
    std::shared_ptr<RunOfTest> run = std::make_shared<RunOfTest>();
};

TEST_F(BodySkinTest, PutsPicturesOnTheirParts) {
    run->gained = {1, 2, 4, 5};
    ItemDataConfigExt::ReplacePlayerBodyByItemConfig();
    EXPECT_EQ(Worn(Slot::Hair), "hair.party");
    EXPECT_EQ(Worn(Slot::RearWeapon), "weapon.umbrella");
    EXPECT_EQ(Worn(Slot::Weapon), "weapon.cards") << "the other hand keeps what it has";
    EXPECT_EQ(Worn(Slot::Back), "back.coattail") << "a picture that is missing changes nothing";

    // These have no expectation of their own: a camp without a rig and an item without a row must
    // simply come back.
    ItemDataConfigExt::ReplaceCharacterBodyByItemCfgId(1, CampType::Enemy);
    ItemDataConfigExt::ReplaceCharacterBodyByItemCfgId(99, CampType::Player);
    // A path needs a folder and a name around its slash, as in hair/party. Anything less is
    // refused.
    for (const auto path : {"", "party", "/party", "hair/"})
        EXPECT_FALSE(ItemDataConfigExt::ReplaceCharacterSprite(path)) << path;
}

TEST_F(BodySkinTest, ShowsAnotherHeadWhileAnItemChangesIt) {
    // The prefab's file name is what row 3 has in its BodyResource column.
    Get<ResourceComponent>().Index().Add("Assets/Zorv/AssetsHotfix/BusinessAssets/EntityPrefabs/PumpkinHead.prefab",
                                         [] { return Get<Layouts>().Read(R"(<object name="Pumpkin"/>)", "pumpkin"); });
    Object& head = *run->hero->Owner().Find("UnitRoot/Root/BodySet/P_Body/HeadSet/P_Head");
    run->gained = {3, 1};
    ItemDataConfigExt::ReplacePlayerBodyByItemConfig();
    // The old head is hidden as soon as the change is asked for, before any frame has run. The new
    // one needs the frames below to load.
    EXPECT_FALSE(head.Find("Head")->IsActive());
    EXPECT_EQ(Worn(Slot::Hair), "hair.party") << "a hat still goes to its own place";
    for (int i = 0; i < 3; ++i) m_Application.Frame();
    EXPECT_TRUE(head.Find("HeadSkin/Pumpkin"));

    // Of two heads that are on their way, the later one stays.
    for (int i = 0; i < 2; ++i) ItemDataConfigExt::ReplaceCharacterBodyByItemCfgId(3, CampType::Player);
    for (int i = 0; i < 3; ++i) m_Application.Frame();
    // One child also means that the pumpkin from before is gone, not only the first of the two new
    // ones.
    EXPECT_EQ(head.Find("HeadSkin")->Children().size(), 1u);

    run->gained = {1};
    ItemDataConfigExt::ReplacePlayerBodyByItemConfig();
    // Without a head item his own head returns, and the place of the other one is switched off.
    EXPECT_TRUE(head.Find("Head")->IsActive());
    EXPECT_FALSE(head.Find("HeadSkin")->IsActive());
}

}  // namespace
