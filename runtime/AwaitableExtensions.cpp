/*
 * Turns the engine's events about forms, web requests and downloads into tasks that a coroutine
 * can await. Each starting method makes a source, leaves a copy where the event's handler will
 * find it and returns the task that waits on it. For forms that place is a map by serial id; for
 * requests it is a wrapper that travels as the request's user data, while a set of ids tells which
 * requests were started here. SubscribeEvent has to run first, since the handlers it registers are
 * what ends these waits.
 */
#include "runtime/AwaitableExtensions.h"

#include "boot/UIExtension.h"
#include "boot/UIInitRootForm.h"
#include "engine/core/Application.h"
#include "engine/event/EventComponent.h"
#include "runtime/UIExtension.h"

namespace runtime {

using engine::On;
using engine::ReferencePool;

// Forms that are still awaited, by serial id; TakeForm removes an entry as it is answered.
std::map<int, AwaitableExtensions::FormSource> AwaitableExtensions::s_UIFormTcs;
std::set<int> AwaitableExtensions::s_WebSerialIDs, AwaitableExtensions::s_DownloadSerialIds;
// Results already handed out, kept until no request of their kind is pending; Complete then
// empties the list.
std::vector<std::shared_ptr<WebResult>> AwaitableExtensions::s_DelayReleaseWebResult;
std::vector<std::shared_ptr<DownLoadResult>> AwaitableExtensions::s_DelayReleaseDownloadResult;

namespace {

/// Hands the result to the flow that waits for it. Results go back to the pool when no request of their kind is pending
/// any more, so that the flow can read its own; one that is still held then stays with its holder.
template <class T, class Make>
void Complete(int serialId, const engine::Value& userData, std::set<int>& pending,
              std::vector<std::shared_ptr<T>>& given, Make make) {
    // Requests started elsewhere raise the same events; their ids aren't in the set, and their
    // user data is left alone.
    if (!pending.contains(serialId)) return;
    if (auto* wrap = userData.Find<AwaitDataWrap<T>>()) {
        const std::shared_ptr<T> result = make(wrap->UserData);
        given.push_back(result);
        // The source is moved out before the wrapper goes back to the pool, because `wrap` must
        // not be used after that. The result was made earlier for the same reason: it needs the
        // wrapper's UserData.
        auto source = std::move(*wrap->Source);
        ReferencePool::Release(userData.As<AwaitDataWrap<T>>());
        source.Complete(result);
    }
    // The id is taken out only after the source is completed. Should the waiting flow go on inside
    // that call and start another request, the set never becomes empty in between, and the results
    // stay out of the pool.
    pending.erase(serialId);
    if (!pending.empty()) return;
    // The list is swapped for an empty one first, so the loop runs over a vector that nothing else
    // can reach. With requests 5 and 6 pending, the end of 5 leaves its result in the list, and
    // the end of 6 brings both here.
    for (auto& result : std::exchange(given, {})) {
        // The local `result` above is out of scope by now, so a count of 1 means that this list is
        // the last holder.
        if (result.use_count() == 1) ReferencePool::Release(std::move(result));
    }
}

}  // namespace

// Sets each field it is given, also the empty ones, since an object from the pool may have served
// before.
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
    events.Subscribe<engine::WebRequestSucceeded>(On<&AwaitableExtensions::OnWebRequestSuccess>());
    events.Subscribe<engine::WebRequestFailed>(On<&AwaitableExtensions::OnWebRequestFailure>());
    events.Subscribe<engine::DownloadSucceeded>(On<&AwaitableExtensions::OnDownloadSuccess>());
    events.Subscribe<engine::DownloadFailed>(On<&AwaitableExtensions::OnDownloadFailure>());
}

engine::Task<engine::Ref<engine::UIForm>> AwaitableExtensions::OpenUIFormAsync(EUIFormId uiFormId,
                                                                               UIFormDataPtr userData) {
    FormSource source;
    // The serial id is known only once OpenUI returns, so the entry follows the call, and the
    // form's events have to come after it. An id of 0 means that no form is on its way; no event
    // would follow, so the wait is ended at once without a form.
    const int serialId = UIExtension::OpenUI(uiFormId, std::move(userData));
    if (serialId) {
        s_UIFormTcs.insert_or_assign(serialId, source);
    } else {
        source.Complete();
    }
    return source.Wait();
}

// Takes the entry out before the caller completes it, so a wait is answered once at most. Nothing
// comes back for a form that was opened without OpenUIFormAsync or that has been answered already.
std::optional<AwaitableExtensions::FormSource> AwaitableExtensions::TakeForm(int serialId) {
    const auto found = s_UIFormTcs.find(serialId);
    if (found == s_UIFormTcs.end()) return std::nullopt;
    const FormSource source = found->second;
    s_UIFormTcs.erase(found);
    return source;
}

namespace {

void HideWaitingSign() {
    // The root form may be missing, and then there is no sign to close.
    if (auto* launch = boot::UIExtension::ZorvUIInitRootForm()) launch->CloseLoadingUI();
}

}  // namespace

void AwaitableExtensions::OnOpenUIFormSuccess(const engine::Value&,
                                              const std::shared_ptr<engine::UIFormOpened>& event) {
    if (auto source = TakeForm(event->serialId)) source->Complete(event->form);
    // Runs for forms that nobody awaits here as well.
    HideWaitingSign();
}

void AwaitableExtensions::OnOpenUIFormFailure(const engine::Value&,
                                              const std::shared_ptr<engine::UIFormOpenFailed>& event) {
    // The awaiting coroutine gets the event's message as an error, whereas a form closed too early
    // ends its wait without one.
    if (auto source = TakeForm(event->serialId)) source->Fail(engine::Error(event->message));
    HideWaitingSign();
}

/// One that was closed while it was loading never opens.
void AwaitableExtensions::OnCloseUIForm(const engine::Value&, const std::shared_ptr<engine::UIFormClosed>& event) {
    // A form that did open was taken by OnOpenUIFormSuccess, so its later closing finds no entry
    // and changes nothing.
    if (auto source = TakeForm(event->serialId)) source->Complete();
}

engine::Task<std::shared_ptr<WebResult>> AwaitableExtensions::AddWebRequestAsync(
    engine::WebRequestComponent& webRequest, const std::string& webRequestUri, engine::HttpBody body,
    engine::Value userdata) {
    const engine::Source<std::shared_ptr<WebResult>> source;
    // The wrapper carries both the caller's own data and a copy of the source to the event. The id
    // must be in the set as well, or Complete would pass over the event and the wait would not
    // end.
    s_WebSerialIDs.insert(webRequest.AddWebRequest(webRequestUri, std::move(body),
                                                   AwaitDataWrap<WebResult>::Create(std::move(userdata), source)));
    return source.Wait();
}

engine::Task<std::shared_ptr<DownLoadResult>> AwaitableExtensions::AddDownloadAsync(engine::DownloadComponent& download,
                                                                                    const std::string& downloadPath,
                                                                                    const std::string& downloadUri,
                                                                                    engine::Value userdata) {
    const engine::Source<std::shared_ptr<DownLoadResult>> source;
    // Works as for web requests, but the wrapper comes back as the event's `tag`.
    s_DownloadSerialIds.insert(download.AddDownload(
        downloadPath, downloadUri, AwaitDataWrap<DownLoadResult>::Create(std::move(userdata), source)));
    return source.Wait();
}

void AwaitableExtensions::OnWebRequestSuccess(const engine::Value&,
                                              const std::shared_ptr<engine::WebRequestSucceeded>& event) {
    // The lambda may hold the event by reference because Complete calls it before returning and
    // doesn't keep it.
    Complete(event->serialId, event->userData, s_WebSerialIDs, s_DelayReleaseWebResult,
             [&event](const engine::Value& userData) { return WebResult::Create(event->bytes, false, "", userData); });
}

void AwaitableExtensions::OnWebRequestFailure(const engine::Value&,
                                              const std::shared_ptr<engine::WebRequestFailed>& event) {
    Complete(event->serialId, event->userData, s_WebSerialIDs, s_DelayReleaseWebResult,
             [&event](const engine::Value& userData) {
                 // A failure has no bytes at all, which tells it from a reply with an empty body.
                 // It reaches the flow as a result with IsError set, not as an exception.
                 return WebResult::Create(std::nullopt, true, event->message, userData);
             });
}

void AwaitableExtensions::OnDownloadSuccess(const engine::Value&,
                                            const std::shared_ptr<engine::DownloadSucceeded>& event) {
    // The result names no file: the caller chose downloadPath himself.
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
