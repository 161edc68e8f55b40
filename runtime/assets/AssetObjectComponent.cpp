#include "runtime/assets/AssetObjectComponent.h"

#include <algorithm>

#include <fmt/format.h>

#include "engine/assets/AssetBundle.h"
#include "engine/assets/ResourceComponent.h"
#include "engine/core/Log.h"
#include "engine/draw/Texture.h"
#include "engine/pool/ObjectPoolComponent.h"
#include "engine/ui/Layouts.h"
#include "runtime/entry/GameEntry.h"

namespace runtime {

using engine::Shared;
using engine::Value;

namespace {

constexpr int LoadPriority = 80;

void Unload(const std::shared_ptr<Shared>& asset) {
    GameEntry::Resource().Unload(asset);
}

}  // namespace

std::shared_ptr<AssetInstanceObject> AssetInstanceObject::Create(
    std::string name, std::shared_ptr<Shared> asset, Value instance,
    std::function<void(const std::shared_ptr<Shared>&)> unload) {
    if (!asset) throw engine::Error("Asset is invalid.");
    auto object = engine::ReferencePool::Acquire<AssetInstanceObject>();
    object->Initialize(std::move(name), std::move(instance));
    object->m_AssetObject = std::move(asset);
    object->m_Unload = std::move(unload);
    return object;
}

void AssetInstanceObject::Release(bool isShutdown) {
    if (isShutdown) return;
    if (m_Unload) m_Unload(m_AssetObject);
    engine::DestroyInstance(Target());
}

void AssetInstanceObject::Clear() {
    PooledObject::Clear();
    m_AssetObject = nullptr;
    m_Unload = nullptr;
}

void AssetObjectComponent::Attached() {
    m_InstancePool = &GameEntry::ObjectPool().CreateSingleSpawn<AssetInstanceObject>("Asset Object Pool",
                                                                                     {.autoReleaseInterval = 5});
}

int AssetObjectComponent::GenSerialId() {
    return ++s_SerialId;
}

int AssetObjectComponent::Begin(const std::string& path, LoadAssetObjectComplete complete) {
    const int serialId = GenSerialId();
    m_LoadAssetObjectComplete[serialId] = std::move(complete);
    if (const auto kept = m_InstancePool->Spawn(path)) {
        HandOver(serialId, kept->Target());
        return serialId;
    }
    m_AssetObjectBeingLoaded[serialId] = path;
    return serialId;
}

int AssetObjectComponent::LoadAssetAsync(const std::string& strPath, const std::string&,
                                         const std::type_info& assetType, LoadAssetObjectComplete complete) {
    const int serialId = Begin(strPath, std::move(complete));
    if (!IsLoadingAssetObjectById(serialId)) return serialId;
    const engine::Ref<AssetObjectComponent> self = this;
    engine::ResourceComponent::Callbacks callbacks;
    callbacks.success = [self, serialId](const std::string& path, const std::shared_ptr<Shared>& asset, const Value&) {
        if (self) self->Loaded(serialId, path, asset, false);
    };
    callbacks.failure = [self, serialId](const std::string& path, engine::LoadStatus status, const std::string& message,
                                         const Value&) {
        if (!self) return;
        self->Failed(serialId,
                     fmt::format("Load assetObject failure, asset name '{}', status '{}' , error message '{}'.", path,
                                 NameOf(status), message));
    };
    GameEntry::Resource().Load(strPath, std::move(callbacks), {}, LoadPriority, &assetType);
    return serialId;
}

int AssetObjectComponent::LoadAssetAsyncWithOtherBundle(const std::string& strPath, const std::string&,
                                                        const std::type_info&, LoadAssetObjectComplete complete) {
    const int serialId = Begin(strPath, std::move(complete));
    if (!IsLoadingAssetObjectById(serialId)) return serialId;
    const engine::Scope::Use inside(WhileAlive());
    Detach(LoadFromBundle(serialId, strPath));
    return serialId;
}

engine::Task<> AssetObjectComponent::LoadFromBundle(int serialId, std::string path) {
    std::shared_ptr<Shared> asset;
    std::string error;
    try {
        asset = co_await engine::AssetBundle::LoadMainAsset(path);
    } catch (const std::exception& why) {
        error = why.what();
    }
    asset ? Loaded(serialId, path, asset, true) : Failed(serialId, error);
}

bool AssetObjectComponent::EndLoad(int serialId) {
    m_AssetObjectBeingLoaded.erase(serialId);
    if (!m_AssetObjectToReleaseOnLoad.erase(serialId)) return true;
    m_LoadAssetObjectComplete.erase(serialId);
    return false;
}

void AssetObjectComponent::Loaded(int serialId, const std::string& path, const std::shared_ptr<Shared>& asset,
                                  bool isOfBundle) {
    const auto unload = isOfBundle ? std::function<void(const std::shared_ptr<Shared>&)>() : Unload;
    if (!EndLoad(serialId)) {
        if (unload) unload(asset);
        return;
    }
    Value instance;
    try {
        instance = engine::Instantiate(asset);
    } catch (const std::exception& why) {
        if (unload) unload(asset);
        Failed(serialId, why.what());
        return;
    }
    m_InstancePool->Register(AssetInstanceObject::Create(path, asset, instance, unload), true);
    HandOver(serialId, instance);
}

void AssetObjectComponent::Failed(int serialId, const std::string& message) {
    if (!EndLoad(serialId)) return;
    engine::Log::Write(engine::LogLevel::Error, message);
    const auto complete = m_LoadAssetObjectComplete.extract(serialId);
    if (complete && complete.mapped()) complete.mapped()(false, {}, 0);
}

void AssetObjectComponent::HandOver(int serialId, const Value& instance) {
    m_AssetObjectToLoad[serialId] = instance;
    const auto complete = m_LoadAssetObjectComplete.extract(serialId);
    if (complete && complete.mapped()) complete.mapped()(true, instance, serialId);
}

void AssetObjectComponent::RecycleAsset(int serialId) {
    if (IsLoadingAssetObjectById(serialId)) m_AssetObjectToReleaseOnLoad.insert(serialId);
    const auto given = m_AssetObjectToLoad.extract(serialId);
    if (!given || given.mapped().IsNone()) return;
    if (auto* object = given.mapped().Find<engine::Object>()) object->SetActive(false);
    Unspawn(given.mapped());
}

void AssetObjectComponent::Unspawn(const Value& asset) {
    m_InstancePool->Unspawn(asset);
}

bool AssetObjectComponent::IsLoadingAssetObject(const std::string& assetObjectName) const {
    return std::ranges::any_of(m_AssetObjectBeingLoaded,
                               [&](const auto& loading) { return loading.second == assetObjectName; });
}

int AssetObjectComponentExtension::LoadGameObject(AssetObjectComponent& component, const std::string& strPath,
                                                  const std::string& strShowName, LoadAssetObjectComplete complete) {
    return component.LoadAssetAsync(strPath, strShowName, typeid(engine::Template), std::move(complete));
}

int AssetObjectComponentExtension::LoadTexture2D(AssetObjectComponent& component, const std::string& strPath,
                                                 const std::string& strShowName, LoadAssetObjectComplete complete) {
    return component.LoadAssetAsync(strPath, strShowName, typeid(engine::Texture), std::move(complete));
}

}  // namespace runtime
