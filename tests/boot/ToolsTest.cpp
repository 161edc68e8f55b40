/*
 * Checks three helpers of the scene: the single instance of GameEntryMain, the filling of marked
 * component fields, and objects that survive the scene they were created in. Each test makes its
 * own Application, so objects of one test can't be found by another.
 */
#include <gmock/gmock.h>

#include "boot/launch/GameEntryMain.h"
#include "boot/util/DontDestoryGameObject.h"
#include "boot/util/GetComponentInjection.h"

using namespace boot;
using engine::Object;

namespace {

struct Picture : engine::Component {};

struct Panel : engine::Component, HasMarkedFields {
    engine::Ref<Picture> own, any, named, missing;

    // Pairs each field with the place to look for it; the text names the object and is left empty
    // where no name is needed.
    std::vector<MarkedField> MarkedFields() override {
        return {{{GetComponentFrom::Self, ""}, own},
                {{GetComponentFrom::SceneObject, ""}, any},
                {{GetComponentFrom::TargetGameObject, "Logo"}, named},
                {{GetComponentFrom::TargetGameObject, "Nothing"}, missing}};
    }
};

}  // namespace

TEST(SingletonMonoTest, ThereIsOne) {
    engine::Application app({});
    // GetInstance only looks and may return null, while Instance creates the object, named after
    // its type, when there is none.
    EXPECT_EQ(GameEntryMain::GetInstance(), nullptr);
    GameEntryMain& first = GameEntryMain::Instance();
    Object::Create("another").Add<GameEntryMain>();
    EXPECT_EQ(&GameEntryMain::Instance(), &first);
    EXPECT_EQ(first.Owner().Name(), "GameEntryMain");
    GameEntryMain::OnClear();
    EXPECT_EQ(GameEntryMain::GetInstance(), nullptr);
    EXPECT_EQ(Object::FindInScenes("GameEntryMain"), nullptr);
}

TEST(GetComponentInjectionTest, FillsMarkedFields) {
    engine::Application app({});
    Picture& first = Object::Create("First").Add<Picture>();
    Picture& logo = Object::Create("Logo").Add<Picture>();
    Panel& panel = Object::Create("Panel").Add<Panel>();
    // Both fields start filled, so the later nulls prove that a failed search clears a field
    // instead of keeping the old value.
    panel.own = panel.missing = &first;
    GetComponentInjection::InjectScriptReferences();
    EXPECT_EQ(panel.own, nullptr) << "the object has no picture";
    EXPECT_EQ(panel.any, &first);
    // Fields that name a target object wait for the second pass, InjectGameObjectReferences.
    EXPECT_EQ(panel.named, nullptr);
    GetComponentInjection::InjectGameObjectReferences();
    EXPECT_EQ(panel.named, &logo);
    EXPECT_EQ(panel.missing, nullptr);
}

TEST(DontDestoryGameObjectTest, OutlivesItsScene) {
    engine::Application app({});
    Object& scene = Object::Create("scene");
    const engine::Ref<Object> kept = &Object::Create("kept", &scene);
    kept->Add<DontDestoryGameObject>();
    // The component gets one frame to act before the parent scene is destroyed.
    app.Frame();
    scene.Destroy();
    EXPECT_TRUE(kept);
}
