#include "engine/net/HttpClient.h"

#include <dlfcn.h>
#include <gmock/gmock.h>
#include <netdb.h>

#include <atomic>
#include <chrono>
#include <filesystem>
#include <thread>

#include "engine/core/Application.h"
#include "engine/files/Files.h"
#include "engine/files/Program.h"
#include "engine/net/Address.h"
#include "support/TestServer.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

/// While it is set, no host name is found out, as with bad Wi-Fi; for ten seconds at most.
std::atomic<bool> NamesAreSlow = false;
std::atomic<int> LookUps = 0;

void Rest() {
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
}

}  // namespace

/// Stands before the system's own.
extern "C" int getaddrinfo(const char* name, const char* service, const addrinfo* wanted, addrinfo** found) {
    if (NamesAreSlow) {
        ++LookUps;
        for (int i = 0; i < 10'000 && NamesAreSlow; ++i) Rest();
        --LookUps;
        return EAI_AGAIN;
    }
    static const auto real = reinterpret_cast<decltype(&getaddrinfo)>(dlsym(RTLD_NEXT, "getaddrinfo"));
    return real(name, service, wanted, found);
}

namespace {

class HttpClientTest : public testing::Test {
protected:
    Application app{{}};

    HttpAnswer AnswerTo(HttpRequest request) {
        const auto call = Get<HttpClient>().Send(std::move(request));
        EXPECT_FALSE(call->Done()) << "nothing completes inside the call";
        EXPECT_TRUE(app.FrameUntil([&] { return call->Done(); }, 600));
        return call->Answer();
    }
};

}  // namespace

TEST_F(HttpClientTest, TellsOutcomesApart) {
    TestServer server({{"/a", "hello"}, {"/empty", ""}});
    const std::string file = Program::PersistentFolder() + "/some file.txt";
    Files::Write(file, "from disk");
    std::string closed;
    {
        TestServer gone(TestServer::Files{});
        closed = gone.Address("/");
    }
    struct Case {
        std::string address;
        HttpOutcome outcome;
        std::string bytes, error;
    };
    for (const Case& each : {
             Case{server.Address("/a"), HttpOutcome::Success, "hello", ""},
             Case{server.Address("/empty"), HttpOutcome::Success, "", ""},
             Case{server.Address("/none"), HttpOutcome::HttpError, "no such file", "HTTP/1.1 404 Not Found"},
             Case{Program::AddressOf(file), HttpOutcome::Success, "from disk", ""},
             Case{Program::AddressOf(file + "x"), HttpOutcome::HttpError, "", "HTTP/1.1 404 Not Found"},
             Case{closed, HttpOutcome::ConnectionError, "", "connect"},
             Case{"http://game.invalid/", HttpOutcome::ProtocolError, "", "not asked"},
             Case{"ftp://127.0.0.1/", HttpOutcome::ProtocolError, "", "not asked"},
             Case{"", HttpOutcome::ProtocolError, "", "not asked"},
         }) {
        const HttpAnswer answer = AnswerTo(HttpRequest::Get(each.address));
        EXPECT_EQ(answer.outcome, each.outcome) << each.address;
        EXPECT_EQ(answer.bytes, each.bytes) << each.address;
        EXPECT_THAT(answer.error, HasSubstr(each.error)) << each.address;
        EXPECT_EQ(answer.error.empty(), answer.Ok()) << each.address;
    }
}

TEST_F(HttpClientTest, SendsWhatItIsGiven) {
    TestServer server([](const TestServer::Request& request) { return TestServer::Answer{.body = request.body}; });
    AnswerTo(HttpRequest::Post(server.Address("/form"), HttpForm().Add("name", "a b&c").Add("字", "=")));
    AnswerTo(HttpRequest::Post(server.Address("/json"), "{}").Header("token", "t").Header("area", ""));
    AnswerTo(HttpRequest::Post(server.Address("/own"), "x").Header("content-type", "text/plain"));
    const HttpAnswer head = AnswerTo(HttpRequest::Head(server.Address("/head")));
    const auto seen = server.Seen();
    ASSERT_EQ(seen.size(), 4u);
    EXPECT_EQ(seen[0].body, "name=a%20b%26c&%E5%AD%97=%3D");
    EXPECT_EQ(seen[0].Header("Content-Type"), "application/x-www-form-urlencoded");
    EXPECT_EQ(seen[1].Header("Content-Type"), "application/json");
    EXPECT_EQ(seen[1].Header("token"), "t");
    EXPECT_EQ(seen[2].Header("content-type"), "text/plain");
    EXPECT_EQ(head.Header("content-length"), "0");
    const HttpAnswer smuggled = AnswerTo(HttpRequest::Get(server.Address("/")).Header("token", "a\r\nadmin: 1"));
    EXPECT_EQ(smuggled.outcome, HttpOutcome::ProtocolError);
    EXPECT_EQ(server.Seen().size(), 4u);
}

TEST_F(HttpClientTest, AnswersComeInTheOrderOfTheRequestsAndLateOnesLater) {
    TestServer server([](const TestServer::Request& request) {
        if (request.path == "/slow") std::this_thread::sleep_for(std::chrono::milliseconds(50));
        return TestServer::Answer{.afterMilliseconds = request.path == "/late" ? 5000 : 0};
    });
    std::vector<std::string> order;
    const auto send = [&](const std::string& path) {
        return Get<HttpClient>().Send(HttpRequest::Get(server.Address(path)),
                                      [&order, path](const HttpAnswer&) { order.push_back(path); });
    };
    send("/late");
    send("/slow");
    const auto dropped = send("/dropped");
    send("/quick");
    dropped->Release();
    app.Frame();
    EXPECT_THAT(order, ElementsAre("/slow", "/quick")) << "virtual time waits for requests under way";
    const std::int64_t begun = app.Clock().UnixMilliseconds();
    EXPECT_TRUE(app.FrameUntil([&] { return order.size() == 3; }));
    EXPECT_NEAR(static_cast<double>(app.Clock().UnixMilliseconds() - begun), 5000, 20);
}

TEST_F(HttpClientTest, AServerThatComesToNoEndIsGivenUp) {
    std::atomic<bool> isOver = false;
    TestServer server([&isOver](const TestServer::Request& request) -> TestServer::Answer {
        if (request.path == "/late") return {.afterMilliseconds = 3'600'000};
        if (request.path == "/long") return {.body = std::string((1 << 20) + 1, 'x')};
        if (request.path == "/dribbling") return {.dribbles = true};
        for (int i = 0; i < 10'000 && !isOver; ++i) Rest();
        return {};
    });
    const auto ask = [&](const char* path, int mostSilentSeconds, int mostSeconds) {
        HttpRequest request = HttpRequest::Get(server.Address(path));
        request.mostSilentSeconds = mostSilentSeconds;
        request.mostSeconds = mostSeconds;
        return AnswerTo(std::move(request)).outcome;
    };
    EXPECT_EQ(ask("/silent", 1, 0), HttpOutcome::Timeout);
    EXPECT_EQ(ask("/dribbling", 1, 0), HttpOutcome::Timeout);
    EXPECT_EQ(ask("/dribbling", 60, 1), HttpOutcome::Timeout);
    EXPECT_EQ(ask("/late", 2, 0), HttpOutcome::Timeout);
    EXPECT_EQ(ask("/late", 60, 2), HttpOutcome::Timeout);
    EXPECT_EQ(ask("/long", 60, 0), HttpOutcome::ProtocolError);
    isOver = true;
}

TEST_F(HttpClientTest, AFullDiskIsNoTroubleOfTheNetwork) {
    const std::string folder = Program::PersistentFolder(), full = folder + "/full";
    for (const std::size_t length : {10u, 1'000'000u}) {
        std::filesystem::create_symlink("/dev/full", full);
        TestServer server({{"/a", std::string(length, 'x')}});
        HttpRequest request = HttpRequest::Get(server.Address("/a"));
        request.intoFile = full;
        const HttpAnswer answer = AnswerTo(std::move(request));
        EXPECT_EQ(answer.outcome, HttpOutcome::FileError);
        EXPECT_EQ(answer.error, "Can't write '" + full + "': No space left on device");
    }
}

TEST_F(HttpClientTest, CanBeAwaitedAndAbandoned) {
    TestServer server([](const TestServer::Request&) {
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
        return TestServer::Answer{.body = "x"};
    });
    const Task<HttpAnswer> task = Ask(HttpRequest::Get(server.Address()));
    EXPECT_TRUE(app.FrameUntil([&] { return task.Done(); }, 600));
    EXPECT_EQ(task.Result().bytes, "x");
    Get<HttpClient>().Send(HttpRequest::Get(server.Address()));  // the application ends while it is under way
}

TEST(SlowNetworkTest, ASlowLookUpHoldsUpNeitherOtherRequestsNorTheEnd) {
    TestServer server(TestServer::Files{{"/a", "hello"}});
    {
        Application app{{.headless = false}};
        const auto until = [&app](auto&& condition) {
            for (int i = 0; i < 10'000 && !condition(); ++i) {
                app.Frame();
                Rest();
            }
        };
        NamesAreSlow = true;
        const auto slow = Get<HttpClient>().Send(HttpRequest::Get("https://slow.invalid/"));
        until([] { return LookUps > 0; });
        slow->Release();
        const auto quick = Get<HttpClient>().Send(HttpRequest::Get(server.Address("/a")));
        until([&] { return quick->Done(); });
        EXPECT_EQ(quick->Answer().bytes, "hello");
        EXPECT_EQ(LookUps, 1) << "the other request waited for it";
        Get<HttpClient>().Send(HttpRequest::Get("https://slow.invalid/"));
        until([] { return LookUps > 1; });
    }
    EXPECT_EQ(LookUps, 2) << "the end waited for it";
    NamesAreSlow = false;
    while (LookUps > 0) Rest();
}

TEST(AddressTest, KnowsThisMachine) {
    for (const char* here : {"http://localhost:80/a", "http://127.0.0.1", "http://127.9.9.9:1/", "http://[::1]:8/x",
                             "HTTP://LocalHost/"}) {
        EXPECT_TRUE(IsLoopback(here)) << here;
    }
    for (const char* away : {"http://127.0.0.1.example/", "http://localhost.example/", "http://a@10.0.0.1/",
                             "http://localhost@example/", "nonsense", ""}) {
        EXPECT_FALSE(IsLoopback(away)) << away;
        EXPECT_FALSE(IsSafeAddress(away)) << away;
    }
    EXPECT_TRUE(IsSafeAddress("https://example/"));
}
