#include "runtime/time/AwaitableExtensions.h"

#include "boot/forms/UIExtension.h"
#include "boot/forms/UIInitRootForm.h"
#include "engine/core/Application.h"
#include "engine/event/EventComponent.h"
#include "runtime/constants/AssetUtility.h"
#include "runtime/forms/UIExtension.h"

namespace runtime {

using engine::On;
using engine::ReferencePool;

std::map<int, AwaitableExtensions::FormSource> AwaitableExtensions::s_UIFormTcs;
std::map<int, AwaitableExtensions::EntitySource> AwaitableExtensions::s_EntityTcs;
std::map<std::string, engine::Source<bool>> AwaitableExtensions::s_SceneTcs;
std::set<int> AwaitableExtensions::s_WebSerialIDs, AwaitableExtensions::s_DownloadSerialIds;
std::vector<std::shared_ptr<WebResult>> AwaitableExtensions::s_DelayReleaseWebResult;
std::vector<std::shared_ptr<DownLoadResult>> AwaitableExtensions::s_DelayReleaseDownloadResult;

namespace {

/// The one who waits under that key, if somebody does. It waits no more.
template <class Sources, class Key>
std::optional<typename Sources::mapped_type> Take(Sources& waiting, const Key& key) {
    const auto found = waiting.find(key);
    if (found == waiting.end()) return std::nullopt;
    const typename Sources::mapped_type source = found->second;
    waiting.erase(found);
    return source;
}

/// Hands the result to the flow that waits for it. Results go back to the pool when no request of their kind is pending
/// any more, so that the flow can read its own; one that is still held then stays with its holder.
template <class T, class Make>
void Complete(int serialId, const engine::Value& userData, std::set<int>& pending,
              std::vector<std::shared_ptr<T>>& given, Make make) {
    if (!pending.contains(serialId)) return;
    if (auto* wrap = userData.Find<AwaitDataWrap<T>>()) {
        const std::shared_ptr<T> result = make(wrap->UserData);
        given.push_back(result);
        auto source = std::move(*wrap->Source);
        ReferencePool::Release(userData.As<AwaitDataWrap<T>>());
        source.Complete(result);
    }
    pending.erase(serialId);
    if (!pending.empty()) return;
    for (auto& result : std::exchange(given, {})) {
        if (result.use_count() == 1) ReferencePool::Release(std::move(result));
    }
}

}  // namespace

std::shared_ptr<WebResult> WebResult::Create(std::optional<std::string> bytes, bool isError, std::string errorMessage,
                                             engine::Value userData) {
    auto result = ReferencePool::Acquire<WebResult>();
    result->Bytes = std::move(bytes);
    result->IsError = isError;
    result->ErrorMessage = std::move(errorMessage);
    result->UserData = std::move(userData);
    return result;
}

std::shared_ptr<DownLoadResult> DownLoadResult::Create(bool isError, std::string errorMessage, engine::Value userData) {
    auto result = ReferencePool::Acquire<DownLoadResult>();
    result->IsError = isError;
    result->ErrorMessage = std::move(errorMessage);
    result->UserData = std::move(userData);
    return result;
}

void AwaitableExtensions::SubscribeEvent() {
    auto& events = engine::Get<engine::EventComponent>();
    events.Subscribe<engine::UIFormOpened>(On<&AwaitableExtensions::OnOpenUIFormSuccess>());
    events.Subscribe<engine::UIFormOpenFailed>(On<&AwaitableExtensions::OnOpenUIFormFailure>());
    events.Subscribe<engine::UIFormClosed>(On<&AwaitableExtensions::OnCloseUIForm>());
    events.Subscribe<engine::EntityShown>(On<&AwaitableExtensions::OnShowEntitySuccess>());
    events.Subscribe<engine::EntityShowFailed>(On<&AwaitableExtensions::OnShowEntityFailure>());
    events.Subscribe<engine::EntityHidden>(On<&AwaitableExtensions::OnHideEntity>());
    events.Subscribe<engine::SceneLoaded>(On<&AwaitableExtensions::OnLoadSceneSuccess>());
    events.Subscribe<engine::SceneLoadFailed>(On<&AwaitableExtensions::OnLoadSceneFailure>());
    events.Subscribe<engine::WebRequestSucceeded>(On<&AwaitableExtensions::OnWebRequestSuccess>());
    events.Subscribe<engine::WebRequestFailed>(On<&AwaitableExtensions::OnWebRequestFailure>());
    events.Subscribe<engine::DownloadSucceeded>(On<&AwaitableExtensions::OnDownloadSuccess>());
    events.Subscribe<engine::DownloadFailed>(On<&AwaitableExtensions::OnDownloadFailure>());
}

engine::Task<engine::Ref<engine::UIForm>> AwaitableExtensions::OpenUIFormAsync(EUIFormId uiFormId,
                                                                               UIFormDataPtr userData) {
    FormSource source;
    const int serialId = UIExtension::OpenUI(uiFormId, std::move(userData));
    if (serialId) {
        s_UIFormTcs.insert_or_assign(serialId, source);
    } else {
        source.Complete();
    }
    return source.Wait();
}

namespace {

void HideWaitingSign() {
    if (auto* launch = boot::UIExtension::ZorvUIInitRootForm()) launch->CloseLoadingUI();
}

}  // namespace

void AwaitableExtensions::OnOpenUIFormSuccess(const engine::Value&,
                                              const std::shared_ptr<engine::UIFormOpened>& event) {
    if (auto source = Take(s_UIFormTcs, event->serialId)) source->Complete(event->form);
    HideWaitingSign();
}

void AwaitableExtensions::OnOpenUIFormFailure(const engine::Value&,
                                              const std::shared_ptr<engine::UIFormOpenFailed>& event) {
    if (auto source = Take(s_UIFormTcs, event->serialId)) source->Fail(engine::Error(event->message));
    HideWaitingSign();
}

/// One that was closed while it was loading never opens.
void AwaitableExtensions::OnCloseUIForm(const engine::Value&, const std::shared_ptr<engine::UIFormClosed>& event) {
    if (auto source = Take(s_UIFormTcs, event->serialId)) source->Complete();
}

engine::Task<engine::Ref<engine::Entity>> AwaitableExtensions::ShowEntityAsync(
    engine::EntityComponent& entity, int entityId, engine::EntityLogicType entityLogicType,
    const std::string& entityAssetName, const std::string& entityGroupName, int priority, engine::Value userData) {
    entity.ShowEntity(entityId, entityLogicType, entityAssetName, entityGroupName, priority, std::move(userData));
    const EntitySource source;
    // The one of that id before it was hidden a moment ago, which nobody has heard yet.
    if (auto before = Take(s_EntityTcs, entityId)) before->Complete();
    s_EntityTcs.emplace(entityId, source);
    return source.Wait();
}

engine::Task<engine::Ref<engine::Entity>> AwaitableExtensions::ShowEntityAsync(
    engine::EntityComponent& entity, engine::EntityLogicType logicType, const std::string& entityGroup, int priority,
    const std::shared_ptr<EntityData>& data) {
    const std::string path = AssetUtility::Entity::GetEntityAsset(data->GroupName, data->AssetName);
    return ShowEntityAsync(entity, data->Id(), logicType, path, entityGroup, priority, data);
}

namespace {

/// Events come a frame late: by then the id may be that of a new entity, for which somebody else waits.
bool IsShownAgain(int entityId) {
    const auto& entities = engine::Get<engine::EntityComponent>();
    return entities.HasEntity(entityId) || entities.IsLoadingEntity(entityId);
}

}  // namespace

void AwaitableExtensions::OnShowEntitySuccess(const engine::Value&, const std::shared_ptr<engine::EntityShown>& event) {
    if (!event->entity && IsShownAgain(event->entityId)) return;
    if (auto source = Take(s_EntityTcs, event->entityId)) source->Complete(event->entity);
}

void AwaitableExtensions::OnShowEntityFailure(const engine::Value&,
                                              const std::shared_ptr<engine::EntityShowFailed>& event) {
    if (IsShownAgain(event->entityId)) return;
    if (auto source = Take(s_EntityTcs, event->entityId)) source->Fail(engine::Error(event->message));
}

/// One that was hidden while it was loading is never shown.
void AwaitableExtensions::OnHideEntity(const engine::Value&, const std::shared_ptr<engine::EntityHidden>& event) {
    if (IsShownAgain(event->entityId)) return;
    if (auto source = Take(s_EntityTcs, event->entityId)) source->Complete();
}

engine::Task<bool> AwaitableExtensions::LoadSceneAsync(engine::SceneComponent& scene,
                                                       const std::string& sceneAssetName) {
    const engine::Source<bool> source = s_SceneTcs[sceneAssetName];
    scene.LoadScene(sceneAssetName);
    return source.Wait();
}

void AwaitableExtensions::OnLoadSceneSuccess(const engine::Value&, const std::shared_ptr<engine::SceneLoaded>& event) {
    if (auto source = Take(s_SceneTcs, event->sceneAssetName)) source->Complete(true);
}

void AwaitableExtensions::OnLoadSceneFailure(const engine::Value&,
                                             const std::shared_ptr<engine::SceneLoadFailed>& event) {
    if (auto source = Take(s_SceneTcs, event->sceneAssetName)) source->Fail(engine::Error(event->message));
}

engine::Task<std::shared_ptr<WebResult>> AwaitableExtensions::AddWebRequestAsync(
    engine::WebRequestComponent& webRequest, const std::string& webRequestUri, engine::HttpBody body,
    engine::Value userdata) {
    const engine::Source<std::shared_ptr<WebResult>> source;
    s_WebSerialIDs.insert(webRequest.AddWebRequest(webRequestUri, std::move(body),
                                                   AwaitDataWrap<WebResult>::Create(std::move(userdata), source)));
    return source.Wait();
}

engine::Task<std::shared_ptr<DownLoadResult>> AwaitableExtensions::AddDownloadAsync(engine::DownloadComponent& download,
                                                                                    const std::string& downloadPath,
                                                                                    const std::string& downloadUri,
                                                                                    engine::Value userdata) {
    const engine::Source<std::shared_ptr<DownLoadResult>> source;
    s_DownloadSerialIds.insert(download.AddDownload(
        downloadPath, downloadUri, AwaitDataWrap<DownLoadResult>::Create(std::move(userdata), source)));
    return source.Wait();
}

void AwaitableExtensions::OnWebRequestSuccess(const engine::Value&,
                                              const std::shared_ptr<engine::WebRequestSucceeded>& event) {
    Complete(event->serialId, event->userData, s_WebSerialIDs, s_DelayReleaseWebResult,
             [&event](const engine::Value& userData) { return WebResult::Create(event->bytes, false, "", userData); });
}

void AwaitableExtensions::OnWebRequestFailure(const engine::Value&,
                                              const std::shared_ptr<engine::WebRequestFailed>& event) {
    Complete(event->serialId, event->userData, s_WebSerialIDs, s_DelayReleaseWebResult,
             [&event](const engine::Value& userData) {
                 return WebResult::Create(std::nullopt, true, event->message, userData);
             });
}

void AwaitableExtensions::OnDownloadSuccess(const engine::Value&,
                                            const std::shared_ptr<engine::DownloadSucceeded>& event) {
    Complete(event->serialId, event->tag, s_DownloadSerialIds, s_DelayReleaseDownloadResult,
             [](const engine::Value& userData) { return DownLoadResult::Create(false, "", userData); });
}

void AwaitableExtensions::OnDownloadFailure(const engine::Value&,
                                            const std::shared_ptr<engine::DownloadFailed>& event) {
    Complete(
        event->serialId, event->tag, s_DownloadSerialIds, s_DelayReleaseDownloadResult,
        [&event](const engine::Value& userData) { return DownLoadResult::Create(true, event->message, userData); });
}

}  // namespace runtime
