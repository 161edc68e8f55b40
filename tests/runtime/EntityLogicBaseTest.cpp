/*
 * Checks how an entity takes its place from its data, how its logic is used again for later
 * entities, and how waits for entities and scenes end. The fixture adds one prefab under the path
 * that the data lead to and subscribes the awaitable extensions before a test shows anything. From
 * then on the tests show, hide and close entities and play frames in between.
 */
#include "runtime/scene/EntityLogicBase.h"

#include <gmock/gmock.h>

#include "engine/assets/ResourceComponent.h"
#include "engine/ui/Layouts.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/scene/EntityComponentExtension.h"
#include "runtime/time/AwaitableExtensions.h"
#include "support/AppTest.h"

using namespace runtime;
using engine::On;
using testing::ElementsAre;

namespace {

struct Hero : EntityLogicBase {
    // Lets a test make the entity close itself.
    void Leave() { Close(); }
};

class EntityLogicBaseTest : public tests::AppTest {
protected:
    EntityLogicBaseTest() {
        engine::Get<engine::Layouts>().Add("Hero", "<object name=\"Hero\"/>");
        // The path has to fit what is built from the group and name in Data, or the entity
        // wouldn't be found.
        GameEntry::Resource().Index().Add("Assets/Zorv/AssetsHotfix/BusinessAssets/EntityPrefabs/Hero.prefab",
                                          [] { return engine::Get<engine::Layouts>().Get("Hero"); });
        AwaitableExtensions::SubscribeEvent();
    }
    // Each call makes new data at (1, 2, 0), so a move of one entity doesn't reach the data of the
    // next.
    static std::shared_ptr<EntityData> Data(int id, const std::string& name = "Hero") {
        auto data = std::make_shared<EntityData>(id, 7, "BusinessAssets", name);
        data->Position = {1, 2, 0};
        return data;
    }
    auto Show(const std::shared_ptr<EntityData>& data) {
        return AwaitableExtensions::ShowEntityAsync(GameEntry::Entity(), engine::EntityLogicType::Of<Hero>(), "Player",
                                                    0, data);
    }
};

}  // namespace

TEST_F(EntityLogicBaseTest, AnEntityStandsWhereItsDataSay) {
    std::vector<int> announced;
    // Collects the ids that are announced. The first showing, 10000, isn't among them; the two
    // that use the hero again are.
    GameEntry::Messenger().RegisterEvent(EventName::EVENT_CS_PRELOAD_SUCCESS, On([&](const engine::Value& id) {
                                             announced.push_back(id.As<int>());
                                             return engine::Value();
                                         }));
    const auto data = Data(10000);
    const auto shown = Show(data);
    Frames(2);
    ASSERT_TRUE(shown.Done());
    const auto hero = EntityComponentExtension::GetGameEntity(GameEntry::Entity(), 10000);
    ASSERT_TRUE(hero);
    EXPECT_EQ(&hero->Entity(), shown.Result().Get());
    EXPECT_EQ(hero->EntityGrouName, "Player");
    EXPECT_EQ(hero->Owner().Position(), (engine::Vector3{1, 2, 0}));
    hero->UpdateLocalPos({3, 0, 0});
    // A move is written back into the data, which the test still shares with the entity.
    EXPECT_EQ(data->Position.x, 3);

    // Again, and without data of its kind: it stays where it was.
    static_cast<Hero*>(hero)->Leave();
    EXPECT_FALSE(GameEntry::Entity().HasEntity(10000));
    EntityComponentExtension::ShowEntity<Hero>(GameEntry::Entity(), "Player", 0, Data(10001));
    // The pointer from the first showing is still good, as the closed hero is taken again, and
    // that without a frame. Its new data put it back from x = 3 to x = 1.
    EXPECT_EQ(hero->Id(), 10001);
    EXPECT_EQ(hero->Owner().Position().x, 1);
    hero->UpdateLocalPos({3, 0, 0});
    static_cast<Hero*>(hero)->Leave();
    // The user data are a plain string here, so there is no position to take, and the hero stays
    // at the x = 3 it was moved to before it closed.
    GameEntry::Entity().ShowEntity<Hero>(10002, "Assets/Zorv/AssetsHotfix/BusinessAssets/EntityPrefabs/Hero.prefab",
                                         "Player", 0, "no data");
    EXPECT_EQ(hero->Owner().Position().x, 3);
    EXPECT_THAT(announced, ElementsAre(10001, 10002));
}

TEST_F(EntityLogicBaseTest, WhoWaitsForAnEntityOrASceneIsAnswered) {
    auto& entities = GameEntry::Entity();
    const auto missing = Show(Data(1, "Nobody")), hidden = Show(Data(2)), shown = Show(Data(3));
    // Id 3 is still loading, and a second request for it throws from the call itself instead of
    // failing a task.
    EXPECT_THROW((void)Show(Data(3)), engine::InvalidOperation);
    // Hidden before it has loaded: its wait ends with an empty result, whereas the prefab that
    // doesn't exist makes its task fail.
    entities.HideEntity(2);
    const int known = EntityComponentExtension::GenEntityId();
    EXPECT_EQ(EntityComponentExtension::GenEntityId(), known + 1);

    GameEntry::Resource().Index().Add("Town.scene", [] { return engine::Get<engine::Layouts>().Get("Hero"); });
    auto& scenes = GameEntry::Scene();
    // The second wait starts while the scene is still loading for the first, and both have to be
    // answered.
    const auto first = AwaitableExtensions::LoadSceneAsync(scenes, "Town.scene"),
               second = AwaitableExtensions::LoadSceneAsync(scenes, "Town.scene"),
               nowhere = AwaitableExtensions::LoadSceneAsync(scenes, "Nowhere.scene");
    Frames(2);
    EXPECT_TRUE(missing.Failed());
    EXPECT_FALSE(hidden.Result());
    EXPECT_TRUE(shown.Result());
    EXPECT_TRUE(first.Result() && second.Result());
    EXPECT_TRUE(nowhere.Failed());
    // The scene is loaded by now, and waiting for it again must still come to an end.
    const auto again = AwaitableExtensions::LoadSceneAsync(scenes, "Town.scene");
    Frames(1);
    EXPECT_TRUE(again.Done()) << "a scene that is there";
}
