/*
 * Checks that ProcedureBase::UnloadAllResources clears scenes and entities, including those whose
 * loading or unloading is still under way.
 */
#include "boot/procedures/ProcedureBase.h"

#include <gtest/gtest.h>

#include "boot/launch/GameEntryMain.h"
#include "engine/assets/ResourceComponent.h"
#include "engine/core/Application.h"
#include "engine/entity/EntityComponent.h"
#include "engine/scene/SceneComponent.h"
#include "engine/ui/Layouts.h"

using boot::GameEntryMain;

TEST(ProcedureBaseTest, NothingStaysBehind) {
    engine::Application app({});
    auto& resources = GameEntryMain::Resource();
    for (const char* name : {"a.scene", "b.scene", "c.prefab"}) {
        resources.Index().Add(name, [] { return engine::Get<engine::Layouts>().Read("<object/>", "test"); });
    }
    auto& scenes = GameEntryMain::Scene();
    auto& entities = GameEntryMain::Entity();
    scenes.LoadScene("a.scene");
    scenes.LoadScene("b.scene");
    entities.ShowEntity<engine::EntityLogic>(1, "c.prefab", "Battle");
    app.Frame();
    // No frame runs after these two calls, so the procedure starts with a scene just told to
    // unload and entity 2 still loading, beside the settled scene b and entity 1.
    scenes.UnloadScene("a.scene");
    entities.ShowEntity<engine::EntityLogic>(2, "c.prefab", "Battle");

    boot::ProcedureBase procedure;
    procedure.UnloadAllResources();
    EXPECT_FALSE(entities.HasEntity(1) || entities.IsLoadingEntity(2));
    // Entities are gone at once, but scenes are checked only after two more frames.
    app.Frame();
    app.Frame();
    EXPECT_TRUE(scenes.GetLoadedSceneAssetNames().empty());
    // The count can reach zero only if no scene or entity still holds its asset.
    resources.UnloadUnused();
    EXPECT_EQ(resources.LoadedCount(), 0u);
}
