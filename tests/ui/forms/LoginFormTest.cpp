/*
 * Takes the login form from its opening to the event that reports a successful login, which a
 * listener in the fixture counts. One test enters by button, key and pad in turn. The other puts
 * in a store that holds its callbacks, so the test decides when an answer arrives and whether it
 * is a failure or a success. That store has to be in use before the form opens, because the
 * opening already asks it for a login.
 */
#include <gmock/gmock.h>

#include "boot/forms/UIExtension.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/Remote.h"
#include "engine/window/Input.h"
#include "online/LoginManager.h"
#include "online/SDKManager.h"
#include "online/store/TapTapWindowsSDK.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "support/AppTest.h"
#include "ui/toolkit/focus/CustomControlManager.h"

using engine::Remote;
using online::SDKManager;
using runtime::CustomGameEntry;
using runtime::EUIFormId;
using runtime::UIExtension;

namespace {

/// The store's answer comes when the test says so.
struct SlowStore : online::TapTapWindowsSDK {
    // Only keeps the callbacks, so the login stays pending until a test calls one of them. A later
    // call replaces both. The parameters hide the members of the same name, hence this->.
    void PreLogin(TextCallback succeeded, TextCallback failed) override {
        this->succeeded = std::move(succeeded), this->failed = std::move(failed);
    }
    TextCallback succeeded, failed;
};

class LoginFormTest : public tests::AppTest {
protected:
    LoginFormTest() {
        engine::Get<engine::Layouts>().Make("Customs", &app.Framework());
        runtime::GameEntry::ResetUIFormHelper();
        CustomGameEntry::Get<toolkit::CustomControlManager>();
        listener = &engine::Object::Create("listener").Add<Listener>();
        runtime::GameEntry::Messenger().RegisterEvent(runtime::EventName::EVENT_LOGIN_SUCC,
                                                      engine::On<&Listener::Hear>(listener.Get()));
    }

    struct Listener : engine::Component {
        void Hear() { ++heard; }
        int heard = 0;
    };
    void Open() {
        UIExtension::OpenUI(EUIFormId::UILoginForm);
        Frames(30);
    }
    bool IsOpen() const { return UIExtension::HasUIForm(EUIFormId::UILoginForm); }

    engine::Ref<Listener> listener;
};

}  // namespace

TEST_F(LoginFormTest, MouseKeysAndPadLeadIntoTheGame) {
    auto& input = engine::Get<engine::Input>();
    const std::vector<std::function<void()>> ways{
        [] { Remote::Press("UILoginForm/Btn_Login"); },
        [&] { input.PressKey(engine::Key::Enter); },
        [&] { input.PressPad(engine::PadButton::A); },
    };
    int entered = 0;
    for (const auto& way : ways) {
        Open();
        ASSERT_TRUE(Remote::Find("UILoginForm/Btn_Login"));
        // Stops as soon as the form closes, so a way that works at once is not pressed again.
        for (int presses = 0; presses < 3 && IsOpen(); ++presses) {  // the first press of a key shows the focus
            way();
            Frames(45);
        }
        EXPECT_FALSE(IsOpen());
        // Expects 1, 2 and 3 over the three ways, so a login that reported itself twice would be
        // noticed.
        EXPECT_EQ(listener->heard, ++entered);
    }
}

TEST_F(LoginFormTest, AFailedLoginCanBeTriedAgain) {
    const auto store = std::make_shared<SlowStore>();
    CustomGameEntry::Get<SDKManager>().UseSDK(store);
    Open();
    EXPECT_TRUE(Remote::Find("UILoginForm/Trans_Waiting"));
    EXPECT_FALSE(Remote::Find("UILoginForm/Btn_Login"));
    store->failed("no");
    Frames(2);
    EXPECT_TRUE(UIExtension::HasUIForm(EUIFormId::UITipsForm));
    EXPECT_FALSE(Remote::Find("UILoginForm/Btn_Login"));
    // Cleared so that a callback found here after the button was pressed can only come from a new
    // PreLogin call.
    store->succeeded = nullptr;
    Remote::Press("UILoginForm/Btn_Again");
    Frames(3);
    ASSERT_TRUE(store->succeeded);
    store->succeeded("token");
    Frames(2);
    EXPECT_FALSE(Remote::Find("UILoginForm/Btn_Again"));
    Remote::Press("UILoginForm/Btn_Login");
    Frames(30);
    EXPECT_EQ(listener->heard, 1);
    // No expectation follows: what counts is that a late answer gets through without the form that
    // asked for it.
    store->failed("late");  // the form is gone
}
