#pragma once

#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Flow.h"
#include "engine/core/Reference.h"
#include "runtime/assets/AssetObjectComponent.h"
#include "runtime/scene/EntityData.h"

namespace runtime {

/// A wish to show what a remote file holds.
struct BundleDownInfo : engine::Reference {
    std::string downUrl, localUrl;
    std::shared_ptr<EntityData> userData;
    std::function<void(const engine::Value& instance, const std::shared_ptr<EntityData>& userData)> successAction;
    std::function<void(const engine::Value& message)> failureAction;
    void Clear() override { *this = {}; }
};

/// Fetches bundles (see `engine::AssetBundle`) from the network, keeps them in the player's folder, and shows instances
/// of their main assets. A file is fetched anew when the version list says that it has changed, and one that does not
/// arrive as the list says is refused.
///
/// One request begins a frame. Each ends in one call: of its success action, or of its failure action.
class RemoteLoadBundleComponent : public engine::FrameworkComponent {
public:
    static constexpr const char* BundleVersionList = "BundleVersionList.dat";

    /// Below it stands what is shown.
    engine::Ref<engine::Object> m_BundleInstanceRoot, m_BundleGroupInstanceRoot;

    /// Fetches the version list, which lies in that folder.
    void InitDownloadAssetInfo(const std::string& url);

    /// The instance is found again by the id of its data; one that is shown under that id is given back first.
    void ShowAsset(const std::string& url, const std::shared_ptr<EntityData>& userData,
                   decltype(BundleDownInfo::successAction) successAction,
                   decltype(BundleDownInfo::failureAction) failureAction = nullptr);
    /// Gives it back. Without effect for an id that isn't shown.
    void HideAsset(int nLoadSerial);
    void Unspawn(const engine::Value& asset);
    bool IsLoadingAsset(int) const { return false; }

    void Attached() override;
    void Started() override;
    void Step() override;

private:
    using Request = std::shared_ptr<BundleDownInfo>;

    engine::Task<> LoadVersionList(std::string url);
    engine::Task<> Serve(Request request);
    /// Ends once the file is there as the version list wants it.
    engine::Task<> Fetch(std::string url, std::string path);
    engine::Task<std::shared_ptr<engine::Shared>> Load(std::string url, std::string path);
    /// The instance, from what is kept or loaded; none when there is neither.
    engine::Value Show(const BundleDownInfo& request);

    std::deque<Request> taskDownInfos;
    std::vector<Request> m_listObjectLoadings;
    /// By their local paths: files that are being fetched and loaded, for all who want them.
    std::map<std::string, engine::Task<std::shared_ptr<engine::Shared>>> m_Loading;
    std::map<std::string, std::shared_ptr<engine::Shared>> dicLoadeds;
    std::map<std::string, std::string> m_DicServerVersion;  // bundle -> MD5
    std::map<int, engine::Value> m_AssetObjectToLoad;
    engine::ObjectPool<AssetInstanceObject>* m_InstancePool = nullptr;
};

}  // namespace runtime
