#include "engine/scene/SceneComponent.h"

#include <algorithm>

#include "engine/assets/ResourceComponent.h"
#include "engine/core/Application.h"
#include "engine/core/Log.h"
#include "engine/ui/Layouts.h"

namespace engine {

void SceneComponent::LoadScene(const std::string& sceneAssetName, int priority, Value userData) {
    if (SceneIsLoading(sceneAssetName)) return;
    if (SceneIsLoaded(sceneAssetName) && !SceneIsUnloading(sceneAssetName)) {
        TellLoaded(sceneAssetName, userData);
        return;
    }
    m_Loading.push_back(sceneAssetName);
    const Ref<SceneComponent> self = this;
    ResourceComponent::Callbacks callbacks;
    callbacks.success = [self](const std::string& path, const std::shared_ptr<Shared>& asset, const Value& data) {
        if (self) self->Make(path, asset, data);
    };
    callbacks.failure = [self](const std::string& path, LoadStatus, const std::string& message, const Value& data) {
        if (self) self->TellFailure(path, message, data);
    };
    engine::Get<ResourceComponent>().Load(sceneAssetName, std::move(callbacks), std::move(userData), priority,
                                          &typeid(Template));
}

void SceneComponent::Make(const std::string& sceneAssetName, const std::shared_ptr<Shared>& asset,
                          const Value& userData) {
    try {
        const auto layout = std::dynamic_pointer_cast<Template>(asset);
        if (!layout) throw Error("it is no layout");
        const Scope::Use inside(Application::The().Program());
        Object& top = layout->Make(nullptr);
        m_Loaded.push_back({sceneAssetName, asset, &top.Add<Scene>()});
    } catch (const std::exception& why) {
        engine::Get<ResourceComponent>().Unload(asset);
        TellFailure(sceneAssetName, why.what(), userData);
        return;
    }
    std::erase(m_Loading, sceneAssetName);
    auto event = ReferencePool::Acquire<SceneLoadProgress>();
    event->sceneAssetName = sceneAssetName;
    event->progress = 1;
    event->userData = userData;
    engine::Get<EventComponent>().Fire(this, std::move(event));
    TellLoaded(sceneAssetName, userData);
}

void SceneComponent::UnloadScene(const std::string& sceneAssetName, const Value&) {
    if (SceneIsUnloading(sceneAssetName)) throw InvalidOperation("The scene is being unloaded: " + sceneAssetName);
    if (!SceneIsLoaded(sceneAssetName)) throw InvalidOperation("The scene is not loaded: " + sceneAssetName);
    m_Unloading.push_back(sceneAssetName);
    const Ref<SceneComponent> self = this;
    Application::The().Results().Post([self, sceneAssetName] {
        if (self) self->Unload(sceneAssetName);
    });
}

void SceneComponent::Unload(const std::string& sceneAssetName) {
    const auto at = std::ranges::find(m_Loaded, sceneAssetName, &Loaded::assetName);
    const Loaded scene = std::move(*at);
    m_Loaded.erase(at);
    std::erase(m_Unloading, sceneAssetName);
    if (scene.scene) scene.scene->Owner().Destroy();
    engine::Get<ResourceComponent>().Unload(scene.asset);
}

void SceneComponent::TellLoaded(const std::string& sceneAssetName, const Value& userData) {
    auto event = ReferencePool::Acquire<SceneLoaded>();
    event->sceneAssetName = sceneAssetName;
    event->userData = userData;
    engine::Get<EventComponent>().Fire(this, std::move(event));
}

void SceneComponent::TellFailure(const std::string& sceneAssetName, const std::string& message, const Value& userData) {
    std::erase(m_Loading, sceneAssetName);
    Log::Write(LogLevel::Warning, "Can't load the scene '" + sceneAssetName + "': " + message);
    auto event = ReferencePool::Acquire<SceneLoadFailed>();
    event->sceneAssetName = sceneAssetName;
    event->message = message;
    event->userData = userData;
    engine::Get<EventComponent>().Fire(this, std::move(event));
}

bool SceneComponent::SceneIsLoaded(const std::string& sceneAssetName) const {
    return std::ranges::find(m_Loaded, sceneAssetName, &Loaded::assetName) != m_Loaded.end();
}
bool SceneComponent::SceneIsLoading(const std::string& sceneAssetName) const {
    return std::ranges::find(m_Loading, sceneAssetName) != m_Loading.end();
}
bool SceneComponent::SceneIsUnloading(const std::string& sceneAssetName) const {
    return std::ranges::find(m_Unloading, sceneAssetName) != m_Unloading.end();
}

std::vector<std::string> SceneComponent::GetLoadedSceneAssetNames() const {
    std::vector<std::string> names;
    for (const Loaded& scene : m_Loaded) names.push_back(scene.assetName);
    return names;
}

Scene* SceneComponent::GetScene(const std::string& name) const {
    for (const Loaded& loaded : m_Loaded) {
        if (loaded.scene && (loaded.assetName == name || loaded.scene->Name() == name)) return loaded.scene.Get();
    }
    return nullptr;
}

}  // namespace engine
