#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

/// A small web server on this machine that lives as long as the test holds it. It answers a bounded number of requests
/// and closes them all when it goes.
class TestServer {
public:
    struct Request {
        std::string method, path, query, body;
        std::vector<std::pair<std::string, std::string>> headers;
        std::string Header(const std::string& name) const;
    };
    struct Answer {
        int status = 200;
        std::string body = {};
        std::string type = "text/plain";
        /// How much later the game gets it, in its own time.
        int afterMilliseconds = 0;
        /// Sends the body piece by piece and doesn't say how long it is.
        bool withoutLength = false;
        /// Sends a letter now and then, without end.
        bool dribbles = false;
    };

    using Files = std::map<std::string, std::string>;

    /// The handler runs on the server's threads. It listens on that port if it is free, else on any.
    explicit TestServer(std::function<Answer(const Request&)> handler, int port = 0);
    /// Serves these paths; everything else is 404.
    explicit TestServer(Files files);
    ~TestServer();

    /// "http://127.0.0.1:…" and the path.
    std::string Address(const std::string& path = "") const;
    /// What was asked so far, in the order in which it came.
    std::vector<Request> Seen() const;

private:
    struct State;
    std::unique_ptr<State> m_State;
};
