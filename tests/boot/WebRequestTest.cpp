#include <gmock/gmock.h>

#include "boot/util/WebRequestComponentExtension.h"
#include "boot/util/ZorvWebRequestAgentHelper.h"
#include "engine/core/Application.h"
#include "engine/core/Log.h"
#include "engine/event/EventComponent.h"
#include "support/TestServer.h"

using namespace boot;
using engine::On;
using engine::WebRequestComponent;
using engine::WebRequestFailed;
using engine::WebRequestSucceeded;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

namespace {

class WebRequestTest : public testing::Test {
protected:
    WebRequestTest() {
        auto& events = engine::Get<engine::EventComponent>();
        events.Subscribe<WebRequestSucceeded>(
            On([this](const engine::Value&, const std::shared_ptr<WebRequestSucceeded>& event) {
                said.push_back(std::to_string(event->serialId) + " " + event->bytes);
            }));
        events.Subscribe<WebRequestFailed>(
            On([this](const engine::Value&, const std::shared_ptr<WebRequestFailed>& event) {
                said.push_back(std::to_string(event->serialId) + " failed: " + event->message);
            }));
        requests.AddAgent<ZorvWebRequestAgentHelper>();
    }
    engine::Application app{{}};
    WebRequestComponent& requests = engine::Get<WebRequestComponent>();
    std::vector<std::string> said;
};

}  // namespace

TEST_F(WebRequestTest, AnswersHoldTheServersOwnState) {
    const std::vector<std::pair<std::string, std::string>> cases = {
        {R"({"code": 200, "msg": "ok"})", R"(1 {"code": 200, "msg": "ok"})"},
        {R"({"code": 500, "msg": "busy"})", "2 failed: code:500 msg:busy"},
        {R"({"msg": "fine"})", R"(3 {"msg": "fine"})"},
        {R"({"msg": "the code is missing"})", "4 failed: code:0 msg:the code is missing"},
        {"code and msg in words", "5 code and msg in words"},
        {R"(["code", "msg"])", R"(6 ["code", "msg"])"},
        {"", "7 "},
    };
    TestServer server([&cases](const TestServer::Request& request) {
        return TestServer::Answer{.body = cases[std::stoul(request.path.substr(1))].first};
    });
    std::vector<std::string> expected;
    for (std::size_t i = 0; i < cases.size(); ++i) {
        requests.AddWebRequest(server.Address("/" + std::to_string(i)));
        expected.push_back(cases[i].second);
    }
    EXPECT_TRUE(app.FrameUntil([&] { return said.size() == cases.size(); }, 100));
    EXPECT_EQ(said, expected);
}

TEST_F(WebRequestTest, HeadersAreSentAndTheirValuesNeverLogged) {
    TestServer server([](const TestServer::Request& request) { return TestServer::Answer{.body = request.body}; });
    std::vector<std::string> log;
    const auto listening = engine::Log::Listen([&log](auto, const std::string& text) { log.push_back(text); });
    const engine::HttpFields header = {{"token", "very secret"}, {"area", "1"}};
    using Extension = WebRequestComponentExtension;
    Extension::AddWebRequestWithHeader(requests, server.Address("/get"), header);
    Extension::AddWebRequestWithHeader(requests, server.Address("/form"), engine::HttpForm().Add("a", "b"), header);
    Extension::AddWebRequestWithHeader(requests, server.Address("/raw"), engine::HttpBytes{"{\xFF}"}, 5, header);
    EXPECT_TRUE(app.FrameUntil([&] { return said.size() == 3; }, 100));
    EXPECT_THAT(said, ElementsAre("3 {\xEF\xBF\xBD}", "1 ", "2 a=b")) << "the higher priority first";
    for (const auto& request : server.Seen()) EXPECT_EQ(request.Header("token"), "very secret");
    EXPECT_THAT(log, Contains(HasSubstr("token")));
    EXPECT_THAT(log, Not(Contains(HasSubstr("secret"))));
}

TEST_F(WebRequestTest, ARemovedRequestIsSilentAndItsAgentFree) {
    TestServer server({{"/a", "a"}, {"/b", "b"}, {"/c", "c"}});
    const int running = requests.AddWebRequest(server.Address("/a"));
    const int waiting = requests.AddWebRequest(server.Address("/b"));
    requests.AddWebRequest(server.Address("/c"));
    app.Frame();
    EXPECT_TRUE(requests.RemoveWebRequest(running));
    EXPECT_TRUE(requests.RemoveWebRequest(waiting));
    EXPECT_FALSE(requests.RemoveWebRequest(running));
    for (int i = 0; i < 10; ++i) app.Frame();
    EXPECT_THAT(said, ElementsAre("3 c"));
}

TEST(JointUrlTest, EncodesItsPairs) {
    using Extension = WebRequestComponentExtension;
    EXPECT_EQ(Extension::JointUrl("u", {{"b", "2"}, {"a", "1&?"}}), "u?b=2&a=1%26%3F");
    EXPECT_EQ(Extension::JointUrl("u", engine::HttpFields()), "u?");
    EXPECT_EQ(Extension::JointUrl("u", nullptr), "u");
}
