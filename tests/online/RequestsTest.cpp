/*
 * Tests what becomes of a request when the server is slow, silent, forgetful or wrong, and how its
 * answers change the account. Troubles are ordered from the GameServer by the name of an API
 * before the request is made. Then frames run, and the tests compare what the callbacks said,
 * which calls the server saw and what the account holds now. The central rules are that a callback
 * runs at most once, that answers take effect in the server's order and that one bad answer
 * doesn't block the next request. Plain GET requests and the reporting of errors are tested at the
 * end.
 */
#include "online/ErrorLogger.h"

#include "engine/files/Program.h"
#include "online/HttpRequestManager.h"
#include "online/OnlineTest.h"
#include "online/WebApi.h"
#include "online/data/MainSceneData.h"
#include "online/data/MainServerData.h"
#include "runtime/entry/DataRepository.h"
#include "support/GameServer.h"

using namespace online;
using engine::Json;
using runtime::CustomGameEntry;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;
using testing::StartsWith;
using testing::UnorderedElementsAre;
using Trouble = GameServer::Trouble;

namespace {

// What HttpGetRequest fills from a text such as {"number": 5}.
struct Number {
    RECORD(Number);
    FIELD(int, number);
};

class RequestsTest : public OnlineTest {
protected:
    static constexpr int Second = 60;  // frames

    RequestsTest() { UseServer(server.Address()); }

    void LogIn() {
        // The token has to be there before the game's server is asked, hence the two frames in
        // between.
        login.OnlySDKLogin(nullptr, nullptr);
        Frames(2);
        login.LoginGameServer(nullptr, nullptr);
        app.FrameUntil([&] { return login.IsLogin(); }, 60);
        // A failed ASSERT leaves only this function, and the calling test goes on.
        ASSERT_TRUE(login.IsLogin());
    }
    // Success adds "word null" to said and failure "word failed" with its data, so tests have to
    // compare more than the word.
    void Upload(const std::string& word) { web.save_game_data(0, 0, 0, 0, "{}", Say(word), Say(word + " failed")); }
    // Gives an answer its place in the server's order and, with a name, a change to the account:
    // Place(7, "Bea") sets done to 7 and incremental to {"main_to":{"name":"Bea"}}. The name is
    // put into the JSON as it is, so it must not need escaping.
    static Trouble Place(int done, std::string name = "") {
        return {.change = [=](Json& answer) {
            answer.Set("done", done);
            if (!name.empty()) answer.Set("incremental", Json::Parse(R"({"main_to":{"name":")" + name + "\"}}"));
        }};
    }
    static const Main& Account() {
        return CustomGameEntry::Get<runtime::DataRepository>().GetDataInstance<MainServerData>()->ReadData();
    }

    GameServer server;
    WebApi& web = CustomGameEntry::Get<WebApi>();
};

}  // namespace

// Tries each call with each trouble. Afterwards one more upload must succeed, which shows that the
// call before it left nothing in the queue.
TEST_F(RequestsTest, EndOnceHoweverTheServerAnswers) {
    struct Call {
        std::string api;
        std::function<void()> make;
        // False for calls that may end without any callback when the player alone is told, as the
        // three names in tellsOnlyPlayer say.
        bool isAwaited = true;
    };
    LogIn();
    server.AddAccount("ann", "x", 4);
    // LoginGameServer is listed twice because it makes two requests, and each of them has to cope
    // with the troubles.
    const std::vector<Call> calls{
        {"save_game_data", [&] { Upload("said"); }},
        {"load_game_data", [&] { web.load_game_data(0, 0, 0, 0, Say("said"), Say("failed")); }},
        {"get_character_info", [&] { web.get_character_info("main", Say("said"), Say("failed")); }, false},
        {"check_age", [&] { web.check_age("ann", Say("said"), Say("failed")); }, false},
        {"temp_login", [&] { web.temp_login("ann", "x", 4, "Holmar", Say("said"), Say("failed")); }, false},
        {"pre_channels_login", [&] { login.LoginGameServer(Say("said"), Say("failed")); }},
        {"channels_login", [&] { login.LoginGameServer(Say("said"), Say("failed")); }},
    };
    const std::vector<std::pair<std::string, Trouble>> troubles{
        {"late", GameServer::Late()},
        {"never", GameServer::Never()},
        {"busy", GameServer::Refusal(12)},
        {"unknown", GameServer::Refusal(79)},
        {"logged out", GameServer::Refusal("error_88")},
        {"silent", GameServer::Refusal(496)},
        {"wrong password", GameServer::Refusal(999)},
        {"an unknown code", GameServer::Refusal(Json(5'000'000'000))},
        {"no code", GameServer::Refusal(nullptr)},
        {"no place in the order", {.change = [](Json& answer) { answer.Set("done", nullptr); }}},
        {"a place that is none", {.change = [](Json& answer) { answer.Set("done", "first"); }}},
        {"a change that is none",
         {.change = [](Json& answer) { answer.Set("incremental", Json::Parse(R"({"main_to":5})")); }}},
        {"a change of nothing", {.change = [](Json& answer) { answer.Set("incremental", 5); }}},
        {"broken", GameServer::Instead(200, R"({"status":tru})")},
        {"a web page", GameServer::Instead(200, "<html>Log in to this network</html>")},
        {"a list", GameServer::Instead(200, "[]")},
        {"empty", GameServer::Instead(200, "")},
        {"moved", GameServer::Instead(302, "")},
        {"out of order", GameServer::Instead(500, "")},
    };
    for (const Call& call : calls) {
        for (const auto& [name, trouble] : troubles) {
            SCOPED_TRACE(call.api + ": " + name);
            said.clear();
            server.Order(call.api, trouble);
            call.make();
            // 660 frames are more than twice the 300 or so after which an unanswered upload fails,
            // so late callbacks would still be counted.
            Frames(11 * Second);
            // Compares the names given in the list of troubles, so a trouble that is renamed there
            // has to be renamed here.
            const bool tellsOnlyPlayer = name == "logged out" || name == "silent" || name == "wrong password";
            EXPECT_EQ(said.size(), tellsOnlyPlayer && !call.isAwaited ? 0u : 1u);
            // Some troubles end the login, and the upload that follows needs one.
            if (!login.IsLogin()) LogIn();
            said.clear();
            Upload("after it");
            Frames(5);
            EXPECT_THAT(said, ElementsAre(StartsWith("after it null"))) << "nothing waits for what is over";
        }
    }
}

TEST_F(RequestsTest, WhoWasForgottenIsLoggedInAgainOnce) {
    LogIn();
    const Trouble forgotten = GameServer::Refusal("error_88");
    // The same refusal, but without a place in the order: it must lead to a new login all the
    // same.
    const Trouble outOfOrder{.change = [forgotten](Json& answer) {
        forgotten.change(answer);
        answer.Set("done", nullptr);
    }};
    struct Case {
        const char* name;
        std::vector<std::pair<const char*, Trouble>> troubles;
        std::string said;
        // Two stand for the refused upload and its repetition after the new login. If that login
        // fails, the upload isn't repeated and the count is one.
        int uploads = 2;
    };
    // The upload is repeated only once: when the second try is refused as well, it fails after two
    // uploads instead of logging in again without end.
    const Case cases[] = {
        {"after a restart", {{"save_game_data", forgotten}}, "upload null"},
        {"without a place in the order", {{"save_game_data", outOfOrder}}, "upload null"},
        {"again and again", {{"save_game_data", forgotten}, {"save_game_data", forgotten}}, "upload failed"},
        {"no login", {{"save_game_data", forgotten}, {"channels_login", GameServer::Refusal(12)}}, "upload failed", 1},
        {"no answer", {{"save_game_data", forgotten}, {"channels_login", GameServer::Never()}}, "upload failed", 1},
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(one.name);
        said.clear();
        // The server's list of calls grows through all the cases, so only the difference belongs
        // to this one.
        const auto uploads = [&] { return std::ranges::count(server.Calls(), "save_game_data"); };
        const auto before = uploads();
        for (const auto& [api, trouble] : one.troubles) server.Order(api, trouble);
        Upload("upload");
        Frames(11 * Second);
        EXPECT_THAT(said, ElementsAre(StartsWith(one.said)));
        EXPECT_EQ(uploads() - before, one.uploads);
    }
    said.clear();
    // Both uploads are refused while they are under way together, and both have to succeed in the
    // end, in whatever order.
    for (int i = 0; i < 2; ++i) server.Order("save_game_data", forgotten);
    Upload("one");
    Upload("other");
    Frames(20);
    EXPECT_THAT(said, UnorderedElementsAre("one null", "other null"));
}

TEST_F(RequestsTest, AnAnswerThatGotLostIsAskedForAgain) {
    LogIn();
    // 5100 milliseconds are 306 frames. The upload is still open after 290 frames and has failed
    // after 310, so the limit of about five seconds lies in between.
    server.Order("save_game_data", {.afterMilliseconds = 5100, .change = Place(50, "Ann").change});
    Upload("upload");
    Frames(5 * Second - 10);
    EXPECT_THAT(said, IsEmpty());
    Frames(20);
    EXPECT_THAT(said, ElementsAre("upload failed {}"));
    Frames(5 * Second);
    EXPECT_EQ(Account().name, "Ann") << "what it changed counts all the same";
    // The change arrives after the failure was told, and must not call back a second time.
    EXPECT_EQ(said.size(), 1u);
    const auto asked = server.Seen();
    ASSERT_EQ(asked.back().path, "/compensate_request");
    // The same id tells the server which request is meant, so the second one needs no body.
    EXPECT_EQ(asked.back().Header("request-id"), asked[asked.size() - 2].Header("request-id"));
    EXPECT_TRUE(asked.back().body.empty());
}

TEST_F(RequestsTest, AnswersCountInTheOrderOfTheServer) {
    LogIn();
    server.Order("save_game_data", Place(7, "Bea"));
    // 500 milliseconds are 30 frames. After 20, the answer with place 7 is there but held back,
    // because the other request is still open. After 40, place 5 is applied and then place 7, so
    // Bea remains.
    server.Order("save_game_data", {.afterMilliseconds = 500, .change = Place(5, "Ann").change});
    Upload("first");
    Upload("second");
    Frames(20);
    EXPECT_THAT(said, IsEmpty());
    Frames(20);
    EXPECT_THAT(said, UnorderedElementsAre("first null", "second null"));
    EXPECT_EQ(Account().name, "Bea") << "the later one by the server's count, though it came first";

    // Two can't have the same place.
    said.clear();
    // One of the two is accepted and the other fails, and neither is left waiting.
    server.Order("save_game_data", Place(9));
    server.Order("save_game_data", Place(9));
    Upload("one");
    Upload("other");
    Frames(20);
    EXPECT_EQ(said.size(), 2u);
    EXPECT_EQ(std::ranges::count_if(said, [](const auto& text) { return text.find("failed") != text.npos; }), 1);
}

TEST_F(RequestsTest, NotMoreThanTenAnswersWait) {
    LogIn();
    // As long as this request is open, answers to later ones are held back, for it might still get
    // an earlier place.
    server.Order("save_game_data", GameServer::Never());
    Upload("lost");
    for (int i = 0; i < 10; ++i) {
        Upload("waiting");
        Frames(3);
    }
    EXPECT_THAT(said, IsEmpty());
    Upload("one more");
    Frames(3);
    // Ten waited and the eleventh was too many, so all eleven fail at once. Only 33 frames have
    // passed, too few for the lost one to have failed by itself.
    EXPECT_EQ(said.size(), 11u);
    EXPECT_THAT(said, testing::Each(HasSubstr("failed")));
    Frames(12 * Second);
    EXPECT_EQ(said.size(), 12u) << "the lost one, too";
}

TEST_F(RequestsTest, TheAccountFollowsTheServer) {
    LogIn();
    EXPECT_EQ(Account().id, login.UserId());
    auto& player = CustomGameEntry::Get<MainSceneData>();
    const auto change = [&](const std::string& changes) { player.Dispatcher(Json::Parse(changes), true, "test"); };
    // Both parts name the timestamp: the cost is taken off first, then main_to sets it, which
    // gives 12 and not 7.
    change(
        R"({"main_to": {"name": "Ann", "money": 9, "timestamp": 12}, "cost": {"timestamp": 5, "money": 5, "luck": 1}})");
    EXPECT_EQ(Account().name, "Ann");
    EXPECT_EQ(Account().timestamp, 12) << "what it is now comes last";
    // Without a new value the cost counts: 12 - 5 = 7. Money stays at 9 although a cost is given
    // for it, and a null or an unknown part is passed over.
    change(R"({"cost": {"timestamp": 5, "money": 5}, "main_to": null, "nobody": 3})");
    EXPECT_EQ(Account().timestamp, 7);
    EXPECT_EQ(Account().money, 9);
    EXPECT_EQ(Account().id, login.UserId());
    // The money can't be read as a number, so the name that comes with it must not be applied
    // either.
    EXPECT_ANY_THROW(change(R"({"main_to": {"name": "Bea", "money": "much"}})"));
    EXPECT_EQ(Account().name, "Ann") << "all or nothing";
    // Empties what the server sent last, but the account in the repository stays as it was.
    player.Init({});
    EXPECT_FALSE(player.ServerUserInfo().main);
    EXPECT_EQ(Account().name, "Ann");
}

TEST_F(RequestsTest, GetATextFromAnywhere) {
    // Starts with the UTF-8 byte order mark, which must not keep the JSON behind it from being
    // read. The server refers to this text, so a new value changes its next answer.
    std::string text = "\xEF\xBB\xBF{\"number\": 5}";
    TestServer other([&](const TestServer::Request&) { return TestServer::Answer{.body = text}; });
    auto& http = CustomGameEntry::Get<HttpRequestManager>();
    int number = 0, failures = 0;
    const auto ask = [&](const std::string& address) {
        http.HttpGetRequest<Number>(
            address, [&](const Number& answer) { number = answer.number; }, [&] { ++failures; });
        Frames(3);
    };
    ask(other.Address("/where?who=Bea"));
    EXPECT_EQ(number, 5);
    // The address has a query, and its values must not get into the log.
    EXPECT_THAT(log, Not(HasSubstr("Bea")));
    text = "nothing";
    ask(other.Address("/"));
    ask("http://brimtal.example/");
    // One for a text that isn't JSON, one for a host other than the test server.
    EXPECT_EQ(failures, 2);
}

TEST_F(RequestsTest, ErrorsAreReportedButNeverAFlood) {
    CustomGameEntry::Get<ErrorLogger>();
    Frames(2);
    const auto reports = [&] { return std::ranges::count(server.Calls(), "report_exception"); };
    const auto fail = [](const std::string& what) { boot::Logger::Error(what); };
    server.Order("report_exception", GameServer::Refusal(12));
    const std::string& home = engine::Program::PersistentFolder();
    // The same message twice makes one report and the warning below makes none. The path of the
    // user's folder has to be taken out before it is sent.
    for (int i = 0; i < 2; ++i) fail("The roof leaks on " + home + "/Settings.json");
    boot::Logger::Warning("It might rain");
    Frames(5);
    ASSERT_EQ(reports(), 1);
    EXPECT_THAT(Json::Parse(server.Seen().back().body)["exception"].AsText(),
                testing::AllOf(StartsWith(R"(vantokrise error:{"exception":)"), HasSubstr("The roof leaks"),
                               testing::Not(HasSubstr(home))));
    // The failing report may cause an error itself. If that were reported in turn, each failure
    // would bring the next.
    server.Order("report_exception", GameServer::Instead(500, ""));
    fail("The floor, too");
    Frames(2 * Second);
    EXPECT_EQ(reports(), 2) << "a report that fails is no error to report";
    for (int i = 0; i < 6; ++i) fail("Leak " + std::to_string(i));
    Frames(2 * Second);
    fail("Anything else");
    Frames(2 * Second);
    // Two were sent before, so of the seven different errors raised since then only five got
    // through.
    EXPECT_EQ(reports(), 7);
}
