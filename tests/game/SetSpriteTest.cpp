/*
 * Checks that a picture given a name ends up with the right sprite, that names can be mapped to
 * paths, and that a loaded figure is scaled and sorted above its form. The fixture registers the
 * figure art, starts the entry without modules and runs a frame. The sprite tests then set a name
 * on one shared image and read back what it shows.
 */
#include "game/util/UtilExtensionsSetSprite.h"

#include <gmock/gmock.h>

#include "config/ConfigComponent.h"
#include "config/MakeTables.h"
#include "engine/art/FigureAssets.h"
#include "engine/art/Puppet.h"
#include "engine/assets/ResourceComponent.h"
#include "engine/core/Application.h"
#include "engine/text/LocalizationComponent.h"
#include "engine/ui/Canvas.h"
#include "game/util/Util.h"
#include "runtime/assets/AddressableRes.h"
#include "runtime/assets/SpriteCollectionComponent.h"
#include "runtime/entry/GameEntry.h"

using namespace game;
using engine::Object;
using runtime::GameEntry;
using Sprites = UtilExtensionsSetSprite;

namespace {

class SetSpriteTest : public testing::Test {
protected:
    // The members app and image are built before this body runs, so the engine already exists when
    // the assets are registered.
    SetSpriteTest() {
        engine::AddFigureAssets("Assets/Zorv/AssetsHotfix/BusinessAssets/Drovel/Drovel_Units");
        engine::Get<runtime::SpriteCollectionComponent>();
        engine::Detach(GameEntry::Entrance({}));  // for the table of names; without modules nothing else begins
        app.Frame();
    }
    engine::Application app{{}};
    engine::Picture& image = Object::Create("image").Add<engine::Picture>();
    // Runs a frame first, so a sprite that was just asked for can arrive. With no sprite it
    // returns the key, which shows what was looked for.
    std::string Shown() {
        app.Frame();
        return image.Shown() ? image.Shown()->name : "no sprite " + image.Key();
    }
};

}  // namespace

TEST_F(SetSpriteTest, NamesOfCodeAndTablesFindTheirDrawings) {
    ASSERT_TRUE(GameEntry::AddressableRes());
    Sprites::SetSpriteByPrefix(image, "nobody_drew_this");
    EXPECT_EQ(Shown(), "no sprite nobody_drew_this");
    for (const char* name : {"icon_xiangong", "attackBg3", "coin", "icon.coin", "Transition_Boss", "PokerBack_1",
                             "portrait.imp", "route_icon_boss_s_gray", "HeroBg_Unlock"}) {
        Sprites::SetSpriteByPrefix(image, name);
        EXPECT_EQ(Shown(), name);
    }
    Sprites::SetSpriteByPrefix(image, "hair/party");
    EXPECT_NE(Shown(), "HeroBg_Unlock") << "a part of a figure";
    const std::string before = Shown();
    // A picture that already has a sprite keeps it when the new name is empty or unknown.
    for (const char* name : {"", "nobody_drew_this", "hair/nobody"}) {
        Sprites::SetSpriteByPrefix(image, name);
        EXPECT_EQ(Shown(), before) << name;
    }
    Sprites::SetGameSprite(image, "GameCubes/cube_3");
    EXPECT_EQ(Shown(), "cube_3");
    GameEntry::Localization().Language = engine::Language::English;
    // The current language is appended to the name: Shop becomes Shop_English.
    Sprites::SetLocalizationSprite(image, "Shop");
    EXPECT_EQ(Shown(), "Shop_English");
}

TEST_F(SetSpriteTest, NamesMayStandForPaths) {
    // A row whose path is - gives back the name itself, just as a name without a row does.
    engine::Get<config::ConfigComponent>().Tables = MakeTables(R"(
[TbPathMap: PathName]
hat hair/party
same -
)");
    EXPECT_EQ(Sprites::GetPathMapString("hat"), "hair/party");
    EXPECT_EQ(Sprites::GetPathMapString("same"), "same");
    EXPECT_EQ(Sprites::GetPathMapString("unknown"), "unknown");
}

TEST_F(SetSpriteTest, FiguresStandAboveTheirForm) {
    Object &form = Object::Create("form"), &place = Object::Create("place", &form);
    form.Add<engine::Canvas>();
    // The missing figure fails its own task and leaves the other load alone.
    const auto figure = Util::LoadDrovelPrefab("imp", &place, 200, &form),
               nobody = Util::LoadDrovelPrefab("nobody", &place, 200);
    app.Frame();
    EXPECT_TRUE(nobody.Failed());
    const engine::Ref<Object> made = figure.Result();
    ASSERT_TRUE(made);
    EXPECT_EQ(made->Scale().x, 200);
    EXPECT_EQ(made->Get<engine::SortingGroup>()->order, 1);
    EXPECT_EQ(made->Children().front()->layer, "UI");
}
