#pragma once

#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "engine/assets/ResourceComponent.h"
#include "engine/core/Flow.h"
#include "engine/core/Reference.h"
#include "engine/entity/EntityComponent.h"
#include "engine/net/DownloadComponent.h"
#include "engine/net/WebRequestComponent.h"
#include "engine/scene/SceneComponent.h"
#include "engine/ui/UIComponent.h"
#include "runtime/forms/UIFormData.h"
#include "runtime/scene/EntityData.h"

namespace runtime {

/// Travels as the user data of a framework request, so that its end finds the flow that waits for it.
template <class T>
struct AwaitDataWrap : engine::Reference {
    engine::Value UserData;
    std::optional<engine::Source<std::shared_ptr<T>>> Source;

    static std::shared_ptr<AwaitDataWrap> Create(engine::Value userData, engine::Source<std::shared_ptr<T>> source) {
        auto wrap = engine::ReferencePool::Acquire<AwaitDataWrap>();
        wrap->UserData = std::move(userData);
        wrap->Source = std::move(source);
        return wrap;
    }
    void Clear() override { *this = {}; }
};

/// What an awaited web request yields, also when it failed.
struct WebResult : engine::Reference {
    std::optional<std::string> Bytes;  ///< none on failure
    bool IsError = false;
    std::string ErrorMessage;
    engine::Value UserData;

    static std::shared_ptr<WebResult> Create(std::optional<std::string> bytes, bool isError, std::string errorMessage,
                                             engine::Value userData);
    void Clear() override { *this = {}; }
};

struct DownLoadResult : engine::Reference {
    bool IsError = false;
    std::string ErrorMessage;
    engine::Value UserData;

    static std::shared_ptr<DownLoadResult> Create(bool isError, std::string errorMessage, engine::Value userData);
    void Clear() override { *this = {}; }
};

/// The framework's long operations as something to await. `SubscribeEvent` is called once, at the start of the game;
/// forms, entities, scenes, web requests and downloads end for their waiters only after that.
///
/// A failed request or download is a result with `IsError`; a failed form, entity, scene or asset fails the wait.
class AwaitableExtensions {
public:
    static void SubscribeEvent();

    /// Empty when nothing was opened (see `UIExtension::OpenUI`) or the form was closed before it could be handed over.
    /// `UIExtension::OpenUIAsync` gives the form's class and never fails.
    static engine::Task<engine::Ref<engine::UIForm>> OpenUIFormAsync(EUIFormId uiFormId,
                                                                     UIFormDataPtr userData = nullptr);

    /// Empty when the entity was hidden before it could be handed over. Throws when the id is in use.
    static engine::Task<engine::Ref<engine::Entity>> ShowEntityAsync(engine::EntityComponent& entity, int entityId,
                                                                     engine::EntityLogicType entityLogicType,
                                                                     const std::string& entityAssetName,
                                                                     const std::string& entityGroupName,
                                                                     int priority = 0, engine::Value userData = {});
    /// The asset is that of the data.
    static engine::Task<engine::Ref<engine::Entity>> ShowEntityAsync(engine::EntityComponent& entity,
                                                                     engine::EntityLogicType logicType,
                                                                     const std::string& entityGroup, int priority,
                                                                     const std::shared_ptr<EntityData>& data);
    /// True once it stands. Any number may wait for the same scene.
    static engine::Task<bool> LoadSceneAsync(engine::SceneComponent& scene, const std::string& sceneAssetName);

    /// GET without a body; else the form or the bytes are posted.
    static engine::Task<std::shared_ptr<WebResult>> AddWebRequestAsync(engine::WebRequestComponent& webRequest,
                                                                       const std::string& webRequestUri,
                                                                       engine::HttpBody body = {},
                                                                       engine::Value userdata = {});
    static engine::Task<std::shared_ptr<DownLoadResult>> AddDownloadAsync(engine::DownloadComponent& download,
                                                                          const std::string& downloadPath,
                                                                          const std::string& downloadUri,
                                                                          engine::Value userdata = {});

    template <class T>
    static engine::Task<std::shared_ptr<T>> LoadAssetAsync(engine::ResourceComponent& resource, std::string assetName) {
        const std::shared_ptr<engine::Shared> asset = co_await resource.LoadAsync(std::move(assetName), &typeid(T));
        if (auto typed = std::dynamic_pointer_cast<T>(asset)) co_return typed;
        resource.Unload(asset);
        throw engine::Error("Load asset failure load type is " + engine::SimpleNameOf(typeid(*asset)) +
                            " but asset type is " + engine::SimpleNameOf(typeid(T)) + ".");
    }
    /// All in the order of their names. One that fails does so after all have ended, the first name first.
    template <class T>
    static engine::Task<std::vector<std::shared_ptr<T>>> LoadAssetsAsync(engine::ResourceComponent& resource,
                                                                         std::vector<std::string> assetName) {
        std::vector<engine::Task<std::shared_ptr<T>>> loads;
        for (const std::string& name : assetName) loads.push_back(LoadAssetAsync<T>(resource, name));
        std::vector<std::shared_ptr<T>> assets;
        std::exception_ptr first;
        for (const auto& load : loads) {
            try {
                assets.push_back(co_await load);
            } catch (...) {
                if (!first) first = std::current_exception();
            }
        }
        if (first) {
            for (const auto& asset : assets) resource.Unload(asset);
            std::rethrow_exception(first);
        }
        co_return assets;
    }

private:
    using FormSource = engine::Source<engine::Ref<engine::UIForm>>;
    using EntitySource = engine::Source<engine::Ref<engine::Entity>>;

    static void OnOpenUIFormSuccess(const engine::Value& sender, const std::shared_ptr<engine::UIFormOpened>& event);
    static void OnOpenUIFormFailure(const engine::Value& sender,
                                    const std::shared_ptr<engine::UIFormOpenFailed>& event);
    static void OnCloseUIForm(const engine::Value& sender, const std::shared_ptr<engine::UIFormClosed>& event);
    static void OnShowEntitySuccess(const engine::Value& sender, const std::shared_ptr<engine::EntityShown>& event);
    static void OnShowEntityFailure(const engine::Value& sender,
                                    const std::shared_ptr<engine::EntityShowFailed>& event);
    static void OnHideEntity(const engine::Value& sender, const std::shared_ptr<engine::EntityHidden>& event);
    static void OnLoadSceneSuccess(const engine::Value& sender, const std::shared_ptr<engine::SceneLoaded>& event);
    static void OnLoadSceneFailure(const engine::Value& sender, const std::shared_ptr<engine::SceneLoadFailed>& event);
    static void OnWebRequestSuccess(const engine::Value& sender,
                                    const std::shared_ptr<engine::WebRequestSucceeded>& event);
    static void OnWebRequestFailure(const engine::Value& sender,
                                    const std::shared_ptr<engine::WebRequestFailed>& event);
    static void OnDownloadSuccess(const engine::Value& sender, const std::shared_ptr<engine::DownloadSucceeded>& event);
    static void OnDownloadFailure(const engine::Value& sender, const std::shared_ptr<engine::DownloadFailed>& event);

    static std::map<int, FormSource> s_UIFormTcs;
    static std::map<int, EntitySource> s_EntityTcs;
    static std::map<std::string, engine::Source<bool>> s_SceneTcs;
    static std::set<int> s_WebSerialIDs, s_DownloadSerialIds;
    static std::vector<std::shared_ptr<WebResult>> s_DelayReleaseWebResult;
    static std::vector<std::shared_ptr<DownLoadResult>> s_DelayReleaseDownloadResult;
};

/// Lets a flow wait for an operation of the engine that has a `Wait()`; one that is over ends the wait at once.
class AsyncExtension {
public:
    template <class Operation>
    static engine::Task<> GetAwaiter(const Operation& asyncOp) {
        return asyncOp.Wait();
    }
};

}  // namespace runtime
