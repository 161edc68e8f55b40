#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/event/EventComponent.h"
#include "engine/scene/Object.h"

namespace engine {

/// Framework events of scenes; they arrive a frame after what they tell.
struct SceneLoaded : Event {
    std::string sceneAssetName;
    Value userData;
    void Clear() override { *this = {}; }
};
struct SceneLoadFailed : Event {
    std::string sceneAssetName, message;
    Value userData;
    void Clear() override { *this = {}; }
};
struct SceneLoadProgress : Event {
    std::string sceneAssetName;
    float progress = 0;  ///< up to 1
    Value userData;
    void Clear() override { *this = {}; }
};

/// A loaded scene, on the object that holds all of it. Flows started inside its `WhileAlive()` end with the scene.
class Scene : public Component {
public:
    /// The bare name, "MainScene".
    const std::string& Name() const { return Owner().Name(); }
    const std::vector<std::unique_ptr<Object>>& RootObjects() const { return Owner().Children(); }
};

/// Loads and unloads scenes: layouts that stand beside each other in the world. Names are paths of assets, as
/// `AssetUtility::Scene` builds them.
class SceneComponent : public FrameworkComponent {
public:
    /// Takes place in a later frame. A scene that is loading or loaded isn't loaded again: one event tells all who
    /// asked for it. One that can't be loaded is told as `SceneLoadFailed` and in the log.
    void LoadScene(const std::string& sceneAssetName, int priority = 0, Value userData = {});
    /// Takes place in the next frame. Throws when the scene isn't loaded, or is being unloaded already.
    void UnloadScene(const std::string& sceneAssetName, const Value& userData = {});

    bool SceneIsLoaded(const std::string& sceneAssetName) const;
    bool SceneIsLoading(const std::string& sceneAssetName) const;
    bool SceneIsUnloading(const std::string& sceneAssetName) const;
    /// In the order in which they were loaded. One that is being unloaded is in both lists.
    std::vector<std::string> GetLoadedSceneAssetNames() const;
    std::vector<std::string> GetLoadingSceneAssetNames() const { return m_Loading; }
    std::vector<std::string> GetUnloadingSceneAssetNames() const { return m_Unloading; }

    /// By its bare name or its asset; null when it isn't loaded.
    Scene* GetScene(const std::string& name) const;

private:
    struct Loaded {
        std::string assetName;
        std::shared_ptr<Shared> asset;
        Ref<Scene> scene;
    };

    void Make(const std::string& sceneAssetName, const std::shared_ptr<Shared>& asset, const Value& userData);
    void Unload(const std::string& sceneAssetName);
    void TellLoaded(const std::string& sceneAssetName, const Value& userData);
    void TellFailure(const std::string& sceneAssetName, const std::string& message, const Value& userData);

    std::vector<Loaded> m_Loaded;
    std::vector<std::string> m_Loading, m_Unloading;
};

}  // namespace engine
