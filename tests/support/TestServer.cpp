/*
 * Runs a small HTTP server on the local machine in a thread of its own, and answers GET and POST
 * through a handler that the test gives. Handle keeps each request for Seen, asks the handler and
 * sends its answer whole, without a length or in endless drops. The constructor returns only when
 * the server is running.
 */
#include "support/TestServer.h"

// As the packaged library was built
#define CPPHTTPLIB_OPENSSL_SUPPORT
#define CPPHTTPLIB_ZLIB_SUPPORT
#define CPPHTTPLIB_BROTLI_SUPPORT
#include <httplib.h>

#include <mutex>
#include <stdexcept>
#include <thread>

namespace {

constexpr std::size_t MostRequests = 20000;

/// Takes a port that was used a moment ago, but none that another server has.
void KeepToOneServer(socket_t socket) {
    const int yes = 1;
    setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
}

}  // namespace

struct TestServer::State {
    httplib::Server server;
    std::function<Answer(const Request&)> handler;
    std::thread thread;
    std::mutex lock;
    std::vector<Request> seen;
    int port = 0;

    // Runs on the server's threads. The lock covers only the list, so the handler may call Seen,
    // but it can also run for several requests at once.
    void Handle(const httplib::Request& asked, httplib::Response& response) {
        Request request{asked.method, asked.path, "", asked.body, {}};
        if (const auto mark = asked.target.find('?'); mark != std::string::npos) {
            request.query = asked.target.substr(mark + 1);
        }
        request.headers.assign(asked.headers.begin(), asked.headers.end());
        {
            const std::scoped_lock hold(lock);
            // From here on requests are neither kept nor passed to the handler.
            if (seen.size() >= MostRequests) {
                response.status = 503;
                return;
            }
            seen.push_back(request);
        }
        const Answer answer = handler(request);
        response.status = answer.status;
        if (answer.afterMilliseconds) response.set_header("X-Answer-After", std::to_string(answer.afterMilliseconds));
        if (answer.dribbles) {
            // Sends one byte every 20 ms and never says that it is done, so the client has to give
            // up first, or the server stop.
            response.set_chunked_content_provider(answer.type, [](std::size_t, httplib::DataSink& to) {
                std::this_thread::sleep_for(std::chrono::milliseconds(20));
                return to.write("x", 1);
            });
        } else if (answer.withoutLength) {
            // Copies the body, because it is sent after Handle has returned.
            const auto send = [body = answer.body](std::size_t, httplib::DataSink& to) {
                to.write(body.data(), body.size());
                to.done();
                return true;
            };
            response.set_chunked_content_provider(answer.type, send);
        } else {
            response.set_content(answer.body, answer.type.c_str());
        }
    }
};

std::string TestServer::Request::Header(const std::string& name) const {
    for (const auto& [each, value] : headers) {
        // The name has to match in case too; the first match counts, and a missing header gives an
        // empty text.
        if (each == name) return value;
    }
    return {};
}

TestServer::TestServer(std::function<Answer(const Request&)> handler, int port) : m_State(new State) {
    State& state = *m_State;
    state.handler = std::move(handler);
    const auto handle = [&state](const httplib::Request& request, httplib::Response& response) {
        state.Handle(request, response);
    };
    state.server.Get(".*", handle);
    state.server.Post(".*", handle);
    state.server.set_keep_alive_max_count(1);  // an idle connection would hold up the end
    state.server.set_socket_options(KeepToOneServer);
    // Port 0 or one that is taken leads to any free port, so callers should ask Address.
    const bool isFree = port != 0 && state.server.bind_to_port("127.0.0.1", port);
    state.port = isFree ? port : state.server.bind_to_any_port("127.0.0.1");
    if (state.port <= 0) throw std::runtime_error("The test server found no port");
    // The port is bound before the thread starts, so it is known and its failure can be thrown
    // here.
    state.thread = std::thread([&state] { state.server.listen_after_bind(); });
    while (!state.server.is_running()) std::this_thread::yield();
}

TestServer::TestServer(Files files)
    : TestServer([files = std::move(files)](const Request& request) {
          const auto found = files.find(request.path);
          return found == files.end() ? Answer{.status = 404, .body = "no such file"} : Answer{.body = found->second};
      }) {}

TestServer::~TestServer() {
    m_State->server.stop();
    // The thread uses the state by reference, so it has to end before the state goes.
    m_State->thread.join();
}

std::string TestServer::Address(const std::string& path) const {
    return "http://127.0.0.1:" + std::to_string(m_State->port) + path;
}

std::vector<TestServer::Request> TestServer::Seen() const {
    const std::scoped_lock hold(m_State->lock);
    return m_State->seen;
}
