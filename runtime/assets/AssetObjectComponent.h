#pragma once

#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <typeinfo>

#include "engine/core/Flow.h"
#include "engine/pool/ObjectPool.h"
#include "engine/scene/Component.h"

namespace runtime {

/// Called at most once for a load: with the instance and the load's serial id, or after a failure with neither.
using LoadAssetObjectComplete = std::function<void(bool success, const engine::Value& instance, int nLoadSerial)>;

/// An instance that waits for its next user, by the path of its asset.
struct AssetInstanceObject : engine::PooledObject {
    std::shared_ptr<engine::Shared> m_AssetObject;

    /// Throws without an asset. `unload` takes back its load in the end.
    static std::shared_ptr<AssetInstanceObject> Create(std::string name, std::shared_ptr<engine::Shared> asset,
                                                       engine::Value instance,
                                                       std::function<void(const std::shared_ptr<Shared>&)> unload);
    void Release(bool isShutdown) override;
    void Clear() override;

private:
    std::function<void(const std::shared_ptr<Shared>&)> m_Unload;
};

/// Hands out live instances of assets under serial ids and keeps those that are given back for the next who asks for
/// the same path. `GameEntry::AssetObject()`
///
/// A kept instance comes within the call, and still inactive: its new user activates it. One that must be loaded comes
/// in a later frame. Whoever gives back a serial id that is still loading hears nothing more of it.
class AssetObjectComponent : public engine::FrameworkComponent {
public:
    /// For the pool, as it is now.
    engine::PoolSettings& InstancePool() { return m_InstancePool->settings; }

    /// The serial id: 1, 2, 3 … for as long as the program runs. The class is that of the asset: a layout, a texture.
    int LoadAssetAsync(const std::string& strPath, const std::string& strShowName, const std::type_info& assetType,
                       LoadAssetObjectComplete loadAssetObjectComplete);
    /// The same from a file that holds its own assets (see `AssetBundle`).
    int LoadAssetAsyncWithOtherBundle(const std::string& strPath, const std::string& strShowName,
                                      const std::type_info& assetType, LoadAssetObjectComplete loadAssetObjectComplete);

    /// Gives the instance back. Without effect for an id that has none.
    void RecycleAsset(int serialId);
    void HideObject(int serialId) { RecycleAsset(serialId); }
    void Unspawn(const engine::Value& asset);

    bool IsLoadingAssetObjectById(int serialId) const { return m_AssetObjectBeingLoaded.contains(serialId); }
    bool IsLoadingAssetObject(const std::string& assetObjectName) const;
    int GenSerialId();

    void Attached() override;

private:
    /// The new serial id; an instance that waits for a user is handed over at once.
    int Begin(const std::string& path, LoadAssetObjectComplete complete);
    engine::Task<> LoadFromBundle(int serialId, std::string path);
    void Loaded(int serialId, const std::string& path, const std::shared_ptr<engine::Shared>& asset, bool isOfBundle);
    void Failed(int serialId, const std::string& message);
    void HandOver(int serialId, const engine::Value& instance);
    /// Ends a load. False when it was given back in the meantime.
    bool EndLoad(int serialId);

    static inline int s_SerialId = 0;

    engine::ObjectPool<AssetInstanceObject>* m_InstancePool = nullptr;
    std::map<int, std::string> m_AssetObjectBeingLoaded;
    std::set<int> m_AssetObjectToReleaseOnLoad;
    std::map<int, engine::Value> m_AssetObjectToLoad;
    std::map<int, LoadAssetObjectComplete> m_LoadAssetObjectComplete;
};

struct AssetObjectComponentExtension {
    static int LoadGameObject(AssetObjectComponent& component, const std::string& strPath,
                              const std::string& strShowName, LoadAssetObjectComplete complete);
    static int LoadTexture2D(AssetObjectComponent& component, const std::string& strPath,
                             const std::string& strShowName, LoadAssetObjectComplete complete);
    /// Does nothing, and never calls back.
    static void LoadAnimatorControllerCollection(AssetObjectComponent&, int, const std::string&, const std::string&,
                                                 const LoadAssetObjectComplete&) {}
};

}  // namespace runtime
