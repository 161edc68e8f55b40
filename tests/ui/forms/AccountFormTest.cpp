// The way in with an account, by a server that knows the players' ages and one that knows their numbers.
#include <gmock/gmock.h>

#include "boot/launch/ZorvSettingsUtils.h"
#include "engine/ui/Remote.h"
#include "online/AntiAddictionManager.h"
#include "online/HttpRequestManager.h"
#include "online/LoginManager.h"
#include "online/WebApi.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "runtime/saves/GameConfig.h"
#include "support/AppTest.h"
#include "support/DuelScene.h"
#include "support/GameServer.h"

using engine::Remote;
using runtime::CustomGameEntry;
using runtime::EUIFormId;
using runtime::UIExtension;

namespace {

// Opens the login form against a server that runs inside the test. The tests fill in fields and
// press buttons as a player would, then look at the server's calls and at the login manager for
// the outcome.
class AccountFormTest : public tests::AppTest {
protected:
    AccountFormTest() {
        CustomGameEntry::Get<online::HttpRequestManager>();
        CustomGameEntry::Get<online::WebApi>();
        CustomGameEntry::Get<online::AntiAddictionManager>();
        auto& config = CustomGameEntry::GameConfig();
        // The addresses have to be set before the form opens and anything is sent.
        config.testControlServerUrl = config.testGameServerHostUrlInner = server.Address();
        const auto numbers =
            boot::ZorvSettingsUtils::GetSingletonAssetsByResources<online::IdCardSettings>("Settings/IdCardSettings");
        numbers->Address = server.Address();
        // This setting takes the same address without its last character.
        numbers->Address.pop_back();
        UIExtension::OpenUI(EUIFormId::UISelfAntiAddictionLoginForm);
        Frames(30);
    }

    void Type(const std::string& field, const std::string& text) {
        // Typing goes on over several frames, so the task is kept and waited for; pressing a
        // button earlier could send half a word.
        const auto typing = Remote::Type("UISelfAntiAddictionLoginForm/" + field, text);
        app.FrameUntil([&] { return typing.Done(); }, 60);
    }
    void Press(const std::string& button) {
        Remote::Press("UISelfAntiAddictionLoginForm/" + button);
        Frames(30);
    }
    // The page that asks for name and number is recognised by its button.
    static bool IsAsked() { return Remote::Find("UISelfAntiAddictionLoginForm/Btn_PushIdCard"); }

    tests::DuelScene game;
    GameServer server;
    online::LoginManager& login = CustomGameEntry::LoginManager();
};

}  // namespace

TEST_F(AccountFormTest, WhoseAgeIsKnownGoesStraightIn) {
    // The last argument makes the difference between the two tests: with 4 the player goes
    // straight in, with 0 he is asked who he is.
    server.AddAccount("ann", "curtain", 4);
    // Pressed once with both fields empty and once with the name alone. The check below covers
    // both, as neither may reach the server.
    Press("Btn_Login");
    Type("Input_Account", "ann");
    Press("Btn_Login");
    EXPECT_TRUE(server.Calls().empty()) << "without a password";
    Type("Input_Secret", "curtain");
    Press("Btn_Login");
    EXPECT_FALSE(IsAsked());
    EXPECT_TRUE(login.IsLogin());
}

TEST_F(AccountFormTest, OthersSayWhoTheyAre) {
    server.AddAccount("ann", "curtain", 0);
    Type("Input_Account", "ann");
    Type("Input_Secret", "curtain");
    Press("Btn_Login");
    ASSERT_TRUE(IsAsked());
    Type("Input_Name", "安娜");
    // This has 15 characters and is refused on the form; the one typed later has 18 and is
    // accepted.
    Type("Input_CardID", "110105199003071");
    Press("Btn_PushIdCard");
    ASSERT_TRUE(Remote::Find("UIDialogForm")) << "that is no number";
    // The dialog has to be closed before going on. The name isn't typed again, so the form has to
    // have kept it.
    Remote::Press("UIDialogForm/Btn_Sure");
    Frames(30);
    Type("Input_CardID", "11010519900307123X");
    Press("Btn_PushIdCard");
    EXPECT_FALSE(IsAsked());
    EXPECT_TRUE(login.IsLogin());
}
