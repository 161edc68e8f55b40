/*
 * Follows scenes through loading, standing side by side and unloading. The fixture makes two
 * scenes from layouts in memory and notes the events about them in heard. Requests take effect in
 * later frames, so the test checks the state in between, runs frames and then compares what was
 * heard. It also ties a task to a scene to see that it ends with it.
 */
#include "engine/scene/SceneComponent.h"

#include <gmock/gmock.h>

#include "engine/assets/ResourceComponent.h"
#include "engine/core/Flow.h"
#include "engine/ui/Layouts.h"
#include "support/AppTest.h"

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class SceneTest : public tests::AppTest {
protected:
    SceneTest() {
        for (const std::string name : {"MainScene", "BattleScene"}) {
            // Both scenes contain an object called Points, so a search by that name has two
            // candidates. The outer object does not count as a root of the scene, only its two
            // children do.
            Get<Layouts>().Add(name, "<object name=\"" + name + "\"><object name=\"Points\"/><object/></object>");
            Get<ResourceComponent>().Index().Add(name + ".scene", [name] { return Get<Layouts>().Get(name); });
        }
        auto& events = Get<EventComponent>();
        events.Subscribe<SceneLoaded>(On([this](const Value&, const std::shared_ptr<SceneLoaded>& event) {
            heard.push_back(event->sceneAssetName);
        }));
        events.Subscribe<SceneLoadFailed>(On([this](const Value&, const std::shared_ptr<SceneLoadFailed>& event) {
            heard.push_back("no " + event->sceneAssetName);
        }));
    }

    SceneComponent& scenes = Get<SceneComponent>();
    std::vector<std::string> heard;
};

// Writes through a reference after a delay, so the flag has to outlive the task.
Task<> Set(bool& done) {
    co_await Delay(100);
    done = true;
}

}  // namespace

TEST_F(SceneTest, ScenesStandBesideEachOtherUntilTheyAreUnloaded) {
    scenes.LoadScene("MainScene.scene");
    // Asking again while the scene is loading adds no second load: one event is heard for both
    // requests.
    scenes.LoadScene("MainScene.scene");
    scenes.LoadScene("BattleScene.scene");
    scenes.LoadScene("Nowhere.scene");
    EXPECT_TRUE(scenes.SceneIsLoading("MainScene.scene"));
    EXPECT_THAT(scenes.GetLoadedSceneAssetNames(), IsEmpty());
    // A scene that is still loading cannot be unloaded.
    EXPECT_THROW(scenes.UnloadScene("MainScene.scene"), InvalidOperation);
    Frames(2);
    EXPECT_THAT(std::exchange(heard, {}), ElementsAre("MainScene.scene", "BattleScene.scene", "no Nowhere.scene"));
    EXPECT_THAT(scenes.GetLoadedSceneAssetNames(), ElementsAre("MainScene.scene", "BattleScene.scene"));
    EXPECT_THAT(scenes.GetLoadingSceneAssetNames(), IsEmpty());
    scenes.LoadScene("MainScene.scene");  // it is there: only told again
    Frames(1);
    EXPECT_THAT(std::exchange(heard, {}), ElementsAre("MainScene.scene"));

    Scene* battle = scenes.GetScene("BattleScene");
    ASSERT_TRUE(battle);
    EXPECT_EQ(battle->RootObjects().size(), 2);
    // Both scenes have such an object; the one from the scene loaded first is found.
    EXPECT_EQ(Object::FindInScenes("Points"), scenes.GetScene("MainScene.scene")->RootObjects().front().get());

    bool done = false;
    {
        // Work detached inside this block belongs to the scene and is dropped when the scene goes,
        // which is why done stays false.
        const Scope::Use inside(battle->WhileAlive());
        Detach(Set(done));
    }
    scenes.UnloadScene("BattleScene.scene");
    EXPECT_THROW(scenes.UnloadScene("BattleScene.scene"), InvalidOperation);
    EXPECT_THAT(scenes.GetUnloadingSceneAssetNames(), ElementsAre("BattleScene.scene"));
    // Allowed although the old scene is still unloading; one event comes when the new one stands.
    scenes.LoadScene("BattleScene.scene");  // anew, once the old one is gone
    Frames(2);
    EXPECT_THAT(heard, ElementsAre("BattleScene.scene"));
    EXPECT_THAT(scenes.GetUnloadingSceneAssetNames(), IsEmpty());
    // Gives the delayed task time in which it would have set the flag.
    Frames(10);
    EXPECT_FALSE(done);
    scenes.UnloadScene("BattleScene.scene");
    scenes.UnloadScene("MainScene.scene");
    Frames(1);
    EXPECT_EQ(Object::FindInScenes("Points"), nullptr);
}
