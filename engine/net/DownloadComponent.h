#pragma once

#include <cstdint>
#include <deque>
#include <exception>
#include <functional>
#include <limits>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/Value.h"
#include "engine/event/EventComponent.h"
#include "engine/net/HttpClient.h"
#include "engine/scene/Component.h"

namespace engine {

/// What the events of a download tell. The tag is the one that its caller gave, and tells whose download it is.
struct DownloadEvent : Event {
    int serialId = 0;
    std::string path, address;
    std::int64_t length = 0;  ///< bytes so far
    Value tag;

    void Clear() override { *this = {}; }
};
struct DownloadStarted : DownloadEvent {};
struct DownloadProgress : DownloadEvent {};
struct DownloadSucceeded : DownloadEvent {};
struct DownloadFailed : DownloadEvent {
    std::string message;
    int retry = 0;  ///< which one this was
    bool isLast = true;
    void Clear() override { *this = {}; }
};

/// Looks at a fetched file before it takes its place. False makes the download a failed one.
using DownloadCheck = std::function<bool(const std::string& file)>;
DownloadCheck HasCrc32(std::int32_t sum);
DownloadCheck HasMd5(std::string sum);

/// What a download has to keep to.
struct DownloadRules {
    DownloadRules(DownloadCheck check = {}) : check(std::move(check)) {}

    DownloadCheck check;
    /// A longer file is given up on its way, before it fills the disk.
    std::int64_t mostBytes = std::numeric_limits<std::int64_t>::max();
    /// Something small: a try that isn't at its end when a silent server would be given up is over, too.
    bool isShort = false;
    /// Tries after the first one, and the pause before each: a short gap in the connection is no failure, and only the
    /// network is given a second chance. A download keeps its place meanwhile, so that one that can't be had is known
    /// soon, however many wait behind it.
    int mostRetries = 0;
    int pauseMilliseconds = 1500;
};

/// A download failed for what the server sent, or for the way to it, as its outcome tells. Any other error is this
/// device's: a full disk, a folder that can't be written.
class NetworkError : public Error {
public:
    NetworkError(HttpOutcome outcome, const std::string& message) : Error(message), outcome(outcome) {}
    HttpOutcome outcome;
};

/// Fetches files to local paths, three at a time, in the order in which they were added.
///
/// A file appears under its path only when it is whole; until then, and after a failure, what stood there stays.
/// A server without the file fails with "HTTP/1.1 404 Not Found", an empty answer with "Received no data in response",
/// a file that does not pass its check with "The file arrived damaged". Downloads to one path wait for each other.
class DownloadComponent : public FrameworkComponent {
public:
    static constexpr std::size_t AtOnce = 3;
    /// For so long the first try bears with a silent server, each further one for half as long as the one before: it
    /// is known after twice that time, however many there are.
    static constexpr int MostSilentSeconds = 9;

    DownloadComponent();

    /// The serial id, from 1 on. All events come in later frames. Whoever knows the file's hash lets it be checked.
    int AddDownload(const std::string& path, const std::string& address, Value tag = {}, DownloadRules rules = {});
    /// The same as something to await, which fails with the message. Its events come before it ends.
    Task<> DownloadAsync(const std::string& path, const std::string& address, Value tag = {}, DownloadRules rules = {});
    /// Ends a download, which then fires no further event; who awaits it is cancelled. False when it is over or never
    /// was.
    bool RemoveDownload(int serialId);
    void RemoveAllDownloads();

    /// Bytes a second, measured over the last one.
    float CurrentSpeed() const;

    void Step() override;

private:
    struct Download {
        int id;
        std::string path, address;
        Value tag;
        DownloadRules rules;
        std::shared_ptr<Source<>> ended = nullptr;  // when somebody awaits it
        std::shared_ptr<HttpCall> call = nullptr;   // its last try; none while it waits for its turn
        std::int64_t told = 0;                      // bytes that were reported
        int retry = 0;

        /// One that a killed run left is used up by the next.
        std::string SideFile() const { return path + ".part"; }
    };

    struct Over {
        std::int64_t frame;
        Source<> ended;
        std::exception_ptr error;
    };

    bool IsFetching(const std::string& path) const;
    void StartNext();
    void Try(Download& download);
    void TryAgain(int id);
    void Finish(int id, const HttpAnswer& answer);
    void TakeFile(Download& download, const HttpAnswer& answer);
    static void GiveUp(const Download& download);
    void TellWaiters();
    void TellProgress(Download& download, std::int64_t length);
    template <class T>
    std::shared_ptr<T> EventOf(const Download& download) const;

    HttpClient& m_Http;
    EventComponent& m_Events;
    int m_LastId = 0;
    std::vector<Download> m_Downloads;  // in the order of adding, waiting ones too
    std::vector<Over> m_Over;           // to be told to those who await them once the events have been
    std::deque<std::pair<double, std::int64_t>> m_Received;  // when and how much, of the last second
};

}  // namespace engine
