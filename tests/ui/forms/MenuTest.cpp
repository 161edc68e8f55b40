/*
 * Opens the main menu, its settings and the smaller forms around them, and works them by button,
 * key and pad. The fixture first sets music volume and language to known values, and the settings
 * tests compare against these after closing or saving. Input goes through the engine and takes
 * effect only as frames pass, so the helpers let some run after each action before a test looks.
 * Several tests depend on what lies on top: keys and the back action are meant for the uppermost
 * form or list and not for the menu beneath.
 */
#include <gmock/gmock.h>

#include "boot/forms/UIExtension.h"
#include "engine/text/LocalizationComponent.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/Remote.h"
#include "engine/window/Input.h"
#include "game/battle/stage/CustomUIManager.h"
#include "game/data/DataContainer.h"
#include "online/LoginManager.h"
#include "online/SDKManager.h"
#include "online/store/TapTapWindowsSDK.h"
#include "runtime/constants/Constant.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "runtime/saves/GameConfig.h"
#include "runtime/saves/LocalDataSaveUtil.h"
#include "runtime/sound/SoundComponentExtension.h"
#include "runtime/time/AwaitableExtensions.h"
#include "support/AppTest.h"
#include "ui/forms/menu/UIAdviceScreenForm.h"
#include "ui/forms/menu/UIDomainForm.h"
#include "ui/forms/menu/UISettingForm.h"
#include "ui/toolkit/focus/CustomControlManager.h"
#include "ui/toolkit/focus/KeyCodeManager.h"

using engine::Key;
using engine::Language;
using engine::Remote;
using runtime::CustomGameEntry;
using runtime::EUIFormId;
using runtime::GameConfig;
using runtime::GameEntry;
using runtime::UIExtension;
using namespace forms;

namespace {

class MenuTest : public tests::AppTest {
protected:
    MenuTest() {
        engine::Get<engine::Layouts>().Make("Customs", &app.Framework());
        GameEntry::ResetUIFormHelper();
        CustomGameEntry::Get<toolkit::CustomControlManager>();
        CustomGameEntry::Get<toolkit::KeyCodeManager>();
        CustomGameEntry::Get<online::LoginManager>();
        // The stored settings and the running Localization are set apart from each other; one test
        // below makes them differ on purpose. The 0.5 is the volume that unsaved changes must
        // return to.
        GameConfig::SettingData::SetMusic(0.5f);
        GameConfig::SettingData::SetLanguage(static_cast<int>(Language::English));
        GameEntry::Localization().Language = Language::English;
    }

    void Open(EUIFormId form, const engine::Value& data = {}) {
        UIExtension::OpenUI(form, runtime::FormData(data));
        Frames(50);
    }
    void Press(const std::string& path) {
        Remote::Press(path);
        Frames(60);
    }
    void PressKey(Key key) {
        engine::Get<engine::Input>().PressKey(key);
        Frames(20);
    }
    // Reads the selection from the focus border, which sits under the control it frames, so its
    // parent's name is the answer. Empty when nothing is selected.
    std::string Selected() const {
        const auto& control = CustomGameEntry::Get<toolkit::CustomControlManager>();
        return control.IsSelectedOne() ? control.m_HandleBorder->Owner().Parent()->Name() : "";
    }
    // Asks the sound component and not the settings, so it tells what is in effect, saved or not.
    static float MusicVolume() {
        return runtime::SoundComponentExtension::GetVolume(GameEntry::Sound(), runtime::Constant::SoundGroup::Music);
    }
};

}  // namespace

TEST_F(MenuTest, KeysGoAlongTheEntriesAndRestUnderPopUps) {
    Open(EUIFormId::UIDomainForm);
    EXPECT_FALSE(Remote::Find("UIDomainForm/Btn_Continue"));
    EXPECT_FALSE(Remote::Find("UIDomainForm/Btn_Challenge"));
    EXPECT_FALSE(Remote::Find("UIDomainForm/Btn_Steam")) << "no page is set for it";

    // From the new run to the handbook, then on to the settings; a message that floats by is in nobody's way.
    UIExtension::OpenTips("coming soon");
    Frames(2);
    PressKey(Key::Right);
    EXPECT_EQ(Selected(), "Btn_HandBook");
    PressKey(Key::D);
    EXPECT_EQ(Selected(), "Btn_Setting");
    PressKey(Key::Enter);
    ASSERT_TRUE(UIExtension::HasUIForm(EUIFormId::UISettingForm));

    // With the pointer in use again, Return and the arrows would act on the menu.
    engine::Get<engine::Input>().PressPointer({2, 2});
    engine::Get<engine::Input>().ReleasePointer({2, 2});
    Frames(3);
    // The check below means something only in this state, so the test stops here if the pointer
    // press did not end the use of keys.
    ASSERT_FALSE(CustomGameEntry::Get<toolkit::CustomControlManager>().IsUseHandle());
    PressKey(Key::Left);
    PressKey(Key::Enter);
    EXPECT_TRUE(UIExtension::HasUIForm(EUIFormId::UISettingForm));
}

TEST_F(MenuTest, FormsThatFadedAreSeenAgainWhenTheyOpen) {
    Open(EUIFormId::UIDomainForm);
    // Detached, so the fade runs on while frames pass: 0.1 seconds are about 6 frames at 60 a
    // second, and 10 are given.
    engine::Detach(CustomGameEntry::Get<game::CustomUIManager>().DoFormFade(EUIFormId::UIDomainForm, false, 0.1f));
    Frames(10);
    const engine::CanvasGroup& group = UIExtension::GetUI(EUIFormId::UIDomainForm)->Group();
    ASSERT_EQ(group.opacity, 0);
    UIExtension::CloseUIForm(UIExtension::GetUI(EUIFormId::UIDomainForm));
    Open(EUIFormId::UIDomainForm);
    // The same address shows that the closed form was kept and is used again. It would still carry
    // the opacity of 0 from the fade if opening did not set it back. The reference taken before
    // closing stays usable for the same reason.
    EXPECT_EQ(&UIExtension::GetUI(EUIFormId::UIDomainForm)->Group(), &group);
    EXPECT_EQ(group.opacity, 1);
}

TEST_F(MenuTest, SettingsAreTriedAndThenKeptOrNot) {
    Open(EUIFormId::UIDomainForm);
    const auto open = [&] {
        Press("UIDomainForm/Btn_Setting");
        return UIExtension::GetUI<UISettingForm>(EUIFormId::UISettingForm);
    };
    // However it closes without Save, all is as before.
    for (const bool byButton : {true, false}) {
        UISettingForm* settings = open();
        ASSERT_TRUE(settings);
        settings->m_Slider_BgSound->Set(0.125f);
        settings->m_Dropdown_Language->Set(0);
        Frames(1);
        EXPECT_EQ(Remote::Read("UISettingForm/TxtM_BgSoundValue"), "12%");
        // The slider is heard at once, before anything is saved; that is why leaving has to undo
        // it.
        EXPECT_FLOAT_EQ(MusicVolume(), 0.125f);
        if (byButton) {
            Press("UISettingForm/Btn_Back");
        } else {
            PressKey(Key::Escape);
        }
        ASSERT_FALSE(UIExtension::HasUIForm(EUIFormId::UISettingForm));
        EXPECT_FLOAT_EQ(MusicVolume(), 0.5f);
        EXPECT_EQ(GameEntry::Localization().Language, Language::English);
    }

    UISettingForm* settings = open();
    settings->m_Slider_BgSound->Set(0.375f);
    settings->m_Dropdown_Language->Set(0);
    Frames(1);
    // Halves go to the even number: 0.375 is 37.5 and reads 38%, while 0.125 above is 12.5 and
    // reads 12%. Both fractions are exact in binary, so no stray digit decides it.
    EXPECT_EQ(Remote::Read("UISettingForm/TxtM_BgSoundValue"), "38%");
    Press("UISettingForm/Btn_Save");
    EXPECT_FLOAT_EQ(MusicVolume(), 0.375f);
    EXPECT_EQ(GameEntry::Localization().Language, Language::ChineseSimplified);
    EXPECT_EQ(Remote::Read("UIDomainForm/Img_logo"), "GameName_ChineseSimplified");
    // Read back from the save and not from SettingData::Data(), so it proves that the values were
    // written and not just held in memory.
    const auto stored = runtime::LocalDataSaveUtil::GetData<GameConfig::SettingData::SerializableData>("SettingData");
    ASSERT_TRUE(stored);
    EXPECT_FLOAT_EQ(stored->Music, 0.375f);
    // The number of the language itself, not the dropdown's index, which was 0.
    EXPECT_EQ(stored->Language, 8);
    EXPECT_TRUE(stored->IsAlreadyLanguage);
}

TEST_F(MenuTest, SettingsKeepTheLanguageThatOnlyThisRunWasAskedFor) {
    auto& stored = GameConfig::SettingData::Data();
    // A reference to the live settings: they now name Chinese, while the constructor left the
    // running language English. The dropdown must show the running one, and saving must store it.
    stored.Language = static_cast<int>(Language::ChineseSimplified);
    stored.IsAlreadyLanguage = false;
    Open(EUIFormId::UIDomainForm);
    Press("UIDomainForm/Btn_Setting");
    EXPECT_EQ(UIExtension::GetUI<UISettingForm>(EUIFormId::UISettingForm)->m_Dropdown_Language->Value(), 1);
    Press("UISettingForm/Btn_Save");
    EXPECT_EQ(stored.Language, static_cast<int>(Language::English));
    EXPECT_TRUE(stored.IsAlreadyLanguage);
}

TEST_F(MenuTest, ThePlayersNumberIsShownAndCopiedWhereThereIsAnAccount) {
    struct Store : online::TapTapWindowsSDK {
        void Clipboard(const std::string& text) override { copied.push_back(text); }
        std::vector<std::string> copied;
    };
    const auto store = std::make_shared<Store>();
    CustomGameEntry::Get<online::SDKManager>().UseSDK(store);
    Open(EUIFormId::UIDomainForm);
    Press("UIDomainForm/Btn_Setting");
    EXPECT_FALSE(Remote::Find("UISettingForm/TxtM_PlayerId"));
    // The label cannot be found by path here, so its button is fetched from the form and pressed
    // directly.
    UIExtension::GetUI<UISettingForm>(EUIFormId::UISettingForm)
        ->m_TxtM_PlayerId->Owner()
        .Get<engine::Button>()
        ->Press();
    EXPECT_THAT(store->copied, testing::IsEmpty()) << "it would take what the player copied before";
    PressKey(Key::Escape);

    auto& account = CustomGameEntry::LoginManager();
    // Two different values, to tell apart what is shown, 37, from what is copied, the Uuid.
    account.Uuid = "a-long-one";
    account.SetUserId(37);
    Press("UIDomainForm/Btn_Setting");
    EXPECT_EQ(Remote::Read("UISettingForm/TxtM_PlayerId"), "37");
    Press("UISettingForm/TxtM_PlayerId");
    EXPECT_THAT(store->copied, testing::ElementsAre("a-long-one"));
}

TEST_F(MenuTest, EscapeAndBLeadOutOfWhatLiesAbove) {
    const auto isOpen = [](EUIFormId form) { return UIExtension::HasUIForm(form); };
    const auto escape = [this] { PressKey(Key::Escape); };
    const auto b = [this] {
        CustomGameEntry::Get<toolkit::CustomControlManager>().SetIsUseHandle(true);
        Frames(45);  // he looks
        engine::Get<engine::Input>().PressPad(engine::PadButton::B);
        Frames(20);
    };
    Open(EUIFormId::UIDomainForm);
    // Each way goes through the same four layers. The counters are made anew in each pass, so a
    // dialog answered by Escape cannot stand in for one answered by B.
    for (const std::function<void()>& back : std::vector<std::function<void()>>{escape, b}) {
        Press("UIDomainForm/Btn_Setting");
        Press("UISettingForm/Dropdown_Language");
        ASSERT_TRUE(engine::Dropdown::Opened());
        back();
        EXPECT_FALSE(engine::Dropdown::Opened());
        EXPECT_TRUE(isOpen(EUIFormId::UISettingForm)) << "only the list closes";
        back();
        EXPECT_FALSE(isOpen(EUIFormId::UISettingForm));

        int refused = 0;
        // There is no confirm callback here, so going back has to reach the third argument, the
        // refusal.
        UIExtension::OpenCommonDialog("Leave?", nullptr, [&](const engine::Value&) { ++refused; });
        Frames(50);
        back();
        EXPECT_EQ(refused, 1);

        int read = 0;
        const auto confirm = [&](const engine::Value&) { ++read; };
        // The other way round: there is no refusal callback, so going back has to count as the
        // confirmation.
        UIExtension::OpenCommonDialog("So it is.", confirm, nullptr, false, 0, "", true, false);
        Frames(50);
        back();
        EXPECT_EQ(read, 1);

        Open(EUIFormId::UIAdviceDetailForm);
        back();
        EXPECT_FALSE(isOpen(EUIFormId::UIAdviceDetailForm));
    }
}

TEST_F(MenuTest, SettingsInARunOfferTheWayBack) {
    // The value true, given as form data, is what makes this the settings of a run; from the menu,
    // the tests above do find the language dropdown.
    Open(EUIFormId::UISettingForm, true);
    EXPECT_TRUE(Remote::Find("UISettingForm/Btn_BackToMain"));
    EXPECT_FALSE(Remote::Find("UISettingForm/Dropdown_Language"));
}

TEST_F(MenuTest, NoticesGoByThemselves) {
    int followed = 0;
    // The counter comes in as a parameter and not as a capture: a coroutine's frame copies its
    // parameters, while captures stay in the lambda object.
    const auto show = [](int* followed) -> engine::Task<> {
        const auto notice = co_await UIExtension::OpenUIAsync<UIAdviceScreenForm>(EUIFormId::UIAdviceScreenForm);
        // Adds 1 if the form is gone when the action runs and 100 if it is still there, so a final
        // 1 shows both that it ran once and that it ran after the closing.
        notice->SetOnCloseAction(
            [followed] { *followed += UIExtension::HasUIForm(EUIFormId::UIAdviceScreenForm) ? 100 : 1; });
    };
    runtime::AwaitableExtensions::SubscribeEvent();
    engine::Detach(show(&followed));
    // 265 frames, when the notice must still be there; 15 more make 280, when it must be gone. At
    // 60 a second that is between about 4.4 and 4.7 seconds.
    Frames(4 * 60 + 25);
    EXPECT_EQ(followed, 0);
    Frames(15);
    EXPECT_EQ(followed, 1);
}
