#pragma once

#include <atomic>
#include <cstdint>
#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <thread>
#include <utility>
#include <variant>
#include <vector>

#include "engine/core/Flow.h"
#include "engine/core/Results.h"
#include "engine/scene/Component.h"

namespace engine {

/// Names and values in the order in which they are sent, or came.
using HttpFields = std::vector<std::pair<std::string, std::string>>;

/// The fields of a form, sent as a web page would send them.
struct HttpForm {
    HttpForm& Add(std::string name, std::string value);
    std::string Encoded() const;
    HttpFields fields;
};

/// Bytes to post as they are.
struct HttpBytes {
    std::string bytes;
};
/// Nothing (then it is a GET), a form, or bytes.
using HttpBody = std::variant<std::monostate, HttpForm, HttpBytes>;

/// What is asked of an address: "https://…", "http://…" of this machine, or "file://…".
struct HttpRequest {
    enum class Method { Get, Head, Post };

    static HttpRequest Get(std::string address) { return {Method::Get, std::move(address), {}, {}}; }
    static HttpRequest Head(std::string address) { return {Method::Head, std::move(address), {}, {}}; }
    static HttpRequest Post(std::string address, const HttpForm& form);
    /// The body counts as JSON unless a header says otherwise.
    static HttpRequest Post(std::string address, std::string body);

    HttpRequest& Header(std::string name, std::string value);

    Method method;
    std::string address, body, contentType;
    HttpFields headers;
    bool followRedirects = true;
    /// Where the answer's bytes go instead of into memory. There is a file afterwards only if the request succeeded and
    /// bytes came.
    std::string intoFile;

    // What the answer may cost: who sends more, or takes longer, is given up. Only local files may have any size.
    static constexpr std::int64_t MostTextBytes = 1 << 20;
    std::int64_t mostBytes = MostTextBytes;
    /// In a row, in which less than a kilobyte a second comes.
    int mostSilentSeconds = 15;
    /// For all of it; 0 for as long as something comes.
    int mostSeconds = 30;

private:
    HttpRequest(Method method, std::string address, std::string body, std::string contentType)
        : method(method), address(std::move(address)), body(std::move(body)), contentType(std::move(contentType)) {}
};

enum class HttpOutcome {
    Success,
    ConnectionError,  ///< nobody there, no network, a refused certificate
    Timeout,          ///< no whole answer in the time that it may take
    ProtocolError,    ///< an address that can't be asked, an answer that makes no sense or was cut off
    HttpError,        ///< a status of 400 or more; its bytes are there all the same
    FileError,        ///< this device can't write the file: its disk is full, its folder can't be written
};

struct HttpAnswer {
    HttpOutcome outcome = HttpOutcome::Success;
    int status = 0;
    /// Empty on success. For a status it reads like "HTTP/1.1 404 Not Found".
    std::string error;
    HttpFields headers;
    std::string bytes;

    bool Ok() const { return outcome == HttpOutcome::Success; }
    /// The header of that name in any case of letters, or nothing.
    std::string Header(std::string_view name) const;
};

/// A request under way. Look at it each frame, await it, or have it call back.
class HttpCall {
public:
    bool Done() const { return m_Done; }
    const HttpAnswer& Answer() const { return m_Answer; }
    /// Bytes that have come so far.
    std::int64_t Received() const { return m_Received; }
    Task<> Wait() const { return m_Ended.Wait(); }
    /// Ends the request, or forgets its answer. It won't report any more; those who await it are cancelled.
    void Release();

private:
    friend class HttpClient;

    void Report(HttpAnswer answer);

    bool m_Done = false;
    HttpAnswer m_Answer;
    std::function<void(const HttpAnswer&)> m_Then;
    Source<> m_Ended;
    std::atomic<std::int64_t> m_Received = 0;
    std::atomic<bool> m_Released = false;
};

/// Asks web servers and local files alike. One thread carries all requests; their answers arrive in step 3 of a later
/// frame. Certificates and host names are checked the standard way. Nothing is asked again by itself.
///
/// A server on this machine can answer late by virtual time: its header "X-Answer-After" names the milliseconds. It is
/// silent until then.
class HttpClient : public FrameworkComponent {
public:
    HttpClient();
    ~HttpClient() override;

    /// Dropping the handle doesn't end the request, `Release` does.
    std::shared_ptr<HttpCall> Send(HttpRequest request, std::function<void(const HttpAnswer&)> then = {});

    void Destroyed() override;

private:
    friend class HttpCall;
    struct Transfer;

    void Wake();
    void Run();

    void* m_Multi = nullptr;
    std::thread m_Thread;
    std::mutex m_Lock;  // guards the two below
    std::vector<std::unique_ptr<Transfer>> m_New;
    bool m_Stop = false;
};

/// Sends a request and yields its answer; a failure is an answer too.
Task<HttpAnswer> Ask(HttpRequest request);

}  // namespace engine
