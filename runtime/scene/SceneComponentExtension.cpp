/*
 * Wraps the engine's scene component: one call can be awaited until a scene is gone, the other
 * builds the asset's path from a bare name.
 */
#include "runtime/scene/SceneComponentExtension.h"

#include "boot/launch/GameEntryMain.h"
#include "runtime/constants/AssetUtility.h"

namespace runtime {

// The name is taken by value because the coroutine still reads it after the caller's string may be
// gone.
engine::Task<> SceneComponentExtension::UnloadSceneAsync(std::string sceneAssetName) {
    engine::SceneComponent& scenes = boot::GameEntryMain::Scene();
    scenes.UnloadScene(sceneAssetName);
    co_await engine::NextFrame();
    while (scenes.SceneIsUnloading(sceneAssetName)) co_await engine::NextFrame();
}

void SceneComponentExtension::LoadSceneEx(engine::SceneComponent& sceneComponent, const std::string& sceneName,
                                          int priority, const engine::Value& userData) {
    sceneComponent.LoadScene(AssetUtility::Scene::GetTempSceneAsset(sceneName), priority, userData);
}

}  // namespace runtime
