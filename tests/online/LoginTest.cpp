/*
 * Tests the login in its two stages. OnlySDKLogin gets a token from the device or the store's SDK,
 * and LoginGameServer then takes that token to the game's server, which answers with the player's
 * id and secrets. Callbacks write to said, mostly after some frames, so a test runs frames before
 * it looks. Several tests also search the log to make sure that tokens and ids never get into it.
 * The last two cover the numbering of cards and the choice of language.
 */
#include "online/LoginManager.h"

#include "engine/files/Program.h"
#include "online/OnlineTest.h"
#include "online/store/SDKHolmar.h"
#include "online/store/SteamWindowsSDK.h"
#include "online/store/TapTapWindowsSDK.h"
#include "runtime/constants/BusinessConstants.h"
#include "runtime/saves/LocalDataSaveUtil.h"
#include "support/TestServer.h"

using namespace online;
using engine::Json;
using runtime::CustomGameEntry;
using runtime::GameConfig;
using runtime::LocalDataSaveUtil;
using testing::AllOf;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

namespace {

class LoginTest : public OnlineTest {
protected:
    // The first stage only: it can bring a token, but IsLogin stays false until the game's server
    // has answered, too.
    void Login() { login.OnlySDKLogin(Say("in"), Say("failed")); }
};

}  // namespace

TEST_F(LoginTest, TheDeviceIsLoggedInAFrameLater) {
    Login();
    EXPECT_THAT(said, IsEmpty());
    Frames(2);
    // The callback is given a JSON null, which Say writes after its word.
    EXPECT_THAT(said, ElementsAre("in null"));
    EXPECT_TRUE(login.HasGetSDKAccessToken());
    EXPECT_FALSE(login.IsLogin()) << "the game's server wasn't asked";
    EXPECT_THAT(log, Not(HasSubstr(login.SDKAccessToken)));
    EXPECT_THAT(log, Not(HasSubstr(login.openid)));
}

TEST_F(LoginTest, WhatThePhoneSendsIsCheckedAndNotLogged) {
    // Nobody has asked for a login yet, so this result must not answer the one that starts on the
    // next line.
    store.ThirdPart2Holmar(R"({"FunctionName": "SDKLoginResult", "SDKParams": "early"})");
    Login();
    // Nothing, a list, a missing name, a name that is a number, JSON that is cut off, and a
    // function nobody handles. None may end the login that is waiting, and the log may name the
    // function but not its parameters.
    for (const char* wrong : {"", "[]", R"({"SDKParams": "secret"})", R"({"FunctionName": 5})",
                              R"({"FunctionName": "SDKLoginResult", "secret)",
                              R"({"FunctionName": "ApplicationQuit", "SDKParams": "secret"})"}) {
        store.ThirdPart2Holmar(wrong);
    }
    EXPECT_THAT(said, IsEmpty());
    EXPECT_THAT(log, AllOf(HasSubstr("func is null !!:ApplicationQuit"), HasSubstr("jsonData is null !!:"),
                           Not(HasSubstr("secret"))));
    store.ThirdPart2Holmar(R"({"FunctionName": "SDKLoginResult", "SDKParams": "token-1"})");
    EXPECT_EQ(login.SDKAccessToken, "token-1");
    // These are JSON texts put in as the value of SDKParams: an empty string and an object. Both
    // fail with an empty string as data, so the object's content reaches neither the callback nor
    // the log.
    for (const char* token : {R"("")", R"({"a": "secret"})"}) {
        said.clear();
        Login();
        store.ThirdPart2Holmar(std::string(R"({"FunctionName": "SDKLoginResult", "SDKParams": )") + token + "}");
        EXPECT_THAT(said, ElementsAre(R"(failed "")")) << "no token, no login";
    }
    EXPECT_THAT(log, Not(HasSubstr("secret")));
}

TEST_F(LoginTest, StoresWithoutTheirKitNeverLogIn) {
    struct Kit : TapTapWindowsSDK::Kit {
        engine::Task<std::string> Login(std::vector<std::string> scopes) override {
            // The scope asked for first has to be this one, otherwise the login ends as cancelled.
            // As the body is a coroutine, the exception goes to the task's promise.
            if (scopes.front() != "public_profile") throw CancelledByPlayer("");
            co_return "player-7";
        }
    };
    // Made without a Kit, this SDK can only fail. The failure takes some frames and tells of an
    // exception.
    store.UseSDK(std::make_shared<TapTapWindowsSDK>());
    Login();
    Frames(3);
    ASSERT_THAT(said, ElementsAre(HasSubstr("登录失败，出现异常：")));
    EXPECT_FALSE(login.HasGetSDKAccessToken());
    store.UseSDK(std::make_shared<SteamWindowsSDK>());
    Login();
    EXPECT_THAT(said.back(), HasSubstr("failed"));
    EXPECT_FALSE(login.HasGetSDKAccessToken());

    store.UseSDK(std::make_shared<TapTapWindowsSDK>(std::make_shared<Kit>()));
    Login();
    Frames(3);
    EXPECT_EQ(login.SDKAccessToken, "player-7");
    EXPECT_THAT(log, Not(HasSubstr("player-7")));
    EXPECT_TRUE(store.IsSDKEnv());
}

TEST_F(LoginTest, TheOpenIdStaysTheSame) {
    // A copy, because Created sets login.openid again and a reference would then compare it with
    // itself.
    const std::string first = login.openid;
    EXPECT_EQ(first.size(), 36u);
    EXPECT_EQ(LocalDataSaveUtil::GetData<std::string>("user_openid"), first);
    login.Created();
    EXPECT_EQ(login.openid, first);
    // An empty saved id counts as none, so Created has to make another one.
    LocalDataSaveUtil::SetData("user_openid", "");
    login.Created();
    EXPECT_NE(login.openid, first);
}

TEST_F(LoginTest, TheGameServerKnowsThePlayerByTheStoresToken) {
    TestServer server([](const TestServer::Request& request) {
        // The first request gets the openid and uuid, and any other path gets the token and the
        // account, whose id 7 becomes UserId.
        const bool first = request.path == "/pre_channels_login";
        if (first)
            return TestServer::Answer{.body = R"({"status":true,"data":{"openid":"o7","uuid":"u7","age_enum":"4"}})"};
        return TestServer::Answer{
            .body = R"({"status":true,"data":{"token":"t7","user_info":{"main":{"id":7,"uuid":"u7","gold":1}}}})"};
    });
    UseServer(server.Address("/"));
    Login();
    Frames(2);
    // Must come after the frames above, since the token of the first stage is sent along as
    // login_param.token.
    login.LoginGameServer(Say("in"), Say("failed"));
    Frames(10);
    ASSERT_EQ(said.size(), 2u);
    EXPECT_THAT(said[1], HasSubstr("in {"));
    EXPECT_TRUE(login.IsLogin());
    EXPECT_EQ(login.UserId(), 7);
    EXPECT_EQ(login.openid, "o7");
    ASSERT_EQ(server.Seen().size(), 2u);
    EXPECT_EQ(Json::Parse(server.Seen()[0].body)["login_param"]["token"], Json(login.SDKAccessToken));
    for (const std::string& secret : {login.SDKAccessToken, login.Token, login.Uuid, login.openid}) {
        EXPECT_THAT(log, Not(HasSubstr(secret)));
    }
    // Role data is kept per player: with user 7 logged in, "cups" is saved as "7_cups".
    LocalDataSaveUtil::SetRoleData("cups", 3);
    EXPECT_EQ(LocalDataSaveUtil::GetData<int>("7_cups"), 3);
}

TEST_F(LoginTest, AFailedServerLoginChangesNothing) {
    // The server's function refers to this text, so it is declared first and outlives the server.
    // Both stages of a login would get the same answer.
    std::string answer;
    TestServer server([&](const TestServer::Request&) { return TestServer::Answer{.body = answer}; });
    struct Case {
        std::string address, answer, why;
    };
    const std::string here = server.Address("/");
    // A refusal, a uuid of the wrong type, an answer without an account, a web page, and a host
    // other than the test server. Each has to fail exactly once, and the first three must hand the
    // server's answer to the callback.
    for (const Case& one : std::vector<Case>{{here, R"({"status":false,"code":12})", R"("code":12)"},
                                             {here, R"({"status":true,"data":{"uuid":5}})", R"("uuid":5)"},
                                             {here, R"({"status":true,"data":{"token":"t"}})", R"("token":"t")"},
                                             {here, "<html>Log in to this network</html>", "failed"},
                                             {"http://brimtal.example/", "", "failed"}}) {
        UseServer(one.address);
        answer = one.answer;
        said.clear();
        login.LoginGameServer(Say("in"), Say("failed"));
        Frames(10);
        EXPECT_THAT(said, ElementsAre(AllOf(HasSubstr("failed"), HasSubstr(one.why)))) << one.address + one.answer;
        EXPECT_FALSE(login.IsLogin());
        EXPECT_EQ(login.UserId(), 0);
    }
    EXPECT_THAT(log, HasSubstr("This address is not asked"));
}

TEST_F(LoginTest, CardsOfDuelsWithOthersAreNumberedByPlayer) {
    bool inDuel = false;
    runtime::BusinessConstants::TheLookups().innerPvp = [&] { return inDuel; };
    login.SetUserId(2);
    EXPECT_EQ(login.PvpStartSerId(), 0);
    inDuel = true;
    // The pairs fit -500 * ((id - 1) % 4'294'967): id 2 gives -500, id 4'294'968 starts again at
    // 0, and the lowest value shown, -2'147'483'000, still fits in a signed 32-bit int.
    for (const auto& [account, first] :
         {std::pair{2, -500}, {4'294'967, -2'147'483'000}, {4'294'968, 0}, {8'589'934, -2'147'483'000}}) {
        login.SetUserId(account);
        EXPECT_EQ(login.PvpStartSerId(), first) << account;
    }
    // The lookup refers to inDuel, which ends with this test, so it must not stay behind.
    runtime::BusinessConstants::TheLookups().innerPvp = nullptr;
}

TEST_F(LoginTest, TheStoresLanguageCountsUntilThePlayerChooses) {
    auto& settings = GameConfig::SettingData::Data();
    settings.IsAlreadyLanguage = false;
    // Returns the code for the store's name of a language and, as long as the player hasn't
    // chosen, also changes the setting.
    EXPECT_EQ(SteamWindowsSDK::TransferLanguage("latam"), "es-419");
    EXPECT_EQ(settings.Language, 14);
    EXPECT_EQ(SteamWindowsSDK::TransferLanguage("schinese"), "zh-CN");
    EXPECT_EQ(settings.Language, 8);
    settings.IsAlreadyLanguage = true;
    EXPECT_EQ(SteamWindowsSDK::TransferLanguage("klingon"), "");
    EXPECT_EQ(settings.Language, 8);
}
