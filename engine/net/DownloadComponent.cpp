/*
 * Keeps a list of downloads and runs a few of them at once, each into a side file that replaces
 * the target when it has arrived whole. StartNext picks entries and Try sends their requests; the
 * answer comes back to Finish, which puts the file in place, plans another try or drops the entry.
 * Callbacks carry the id and look the entry up again, because the list moves its entries when it
 * grows or shrinks. Those who await a download are told by Step in a later frame, from m_Over.
 */
#include "engine/net/DownloadComponent.h"

#include <algorithm>
#include <cstdio>
#include <iterator>

#include "engine/core/Application.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Pack.h"

namespace engine {

DownloadCheck HasCrc32(std::int32_t sum) {
    return [sum](const std::string& file) { return Crc32(Files::Read(file)) == sum; };
}
DownloadCheck HasMd5(std::string sum) {
    // The texts are compared exactly, so the sum has to be spelled the way Md5 spells it, upper or
    // lower case included.
    return [sum = std::move(sum)](const std::string& file) { return Md5(Files::Read(file)) == sum; };
}

DownloadComponent::DownloadComponent() : m_Http(Get<HttpClient>()), m_Events(Get<EventComponent>()) {}

template <class T>
std::shared_ptr<T> DownloadComponent::EventOf(const Download& download) const {
    auto event = ReferencePool::Acquire<T>();
    event->serialId = download.id;
    event->path = download.path;
    event->address = download.address;
    event->length = download.told;
    event->tag = download.tag;
    return event;
}

int DownloadComponent::AddDownload(const std::string& path, const std::string& address, Value tag,
                                   DownloadRules rules) {
    const int id = ++m_LastId;
    m_Downloads.push_back({id, path, address, std::move(tag), std::move(rules)});
    StartNext();
    return id;
}

Task<> DownloadComponent::DownloadAsync(const std::string& path, const std::string& address, Value tag,
                                        DownloadRules rules) {
    AddDownload(path, address, std::move(tag), std::move(rules));
    // The entry just added is the last one. This relies on AddDownload not running Finish for it,
    // which could already have erased it.
    m_Downloads.back().ended = std::make_shared<Source<>>();
    return m_Downloads.back().ended->Wait();
}

bool DownloadComponent::IsFetching(const std::string& path) const {
    // A call stays set after a failed try, so a download in its pause before the next one still
    // holds its path, and its place among the running ones.
    return std::ranges::any_of(m_Downloads, [&path](const Download& each) { return each.call && each.path == path; });
}

void DownloadComponent::StartNext() {
    std::size_t running = std::ranges::count_if(m_Downloads, [](const Download& each) { return bool(each.call); });
    for (Download& next : m_Downloads) {
        if (running >= AtOnce) return;
        // One whose path is taken is passed over, not waited for: of A to x, B to x and C to y, A
        // and C begin and B stays.
        if (next.call || IsFetching(next.path)) continue;
        Try(next);
        ++running;
    }
}

void DownloadComponent::Try(Download& download) {
    HttpRequest request = HttpRequest::Get(download.address);
    request.intoFile = download.SideFile();
    request.mostBytes = download.rules.mostBytes;
    // Halves with each try and stops at one second: 9, 4, 2, 1, 1.
    request.mostSilentSeconds = std::max(MostSilentSeconds >> download.retry, 1);
    request.mostSeconds = download.rules.isShort ? request.mostSilentSeconds : 0;
    try {
        Files::MakeFolder(Files::FolderOf(download.path));
    } catch (const Error&) {
        // The client can't write its file then, which is reported like any other failure.
    }
    const Ref<DownloadComponent> self = this;
    // Each try fetches from the first byte, so progress counts from zero again.
    download.told = 0;
    download.call = m_Http.Send(std::move(request), [self, id = download.id](const HttpAnswer& answer) {
        if (self) self->Finish(id, answer);
    });
    m_Events.Fire(this, EventOf<DownloadStarted>(download));
}

void DownloadComponent::TryAgain(int id) {
    // The download may have been removed during the pause; then there is nothing left to try.
    const auto found = std::ranges::find(m_Downloads, id, &Download::id);
    if (found == m_Downloads.end()) return;
    ++found->retry;
    Try(*found);
}

void DownloadComponent::TellProgress(Download& download, std::int64_t length) {
    if (length == download.told) return;
    // Only the growth is noted for the speed: from 300 told to 1000 now, it is 700.
    m_Received.emplace_back(Application::The().Clock().Time(TimeKind::Real), length - download.told);
    download.told = length;
    m_Events.Fire(this, EventOf<DownloadProgress>(download));
}

void DownloadComponent::Finish(int id, const HttpAnswer& answer) {
    const auto found = std::ranges::find(m_Downloads, id, &Download::id);
    if (found == m_Downloads.end()) return;
    std::exception_ptr error;
    try {
        TakeFile(*found, answer);
        m_Events.Fire(this, EventOf<DownloadSucceeded>(*found));
    } catch (const Error& why) {
        error = std::current_exception();
        // Neither a damaged nor a partial file stays for the next try.
        std::remove(found->SideFile().c_str());
        const bool isNetwork = dynamic_cast<const NetworkError*>(&why);
        auto event = EventOf<DownloadFailed>(*found);
        event->message = why.what();
        event->retry = found->retry;
        // Errors of this device end the download at once. With mostRetries at 2, the tries
        // numbered 0 and 1 may be followed by another and number 2 is the last, three in all.
        event->isLast = !isNetwork || found->retry >= found->rules.mostRetries;
        m_Events.Fire(this, event);
        if (!event->isLast) {
            const Ref<DownloadComponent> self = this;
            const auto again = [self, id] {
                if (self) self->TryAgain(id);
            };
            Application::The().Results().Post(again, found->rules.pauseMilliseconds);
            return;
        }
    }
    const bool isAwaited = bool(found->ended);
    // The frame is noted so that TellWaiters can hold this back until a later one.
    if (isAwaited) m_Over.push_back({Application::The().Clock().Frame(), *found->ended, error});
    m_Downloads.erase(found);
    // Whoever awaits a failed one may end them all: the next begins when he has been told.
    if (!error || !isAwaited) StartNext();
}

/// Puts what was fetched in its place.
void DownloadComponent::TakeFile(Download& download, const HttpAnswer& answer) {
    // Must come before the test of Ok: as a NetworkError, a file that can't be written would be
    // tried again.
    if (answer.outcome == HttpOutcome::FileError) throw WriteError(answer.error);
    if (!answer.Ok()) throw NetworkError(answer.outcome, answer.error);
    const std::string file = download.SideFile();
    const std::int64_t length = download.call->Received();  // what lies there may be older
    if (length <= 0) throw NetworkError(HttpOutcome::ProtocolError, "Received no data in response");
    // Told before the check, so that the event of success or damage carries the full length.
    TellProgress(download, length);
    if (download.rules.check && !download.rules.check(file)) {
        throw NetworkError(HttpOutcome::ProtocolError, "The file arrived damaged");
    }
    Files::ReplaceWith(file, download.path);
}

bool DownloadComponent::RemoveDownload(int serialId) {
    const auto found = std::ranges::find(m_Downloads, serialId, &Download::id);
    if (found == m_Downloads.end()) return false;
    // Taken out of the list first, so that whatever the cancelling sets off finds it gone already.
    const Download gone = std::move(*found);
    m_Downloads.erase(found);
    GiveUp(gone);
    StartNext();
    return true;
}

void DownloadComponent::RemoveAllDownloads() {
    // None of them may begin because another one has made room.
    for (const Download& gone : std::exchange(m_Downloads, {})) GiveUp(gone);
}

// Releasing the call comes first: after that its answer no longer reaches Finish. Without a call
// no try has begun, and a side file lying there isn't this download's.
void DownloadComponent::GiveUp(const Download& download) {
    if (download.call) {
        download.call->Release();
        std::remove(download.SideFile().c_str());  // one that stays harms nobody
    }
    if (download.ended) download.ended->Cancel();
}

float DownloadComponent::CurrentSpeed() const {
    const double since = Application::The().Clock().Time(TimeKind::Real) - 1;
    std::int64_t bytes = 0;
    // The window is one second long, so the sum of its bytes is the speed. Older entries are
    // skipped here as well, since Step drops them just once a frame.
    for (const auto& [time, length] : m_Received) bytes += time > since ? length : 0;
    return static_cast<float>(bytes);
}

void DownloadComponent::TellWaiters() {
    const std::int64_t now = Application::The().Clock().Frame();
    // Entries are added in the order of their frames, so those before the first of this frame are
    // due: with 7, 7, 8 at frame 8, two are told and one waits.
    const auto later = std::ranges::find(m_Over, now, &Over::frame);  // their events come in the next frame
    std::vector<Over> due(std::make_move_iterator(m_Over.begin()), std::make_move_iterator(later));
    m_Over.erase(m_Over.begin(), later);
    for (Over& each : due) each.error ? each.ended.Fail(each.error) : each.ended.Complete();
    // Makes up for the start that Finish left out after an awaited failure.
    if (!due.empty()) StartNext();
}

void DownloadComponent::Step() {
    TellWaiters();
    const engine::Clock& clock = Application::The().Clock();
    while (!m_Received.empty() && m_Received.front().first <= clock.Time(TimeKind::Real) - 1) m_Received.pop_front();
    if (clock.IsVirtual()) return;  // whole at the next frame: how far it is by now would differ from run to run
    for (Download& download : m_Downloads) {
        // One that is done gets its last progress from TakeFile.
        if (download.call && !download.call->Done()) TellProgress(download, download.call->Received());
    }
}

}  // namespace engine
