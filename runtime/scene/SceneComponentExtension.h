#pragma once

#include <string>

#include "engine/core/Flow.h"
#include "engine/scene/SceneComponent.h"

namespace runtime {

struct SceneComponentExtension {
    /// Ends once the scene is gone, a frame later at the earliest. Fails when it can't be unloaded.
    static engine::Task<> UnloadSceneAsync(std::string sceneAssetName);
    /// A scene of the folder for tries.
    static void LoadSceneEx(engine::SceneComponent& sceneComponent, const std::string& sceneName, int priority = 0,
                            const engine::Value& userData = {});
};

}  // namespace runtime
