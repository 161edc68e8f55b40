/*
 * Shows instances of the main assets of remote bundles, one request after another. `ShowAsset`
 * only queues a wish; `Step` takes one from the queue each time and hands it to `Serve`, which
 * looks among kept instances, then among loaded assets, and only then fetches and loads the file.
 * Requests that need the same file at once wait for one shared load, kept by its local path. The
 * version list filled by `InitDownloadAssetInfo` decides whether a local file can be used as it
 * is, so it should have arrived before the first request is served.
 */
#include "runtime/assets/RemoteLoadBundleComponent.h"

#include <sstream>

#include <fmt/format.h>

#include "boot/util/FileUtils.h"
#include "engine/assets/AssetBundle.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "engine/net/DownloadComponent.h"
#include "engine/pool/ObjectPoolComponent.h"
#include "engine/ui/Parts.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"

namespace runtime {

using boot::FileUtils;
using engine::LogLevel;
using engine::Shared;
using engine::Task;

namespace {

constexpr const char *NoAddress = "下载地址为空", *NotLoaded = "下载资源失败";

// Both may be missing here: `Started` logs that, and `Serve` turns requests down while the first
// one is not set.
const engine::Part<RemoteLoadBundleComponent> Known("RemoteLoadBundleComponent", [](auto& part) {
    part("m_BundleInstanceRoot", &RemoteLoadBundleComponent::m_BundleInstanceRoot).Optional();
    part("m_BundleGroupInstanceRoot", &RemoteLoadBundleComponent::m_BundleGroupInstanceRoot).Optional();
});

void Log(LogLevel level, const std::string& message) {
    engine::Log::Write(level, message);
}

double Now() {
    return engine::Application::The().Clock().Time(engine::TimeKind::Real);
}

}  // namespace

// `Show` and `Unspawn` use the pool pointer without testing it, so this has to run before a
// request is served.
void RemoteLoadBundleComponent::Attached() {
    m_InstancePool = &GameEntry::ObjectPool().CreateSingleSpawn<AssetInstanceObject>("Asset Bundle Pool",
                                                                                     {.autoReleaseInterval = 5});
}

void RemoteLoadBundleComponent::Started() {
    if (!m_BundleInstanceRoot) Log(LogLevel::Error, "You must set Bundle instance root first.");
    if (!m_BundleGroupInstanceRoot) Log(LogLevel::Error, "You must set Bundle Group instance root first.");
}

void RemoteLoadBundleComponent::InitDownloadAssetInfo(const std::string& url) {
    const engine::Scope::Use inside(WhileAlive());
    // The list's name is appended without a separator, so the address has to end in a slash.
    Detach(LoadVersionList(url + BundleVersionList));
}

Task<> RemoteLoadBundleComponent::LoadVersionList(std::string url) {
    const std::string path = FileUtils::GetAssetBundleLocalPathByUrl(url);
    try {
        co_await GameEntry::Download().DownloadAsync(path, url);
    } catch (const engine::Error&) {
        co_return;  // every bundle is fetched anew then
    }
    std::istringstream lines(engine::Files::Read(path));
    for (std::string line; std::getline(lines, line);) {
        // `std::getline` leaves the carriage return of a Windows line ending, which would
        // otherwise become part of the last field.
        if (line.ends_with('\r')) line.pop_back();
        const std::size_t colon = line.find(':');
        if (colon == std::string::npos) continue;
        // The bundle's name stands before the first colon and its MD5 between the first and the
        // second. For "a.ab:9f3c:120" the colons are at 4 and 9, so 9 - 4 - 1 = 4 characters are
        // taken: "9f3c". Without a second colon the length becomes huge and `substr` cuts it at
        // the end of the line. A name that comes twice keeps its last value.
        m_DicServerVersion[line.substr(0, colon)] = line.substr(colon + 1, line.find(':', colon + 1) - colon - 1);
    }
}

void RemoteLoadBundleComponent::ShowAsset(const std::string& url, const std::shared_ptr<EntityData>& userData,
                                          decltype(BundleDownInfo::successAction) successAction,
                                          decltype(BundleDownInfo::failureAction) failureAction) {
    // An empty address never enters the queue; its failure action runs before this method returns.
    if (url.empty()) {
        Log(LogLevel::Error, NoAddress);
        if (failureAction) failureAction(NoAddress);
        return;
    }
    auto request = engine::ReferencePool::Acquire<BundleDownInfo>();
    request->downUrl = url;
    request->localUrl = FileUtils::GetAssetBundleLocalPathByUrl(url);
    request->userData = userData;
    request->successAction = std::move(successAction);
    request->failureAction = std::move(failureAction);
    taskDownInfos.push_back(std::move(request));
    // `Step` goes idle when it finds the queue empty, so each new request has to wake it.
    SetIdle(false);
}

void RemoteLoadBundleComponent::Step() {
    if (taskDownInfos.empty()) return SetIdle(true);
    const Request request = taskDownInfos.front();
    taskDownInfos.pop_front();
    // Listed before `Serve` begins, because `Serve` takes it out again and closes the loading form
    // once the list is empty.
    m_listObjectLoadings.push_back(request);
    UIExtension::OpenUILoadingOneForm();
    const engine::Scope::Use inside(WhileAlive());
    Detach(Serve(request));
}

// Errors from the checks, the download, the load or the instantiation are logged and leave `shown`
// empty, which leads to the failure action at the end.
Task<> RemoteLoadBundleComponent::Serve(Request request) {
    engine::Value shown;
    try {
        // `Show` needs the data for its id and the root as the parent of a new instance.
        if (!request->userData || !m_BundleInstanceRoot || request->localUrl.empty()) {
            throw engine::Error("The remote asset can't be shown: " + request->downUrl);
        }
        shown = Show(*request);
        if (!shown) {
            // The first request for a path starts the load; those that come while it runs find the
            // task and wait for it too.
            auto& known = m_Loading[request->localUrl];
            if (!known) known = Load(request->downUrl, request->localUrl);
            // A copy of the task, since another waiter may erase the map's entry while this one is
            // suspended; `known` must not be used after the wait.
            const auto loading = known;
            dicLoadeds[request->localUrl] = co_await loading;
            shown = Show(*request);
        }
    } catch (const std::exception& why) {
        Log(LogLevel::Error, why.what());
    }
    // Erased after a failure too, so that a later request for the path starts a new load instead
    // of getting the old error.
    m_Loading.erase(request->localUrl);
    std::erase(m_listObjectLoadings, request);
    // The form is shared by all requests under way, so only the last one to end closes it.
    if (m_listObjectLoadings.empty()) UIExtension::CloseUILoadingOneForm();
    // Last, so that an error of theirs leaves nothing open.
    if (shown) {
        if (request->successAction) request->successAction(shown, request->userData);
    } else if (request->failureAction) {
        request->failureAction(NotLoaded);
    }
}

// `path` is copied for `Fetch` and moved only afterwards, as both steps need it. An error in
// `Fetch` ends this before the asset is loaded.
Task<std::shared_ptr<Shared>> RemoteLoadBundleComponent::Load(std::string url, std::string path) {
    co_await Fetch(std::move(url), path);
    co_return co_await engine::AssetBundle::LoadMainAsset(std::move(path));
}

// The download is skipped only if the file exists, the list names the bundle and the MD5 agrees. A
// bundle that isn't listed is downloaded each time this runs, and without an MD5 check.
Task<> RemoteLoadBundleComponent::Fetch(std::string url, std::string path) {
    const auto listed = m_DicServerVersion.find(FileUtils::GetAssetBundleNameByUrl(url));
    const bool isListed = listed != m_DicServerVersion.end(), isThere = FileUtils::ExistsFile(path);
    if (isThere && isListed && FileUtils::Md5ByPathName(path) == listed->second) co_return;
    Log(LogLevel::Info, fmt::format("资源开始下载 {} {}  {}", Now(), isThere ? "资源下载地址" : "资源远端地址", url));
    engine::DownloadCheck check;
    if (isListed) check = engine::HasMd5(listed->second);
    try {
        co_await GameEntry::Download().DownloadAsync(path, url, {}, std::move(check));
    } catch (const engine::Error&) {
        Log(LogLevel::Info, fmt::format("资源下载失败 {} 资源下载地址 {}", Now(), url));
        // Passed on so that `Load` doesn't go on with an older file that may still lie at the
        // path; every request waiting for it fails.
        throw;
    }
    Log(LogLevel::Info, fmt::format("资源下载成功 {} 资源下载地址 {}", Now(), url));
}

// Takes a kept instance of the path if the pool has one, or else makes one from the loaded asset.
// An empty result tells `Serve` that the asset must be loaded first.
engine::Value RemoteLoadBundleComponent::Show(const BundleDownInfo& request) {
    engine::Value instance;
    if (const auto kept = m_InstancePool->Spawn(request.localUrl)) {
        instance = kept->Target();
    } else {
        const auto loaded = dicLoadeds.find(request.localUrl);
        if (loaded == dicLoadeds.end()) return {};
        instance = engine::Instantiate(loaded->second, m_BundleInstanceRoot.Get());
        // Registered under the local path, the same key that `Spawn` searches by above.
        m_InstancePool->Register(AssetInstanceObject::Create(request.localUrl, loaded->second, instance, nullptr),
                                 true);
    }
    const int id = request.userData->Id();
    // Has to come before the new entry is written: overwriting the old one would lose the instance
    // shown under this id, and it would never go back to the pool.
    HideAsset(id);
    m_AssetObjectToLoad[id] = instance;
    // A kept instance was switched off by `HideAsset`.
    if (auto* object = instance.Find<engine::Object>()) object->SetActive(true);
    return instance;
}

void RemoteLoadBundleComponent::HideAsset(int nLoadSerial) {
    // Taking the entry out first makes a second call for the same id find nothing, so the instance
    // isn't given back twice.
    const auto shown = m_AssetObjectToLoad.extract(nLoadSerial);
    if (!shown || shown.mapped().IsNone()) return;
    if (auto* object = shown.mapped().Find<engine::Object>()) object->SetActive(false);
    Unspawn(shown.mapped());
}

// Only tells the pool. The entry by id and the active state are left as they are; `HideAsset`
// takes care of those.
void RemoteLoadBundleComponent::Unspawn(const engine::Value& asset) {
    m_InstancePool->Unspawn(asset);
}

}  // namespace runtime
