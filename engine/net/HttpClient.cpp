/*
 * Carries out HTTP and file requests with libcurl, mostly on one worker thread that starts with
 * the first request needing it. Send checks a request, wraps it in a Transfer and queues it under
 * m_Lock; Run takes it over, drives it through the multi handle and lets it finish. The answer
 * then travels through Results to HttpCall::Report, which calls the callback and completes the
 * wait. Refused, failed and abandoned requests take the same way back, so the work begun in Send
 * is finished in each case. Destroyed has to stop the thread before the multi handle goes.
 */
#include "engine/net/HttpClient.h"

#include <curl/curl.h>
#include <fmt/format.h>
#include <strings.h>

#include <algorithm>
#include <cerrno>
#include <climits>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <map>

#include "engine/core/Application.h"
#include "engine/data/Text.h"
#include "engine/net/Address.h"

namespace engine {

namespace {

// Lets a server on this machine put off its answer by so many milliseconds; LateBy ignores it from
// any other host.
constexpr const char* LateHeader = "X-Answer-After";

const char* ReasonOf(int status) {
    static const std::map<int, const char*> reasons = {
        {400, "Bad Request"},
        {401, "Unauthorized"},
        {403, "Forbidden"},
        {404, "Not Found"},
        {405, "Method Not Allowed"},
        {408, "Request Timeout"},
        {409, "Conflict"},
        {410, "Gone"},
        {413, "Payload Too Large"},
        {429, "Too Many Requests"},
        {500, "Internal Server Error"},
        {501, "Not Implemented"},
        {502, "Bad Gateway"},
        {503, "Service Unavailable"},
        {504, "Gateway Timeout"},
    };
    const auto found = reasons.find(status);
    // A status that isn't listed gives a message such as "HTTP/1.1 418 Error".
    return found == reasons.end() ? "Error" : found->second;
}

HttpOutcome OutcomeOf(CURLcode code) {
    switch (code) {
        case CURLE_UNSUPPORTED_PROTOCOL:
        case CURLE_URL_MALFORMAT:
        case CURLE_WEIRD_SERVER_REPLY:
        case CURLE_TOO_MANY_REDIRECTS:
        case CURLE_PARTIAL_FILE:
        case CURLE_GOT_NOTHING:
            return HttpOutcome::ProtocolError;
        case CURLE_OPERATION_TIMEDOUT:
            return HttpOutcome::Timeout;
        // Failed look-ups, refused connections and TLS errors end up here, with whatever else
        // isn't listed.
        default:
            return HttpOutcome::ConnectionError;
    }
}

bool HasLineBreak(const std::string& text) {
    return text.find_first_of("\r\n") != std::string::npos;
}

}  // namespace

HttpForm& HttpForm::Add(std::string name, std::string value) {
    fields.emplace_back(std::move(name), std::move(value));
    return *this;
}

std::string HttpForm::Encoded() const {
    std::string text;
    for (const auto& [name, value] : fields) {
        // The fields a = "1 2" and b = "x&y" give "a=1%202&b=x%26y": the escaping keeps a value's
        // own "&" from starting a new field.
        text += (text.empty() ? "" : "&") + EscapeQuery(name) + "=" + EscapeQuery(value);
    }
    return text;
}

HttpRequest HttpRequest::Post(std::string address, const HttpForm& form) {
    return {Method::Post, std::move(address), form.Encoded(), "application/x-www-form-urlencoded"};
}

HttpRequest HttpRequest::Post(std::string address, std::string body) {
    return {Method::Post, std::move(address), std::move(body), "application/json"};
}

HttpRequest& HttpRequest::Header(std::string name, std::string value) {
    headers.emplace_back(std::move(name), std::move(value));
    return *this;
}

std::string HttpAnswer::Header(std::string_view name) const {
    for (const auto& [each, value] : headers) {
        // The sizes are compared first because a string_view needn't end in a zero byte. The first
        // header of that name wins, and a missing one looks like an empty one.
        if (each.size() == name.size() && strncasecmp(each.data(), name.data(), name.size()) == 0) return value;
    }
    return {};
}

/// One request as whoever carries it out sees it.
struct HttpClient::Transfer {
    Transfer(HttpRequest what, std::shared_ptr<HttpCall> call, std::shared_ptr<Results::Work> work)
        : request(std::move(what)), call(std::move(call)), work(std::move(work)) {}
    // A refused request was never prepared; both pointers are null then, which libcurl accepts.
    ~Transfer() {
        curl_easy_cleanup(easy);
        curl_slist_free_all(headers);
    }

    // libcurl keeps pointers to this object, its error buffer, its body and its header list, so a
    // Transfer must stay where it is until its handle is cleaned up. That is why it is held by
    // unique_ptr.
    void Prepare() {
        easy = curl_easy_init();
        Set(CURLOPT_PRIVATE, this);
        Set(CURLOPT_URL, request.address.c_str());
        Set(CURLOPT_ERRORBUFFER, why);
        // Without this, libcurl may use signals for its timeouts, which doesn't go together with
        // threads.
        Set(CURLOPT_NOSIGNAL, 1L);
        Set(CURLOPT_PROTOCOLS_STR, "http,https,file");
        const bool here = IsLoopback(request.address);
        // An empty text switches proxies off, those from the environment too; a proxy would look
        // for "localhost" on its own machine.
        if (here) Set(CURLOPT_PROXY, "");
        // A redirect never leads to a local file, and from another machine it leads to https
        // alone.
        Set(CURLOPT_REDIR_PROTOCOLS_STR, here ? "http,https" : "https");
        Set(CURLOPT_FOLLOWLOCATION, request.followRedirects ? 1L : 0L);
        Set(CURLOPT_MAXREDIRS, 20L);
        // A server that takes the call and then says nothing must not hold a request for ever.
        Set(CURLOPT_CONNECTTIMEOUT, static_cast<long>(request.mostSilentSeconds));
        // Silence means fewer than 1000 bytes a second, for as long as the next option says.
        Set(CURLOPT_LOW_SPEED_LIMIT, 1000L);
        Set(CURLOPT_LOW_SPEED_TIME, static_cast<long>(request.mostSilentSeconds));
        // Zero sets no limit to the whole transfer.
        Set(CURLOPT_TIMEOUT, static_cast<long>(request.mostSeconds));
        // Nobody waits for the look-up of a host name that is no longer wanted: it can take half a minute.
        Set(CURLOPT_QUICK_EXIT, 1L);

        // A Content-Type among the request's own headers takes precedence; the one from
        // contentType is added only when there is none.
        bool typed = request.contentType.empty();
        for (const auto& [name, value] : request.headers) {
            // To libcurl "Name:" without a value means leaving the header out; "Name;" sends it
            // empty.
            AddHeader(value.empty() ? name + ";" : name + ": " + value);
            typed |= strcasecmp(name.c_str(), "Content-Type") == 0;
        }
        if (!typed) AddHeader("Content-Type: " + request.contentType);
        if (request.method == HttpRequest::Method::Post) {
            // Takes out the Expect header, with which libcurl may hold back a larger body until
            // the server agrees to it.
            AddHeader("Expect:");
            Set(CURLOPT_POST, 1L);
            // With the size given, a body may hold zero bytes. The body itself isn't copied by
            // libcurl and has to outlive the transfer.
            Set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body.size()));
            Set(CURLOPT_POSTFIELDS, request.body.data());
        } else if (request.method == HttpRequest::Method::Head) {
            Set(CURLOPT_NOBODY, 1L);
        }
        Set(CURLOPT_HTTPHEADER, headers);
        Set(CURLOPT_WRITEFUNCTION, &TakeBytes);
        Set(CURLOPT_WRITEDATA, this);
        Set(CURLOPT_HEADERFUNCTION, &TakeHeader);
        Set(CURLOPT_HEADERDATA, this);
    }

    // curl_easy_setopt is variadic and converts nothing, so the value must already have the type
    // the option expects: long for numbers and switches, curl_off_t for large sizes.
    template <class T>
    void Set(CURLoption option, T value) {
        curl_easy_setopt(easy, option, value);
    }
    void AddHeader(const std::string& line) { headers = curl_slist_append(headers, line.c_str()); }

    static std::size_t TakeBytes(char* bytes, std::size_t, std::size_t length, void* self) {
        // A count other than the given length makes libcurl end the transfer with a write error.
        return static_cast<Transfer*>(self)->Take(bytes, length) ? length : 0;
    }

    /// False ends the transfer; then the answer says why.
    bool Take(const char* bytes, std::size_t length) {
        if (request.method == HttpRequest::Method::Head) return true;
        call->m_Received += static_cast<std::int64_t>(length);
        // With mostBytes at 100, the hundredth byte still passes and the next one ends the
        // transfer. Local files have no such limit.
        if (call->m_Received > request.mostBytes && !IsLocal()) {
            answer.outcome = HttpOutcome::ProtocolError;
            answer.error = "The answer is too long";
            return false;
        }
        if (request.intoFile.empty()) {
            answer.bytes.append(bytes, length);
            return true;
        }
        // Opened with the first bytes, so an empty answer makes no file and leaves an older one of
        // that name as it was.
        if (!file) file = std::fopen(request.intoFile.c_str(), "wb");
        return (file && std::fwrite(bytes, 1, length, file) == length) || RefuseFile();
    }

    // Reads errno, so it has to follow the failed call directly. It returns false for Take to pass
    // on.
    bool RefuseFile() {
        answer.outcome = HttpOutcome::FileError;
        answer.error = fmt::format("Can't write '{}': {}", request.intoFile, std::strerror(errno));
        return false;
    }

    static std::size_t TakeHeader(char* bytes, std::size_t, std::size_t length, void* self) {
        auto& transfer = *static_cast<Transfer*>(self);
        const std::string_view line(bytes, length);
        const std::size_t colon = line.find(':');
        // Every answer in a chain begins with its status line, so only the headers of the last one
        // remain.
        if (line.starts_with("HTTP/")) {
            transfer.answer.headers.clear();  // those of a redirect
        } else if (colon != std::string_view::npos) {
            transfer.answer.headers.emplace_back(Trimmed(line.substr(0, colon)), Trimmed(line.substr(colon + 1)));
        }
        return length;
    }

    bool IsLocal() const { return request.address.starts_with("file:"); }

    void Finish(CURLcode code) {
        std::int64_t late = LateBy();
        const int most = std::min(request.mostSilentSeconds, request.mostSeconds ? request.mostSeconds : INT_MAX);
        // The delay counts against the time limits as real silence would: with 9 silent seconds
        // and no total limit, 12000 milliseconds become a timeout after 9000.
        if (late > most * 1000) {
            late = most * 1000;
            code = CURLE_OPERATION_TIMEDOUT;
        }
        long status = 0;
        curl_easy_getinfo(easy, CURLINFO_RESPONSE_CODE, &status);
        // Comes before the judging, since closing can still fail and its message has to stand. The
        // body of an error status isn't kept as a file.
        CloseFile(code == CURLE_OK && status < 400);
        // A missing local file looks like a missing one on a server, so callers need to know one
        // case only.
        if (code == CURLE_FILE_COULDNT_READ_FILE) {
            code = CURLE_OK;
            status = 404;
        }
        answer.status = static_cast<int>(status);
        // A reason noted by Take or RefuseFile is more exact than the write error libcurl reports
        // for it.
        if (answer.error.empty()) Judge(code);
        Deliver(late);
    }

    /// Milliseconds of the game's own time.
    std::int64_t LateBy() const {
        const char* last = nullptr;
        curl_easy_getinfo(easy, CURLINFO_EFFECTIVE_URL, &last);
        // The address after all redirects counts, not the one asked for. A missing, unreadable or
        // negative number means no delay.
        return last && IsLoopback(last) ? std::max(std::atoll(answer.Header(LateHeader).c_str()), 0ll) : 0;
    }

    void Judge(CURLcode code) {
        if (code == CURLE_GOT_NOTHING) {
            answer.error = "Received no data in response";
        } else if (code != CURLE_OK) {
            // The buffer holds the details when libcurl wrote any; otherwise the general text for
            // the code has to do.
            answer.error = *why ? why : curl_easy_strerror(code);
        } else if (answer.status >= 400) {
            answer.error = fmt::format("HTTP/1.1 {} {}", answer.status, ReasonOf(answer.status));
        }
        if (!answer.error.empty()) answer.outcome = code == CURLE_OK ? HttpOutcome::HttpError : OutcomeOf(code);
    }

    /// A file that isn't kept is gone before anybody hears of it.
    void CloseFile(bool keep) {
        if (!file) return;
        // Buffered bytes may reach the disk only now, so a full disk can show up here first. The
        // exchange makes a second call do nothing.
        const bool isWritten = std::fclose(std::exchange(file, nullptr)) == 0;
        if (keep && isWritten) return;
        if (keep) RefuseFile();
        std::remove(request.intoFile.c_str());
    }

    // Delivers even though nobody may want the answer, because the work has to be finished; a
    // released call ignores it in Report.
    void Abandon() {
        CloseFile(false);
        Deliver();
    }

    /// Hands everything over: from here on the call and what hangs on it belong to the main thread alone.
    void Deliver(std::int64_t afterMilliseconds = 0) {
        auto kept = std::make_shared<HttpAnswer>(std::move(answer));
        Results::Report report = [call = std::move(call), kept = std::move(kept)] { call->Report(std::move(*kept)); };
        std::exchange(work, nullptr)->Finish(std::move(report), afterMilliseconds);
    }

    HttpRequest request;
    std::shared_ptr<HttpCall> call;
    std::shared_ptr<Results::Work> work;
    HttpAnswer answer;
    CURL* easy = nullptr;
    curl_slist* headers = nullptr;
    std::FILE* file = nullptr;
    char why[CURL_ERROR_SIZE] = {};
};

void HttpCall::Release() {
    // The exchange makes a second release do nothing.
    if (m_Released.exchange(true)) return;
    m_Then = {};
    // The worker sees the flag when it comes round; waking it spares up to a second of waiting in
    // its poll.
    if (auto* client = m_Done ? nullptr : Find<HttpClient>()) client->Wake();
    m_Ended.Cancel();
}

void HttpCall::Report(HttpAnswer answer) {
    if (m_Released) return;
    m_Answer = std::move(answer);
    m_Done = true;
    // Done is set and the callback moved out before it runs, so it sees a finished call and can't
    // be run twice. Those who await the call come after it.
    if (const auto then = std::exchange(m_Then, {})) then(m_Answer);
    m_Ended.Complete();
}

HttpClient::HttpClient() = default;
HttpClient::~HttpClient() {
    Destroyed();
}

std::shared_ptr<HttpCall> HttpClient::Send(HttpRequest request, std::function<void(const HttpAnswer&)> then) {
    auto call = std::make_shared<HttpCall>();
    call->m_Then = std::move(then);
    auto transfer = std::make_unique<Transfer>(std::move(request), call, Application::The().Results().Begin());

    std::string refusal;
    if (!IsSafeAddress(transfer->request.address)) {
        refusal = "This address is not asked: only https, local files, and http on this machine";
    }
    for (const auto& [name, value] : transfer->request.headers) {
        // A line break would end the header early and make the rest of the text a header of its
        // own.
        if (HasLineBreak(name) || HasLineBreak(value)) refusal = "A header of the request holds a line break";
    }
    if (!refusal.empty()) {
        transfer->answer.outcome = HttpOutcome::ProtocolError;
        transfer->answer.error = refusal;
        // A refusal arrives like any other answer, through Results, so callers handle it in the
        // same place as a failure.
        transfer->Deliver();
        return call;
    }

    static const CURLcode once = curl_global_init(CURL_GLOBAL_DEFAULT);
    static_cast<void>(once);
    if (Application::The().Clock().IsVirtual() && transfer->IsLocal()) {
        // The next frame would wait for it anyway. And as long as a program has no second thread, its shared pointers
        // count faster.
        transfer->Prepare();
        transfer->Finish(curl_easy_perform(transfer->easy));
        return call;
    }
    // The handle is made before the thread, which uses it from its first round on.
    if (!m_Multi) {
        m_Multi = curl_multi_init();
        m_Thread = std::thread([this] { Run(); });
    }
    {
        const std::scoped_lock hold(m_Lock);
        m_New.push_back(std::move(transfer));
    }
    Wake();
    return call;
}

void HttpClient::Wake() {
    // Of the multi functions, this is the one that other threads may call while the worker uses
    // the handle.
    if (m_Multi) curl_multi_wakeup(m_Multi);
}

void HttpClient::Run() {
    std::vector<std::unique_ptr<Transfer>> running;
    const auto drop = [&](Transfer* transfer) {
        // The handle must leave the multi before the erasing destroys the Transfer, which cleans
        // it up.
        curl_multi_remove_handle(m_Multi, transfer->easy);
        std::erase_if(running, [transfer](const auto& each) { return each.get() == transfer; });
    };
    for (;;) {
        std::vector<std::unique_ptr<Transfer>> added;
        bool stop = false;
        {
            const std::scoped_lock hold(m_Lock);
            // New transfers and the stop flag are read under one lock, so those queued before the
            // stop are abandoned below with the rest.
            added.swap(m_New);
            stop = m_Stop;
        }
        for (auto& transfer : added) {
            transfer->Prepare();
            curl_multi_add_handle(m_Multi, transfer->easy);
            running.push_back(std::move(transfer));
        }
        // Goes backwards because drop erases the entry: after index 2 is gone, index 1 is still
        // the next to look at.
        for (std::size_t i = running.size(); i-- > 0;) {
            Transfer* transfer = running[i].get();
            if (!stop && !transfer->call->m_Released) continue;
            transfer->Abandon();
            drop(transfer);
        }
        if (stop) return;

        int left = 0;
        curl_multi_perform(m_Multi, &left);
        while (const CURLMsg* message = curl_multi_info_read(m_Multi, &left)) {
            Transfer* transfer = nullptr;
            curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
            // The message is valid only until its handle is removed, so its result is read before
            // drop.
            transfer->Finish(message->data.result);
            drop(transfer);
        }
        // Returns early when a socket is ready or Wake was called; a wake-up that came just before
        // isn't lost.
        curl_multi_poll(m_Multi, nullptr, 0, 1000, nullptr);
    }
}

// Stop, wake, join, clean up, in this order: the worker uses the handle until it has returned. A
// second call finds no handle and does nothing.
void HttpClient::Destroyed() {
    if (!m_Multi) return;
    {
        const std::scoped_lock hold(m_Lock);
        m_Stop = true;
    }
    Wake();
    m_Thread.join();
    curl_multi_cleanup(std::exchange(m_Multi, nullptr));
}

Task<HttpAnswer> Ask(HttpRequest request) {
    // The coroutine holds the call itself, so its answer is still there after the wait. A failed
    // request is told by the answer's outcome.
    const std::shared_ptr<HttpCall> call = Get<HttpClient>().Send(std::move(request));
    co_await call->Wait();
    co_return call->Answer();
}

}  // namespace engine
