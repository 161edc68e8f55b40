/*
 * Opens and closes forms through UIExtension and checks which instance, data and animation result.
 * Small form classes write what happens to them into the shared list Told, and layouts made in the
 * fixture take the place of the game's own. Opening only starts a load, so tests let frames pass
 * before they look at a form; closing may take frames too, while it is animated. Much of the code
 * covers what happens in between: asking twice, closing during a load, or opening a form that is
 * on its way out.
 */
#include "runtime/forms/UIExtension.h"

#include <gmock/gmock.h>

#include "boot/forms/UIInitRootForm.h"
#include "engine/assets/ResourceComponent.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/RectTransform.h"
#include "runtime/constants/Constant.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/InputExtension.h"
#include "runtime/forms/UIFixBaseForm.h"
#include "runtime/time/AwaitableExtensions.h"
#include "support/AppTest.h"

using namespace runtime;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// Global because the forms are made by the UI and can't be handed a list; the fixture clears it
// for each test.
std::vector<std::string> Told;

/// Stand for forms of the game, whose classes these tests can't see.
struct Testing : UIFixBaseForm {
    void OnRefocus(const engine::Value&) override { Told.push_back(Name() + " refocused"); }
    void OnClose(bool isShutdown, const engine::Value& userData) override {
        // The base goes first, so what it sets off while closing is noted before the form's own
        // name.
        UIFixBaseForm::OnClose(isShutdown, userData);
        Told.push_back(Name() + " closed");
    }
    using UIFixBaseForm::Close;
    using UIFixBaseForm::GetSubFormSerialId;
    using UIFixBaseForm::m_UIFormData;
    using UIFixBaseForm::Open;
    using UIFixBaseForm::OpenSubForm;
};
struct UIShopForm : Testing {};
struct UIHelpForm : Testing {};
struct UIServiceForm : Testing {};
// Fails while it is being set up, so its load succeeds but it never opens.
struct UIAdviceScreenForm : Testing {
    void OnInit(const engine::Value&) override { throw engine::Error("broken"); }
};
const FormPart<UIShopForm> Shop([](auto&) {});
const FormPart<UIHelpForm> Help([](auto&) {});
const FormPart<UIServiceForm> Service([](auto&) {});
const FormPart<UIAdviceScreenForm> Advice([](auto&) {});

class UIExtensionTest : public tests::AppTest {
protected:
    UIExtensionTest() {
        Told.clear();
        // AniNode names the element that moves when the form opens; the other layouts name none.
        // The text 1001 is the key of a translation.
        Add("UIShopForm",
            R"(<form name="UIShopForm" AniNode="Board"><image name="Board" anchor="center" size="400,300"/>
            <text name="Title" text="1001"/></form>)");
        for (const std::string name : {"UIHelpForm", "UIServiceForm", "UIAdviceScreenForm"}) {
            Add(name, "<form name=\"" + name + "\"><image name=\"Board\"/></form>");
        }
        GameEntry::ResetUIFormHelper();
        AwaitableExtensions::SubscribeEvent();
        boot::UIInitRootForm::Place();
        boot::UIExtension::OpenUIInitRootForm();
        // Takes the loading screen away, so that each test begins without it.
        boot::UIInitRootForm::Instance()->OnOpenLoadingForm(false);
    }

    // The name must be one of EUIFormId, as the asset path is looked up from it. The loader runs
    // later and so keeps its own copy of the name.
    void Add(const std::string& name, const std::string& xml) {
        layouts.Add(name, xml);
        const std::string path = UIExtension::GetAssetNameByUiFormId(engine::ParseEnum<EUIFormId>(name));
        engine::Get<engine::ResourceComponent>().Index().Add(
            path, [name] { return engine::Get<engine::Layouts>().Get(name); });
    }
    // For forms that load in one frame and are of class T: the result is used without a check, so
    // a form that failed to open can't be asked for this way.
    template <class T>
    T& Open(EUIFormId id, UIFormDataPtr data = nullptr) {
        UIExtension::OpenUI(id, std::move(data));
        Frames(1);
        return *UIExtension::GetUI<T>(id);
    }

    engine::Layouts& layouts = engine::Get<engine::Layouts>();
    engine::UIComponent& ui = GameEntry::UI();
};

}  // namespace

TEST_F(UIExtensionTest, OneInstanceIsOpenedOnceAndThenRefocused) {
    boot::UIInitRootForm::Instance()->OpenLoadingUI();
    // No form has the id 55: the call gives 0 and also hides the loading screen, which no form
    // would do otherwise.
    EXPECT_EQ(UIExtension::OpenUI(static_cast<EUIFormId>(55)), 0);
    EXPECT_FALSE(boot::UIInitRootForm::Instance()->UILoading->IsActive());

    const auto first = UIExtension::OpenUIAsync<UIShopForm>(EUIFormId::UIShopForm);
    // Asked for while the first is loading, it is over at once and has no form; only the first
    // wait gets the instance.
    const auto second = UIExtension::OpenUIAsync<UIShopForm>(EUIFormId::UIShopForm);
    EXPECT_TRUE(second.Done());
    EXPECT_FALSE(second.Result());
    EXPECT_FALSE(UIExtension::HasUIForm(EUIFormId::UIShopForm));
    Frames(2);
    ASSERT_TRUE(first.Done());
    const engine::Ref<UIShopForm> shop = first.Result();
    ASSERT_TRUE(shop);
    EXPECT_EQ(shop.Get(), UIExtension::GetUI(EUIFormId::UIShopForm, "Panel"));
    EXPECT_FALSE(UIExtension::GetUI(EUIFormId::UIShopForm, "Dialog"));
    EXPECT_EQ(shop->m_UIFormData->EUIFormId, EUIFormId::UIShopForm);
    // The form is open by now: this wait gets nothing either, but the form is told that it was
    // asked for again.
    EXPECT_FALSE(UIExtension::OpenUIAsync<UIShopForm>(EUIFormId::UIShopForm).Result());
    EXPECT_THAT(Told, ElementsAre("UIShopForm refocused"));
    UIExtension::CloseUI(EUIFormId::UIShopForm);
    EXPECT_FALSE(UIExtension::HasUIForm(EUIFormId::UIShopForm));
    // Closing what isn't open changes nothing.
    UIExtension::CloseUI(EUIFormId::UIShopForm);
}

// The data of OpenUI wins over a look asked for before it and one asked for after it. This holds
// without data as well: UIHelpForm ends up with none, not with "a look".
TEST_F(UIExtensionTest, WhoeverNeedsAFormComesBeforeThePlayerWhoWantedToLookAtIt) {
    UIExtension::OpenToLook(EUIFormId::UIShopForm, FormData("a look"));
    UIExtension::OpenUI(EUIFormId::UIShopForm, FormData("a need"));
    UIExtension::OpenToLook(EUIFormId::UIShopForm, FormData("another look"));
    UIExtension::OpenToLook(EUIFormId::UIHelpForm, FormData("a look"));
    UIExtension::OpenUI(EUIFormId::UIHelpForm);
    Frames(2);
    const auto& shop = *UIExtension::GetUI<UIShopForm>(EUIFormId::UIShopForm)->m_UIFormData;
    EXPECT_EQ(shop.UserData.Or<std::string>(""), "a need");
    EXPECT_EQ(shop.EUIFormId, EUIFormId::UIShopForm);
    EXPECT_TRUE(UIExtension::GetUI<UIHelpForm>(EUIFormId::UIHelpForm)->m_UIFormData->UserData.IsNone());
}

TEST_F(UIExtensionTest, WhatHeOnlyLooksAtMakesWayForTheNextScreen) {
    UIExtension::OpenToLook(EUIFormId::UIShopForm, nullptr);
    Frames(2);
    // A message isn't a screen, so the form looked at stays.
    UIExtension::OpenTips("a message");
    EXPECT_TRUE(UIExtension::HasUIForm(EUIFormId::UIShopForm));
    UIExtension::OpenUI(EUIFormId::UIHelpForm);
    Frames(2);
    EXPECT_FALSE(UIExtension::HasUIForm(EUIFormId::UIShopForm));
    UIExtension::OpenToLook(EUIFormId::UIShopForm, nullptr);  // it is still loading
    // Covers forms that are still loading too, but leaves UIHelpForm, which was opened with
    // OpenUI.
    UIExtension::CloseLooks();
    Frames(2);
    EXPECT_FALSE(UIExtension::IsOpenOrLoading(EUIFormId::UIShopForm));
    EXPECT_TRUE(UIExtension::HasUIForm(EUIFormId::UIHelpForm));
}

TEST_F(UIExtensionTest, AFormThatCannotOpenFailsOneWaitAndIsNoneForTheOther) {
    // This way of opening hands the error on: Result throws it again. OpenUIAsync below ends
    // without a failure and gives no form.
    const auto plain = AwaitableExtensions::OpenUIFormAsync(EUIFormId::UIAdviceScreenForm);
    Frames(2);
    ASSERT_TRUE(plain.Failed());
    try {
        plain.Result();
    } catch (const engine::Error& why) {
        EXPECT_THAT(why.what(), HasSubstr("broken"));
    }
    const auto closed = UIExtension::OpenUIAsync<Testing>(EUIFormId::UIServiceForm);
    // Only the form asked for just before is loading here; the next three waits begin after it.
    ui.CloseAllLoadingUIForms();
    const auto broken = UIExtension::OpenUIAsync<Testing>(EUIFormId::UIAdviceScreenForm);
    const auto missing = UIExtension::OpenUIAsync<Testing>(EUIFormId::UILoginForm);
    // The form opens, but isn't of the class asked for. The wait gives nothing, and the form stays
    // open.
    const auto other = UIExtension::OpenUIAsync<UIShopForm>(EUIFormId::UIHelpForm);
    Frames(3);
    for (const auto* wait : {&broken, &missing}) {
        ASSERT_TRUE(wait->Done());
        EXPECT_FALSE(wait->Failed());
        EXPECT_FALSE(wait->Result());
    }
    EXPECT_TRUE(other.Done() && !other.Result());
    EXPECT_TRUE(UIExtension::HasUIForm(EUIFormId::UIHelpForm));
    EXPECT_TRUE(closed.Done() && !closed.Result());
}

TEST_F(UIExtensionTest, PopUpsGrowAndShrinkOthersSlideIn) {
    // The game's clock stands still, yet forms have to move, as they also open while the game is
    // paused.
    app.Clock().SetSpeed(0);
    auto& help = Open<UIHelpForm>(EUIFormId::UIHelpForm);
    float largest = 0;
    for (int i = 0; i < 15; ++i) {
        largest = std::max(largest, help.Owner().Scale().x);
        Frames(1);
    }
    // It grows beyond its size, to 1.1, and comes back to exactly 1.
    EXPECT_FLOAT_EQ(largest, 1.1f);
    EXPECT_EQ(help.Owner().Scale().x, 1);
    help.Close();
    Frames(3);
    // While it shrinks it still counts as open; it is closed only when the animation is over, a
    // few frames later.
    EXPECT_TRUE(help.Available());
    EXPECT_LT(help.Owner().Scale().x, 0.9f);
    Frames(5);
    EXPECT_FALSE(help.Available());

    auto& shop = Open<UIShopForm>(EUIFormId::UIShopForm);
    // Starts about 300 above its place, a little less after the first frame, falls slightly below
    // it and comes to rest at 0.
    EXPECT_NEAR(engine::RectTransform::On(*shop.AniNode).AnchoredPosition().y, 300, 30);
    float lowest = 0;
    for (int i = 0; i < 40; ++i) {
        Frames(1);
        lowest = std::min(lowest, shop.AniNode->WorldPosition().y);
    }
    EXPECT_LT(lowest, -0.05f);
    EXPECT_NEAR(shop.AniNode->WorldPosition().y, 0, 1e-4f);
}

// UIServiceForm is only loading when the shop is closed. Each of the next frames must have one of
// the two, or the player would see an empty screen.
TEST_F(UIExtensionTest, AScreenStaysUntilTheNextOneHasBeenMade) {
    auto& shop = Open<UIShopForm>(EUIFormId::UIShopForm);
    UIExtension::OpenUI(EUIFormId::UIServiceForm);
    shop.Close();
    for (int i = 0; i < 5; ++i) {
        EXPECT_TRUE(shop.Available() || UIExtension::HasUIForm(EUIFormId::UIServiceForm)) << i;
        Frames(1);
    }
    EXPECT_FALSE(shop.Available());
}

TEST_F(UIExtensionTest, WhatIsOnItsWayOutComesAnewWhenAsked) {
    auto& help = Open<UIHelpForm>(EUIFormId::UIHelpForm);
    Frames(15);
    help.Close();
    Frames(3);
    // Asked for in the middle of shrinking: it gets a real id, the new data and its full size, and
    // the old animation must not close it afterwards.
    EXPECT_GT(UIExtension::OpenUI(EUIFormId::UIHelpForm, FormData("again")), 0);
    Frames(30);
    EXPECT_TRUE(help.Available());
    EXPECT_EQ(help.m_UIFormData->UserData.As<std::string>(), "again");
    EXPECT_EQ(help.Owner().Scale().x, 1);
}

TEST_F(UIExtensionTest, FormsThatNobodySeesCloseAtOnce) {
    auto& help = Open<UIHelpForm>(EUIFormId::UIHelpForm);
    auto& service = Open<UIServiceForm>(EUIFormId::UIServiceForm);
    int ends = 0;
    // Lies behind the form opened after it, so there is nothing to animate: it closes within the
    // call and still runs the callback.
    help.Close(false, 0.1f, [&] { ++ends; });
    EXPECT_FALSE(help.Available());
    service.SetVisible(false);
    service.Close(false, 0.1f, [&] { ++ends; });
    EXPECT_FALSE(service.Available());
    EXPECT_EQ(ends, 2);
    // What had shrunk or was hidden is there again.
    auto& again = Open<UIServiceForm>(EUIFormId::UIServiceForm);
    Frames(12);
    // The closed form was kept and is used again, so anything the closing changed about it has to
    // be put back.
    EXPECT_EQ(&again, &service);
    EXPECT_TRUE(again.Owner().IsActiveInTree());
    EXPECT_EQ(again.Owner().Scale().x, 1);
    // Without animation it also closes within the call, but the callback isn't run: ends stays at
    // 2.
    again.IsShowAnim = false;
    again.Close(false, 0.1f, [&] { ++ends; });
    EXPECT_FALSE(again.Available());
    EXPECT_EQ(ends, 2);
}

TEST_F(UIExtensionTest, AFormThatIsClosingIsOpenedAnew) {
    auto& help = Open<UIHelpForm>(EUIFormId::UIHelpForm, FormData("old"));
    Frames(12);
    help.Close();
    Frames(3);
    ASSERT_TRUE(help.Available());
    EXPECT_GT(UIExtension::OpenUI(EUIFormId::UIHelpForm, FormData("new")), 0);
    Frames(15);
    // The old opening was brought to its end, once, and the form opened again rather than just
    // being told of the new wish.
    EXPECT_THAT(Told, ElementsAre("UIHelpForm closed"));
    ASSERT_TRUE(help.Available());
    EXPECT_EQ(help.m_UIFormData->UserData.As<std::string>(), "new");
    EXPECT_EQ(help.Owner().Scale().x, 1);
}

TEST_F(UIExtensionTest, SubFormsCloseWithTheirOpener) {
    auto& shop = Open<UIShopForm>(EUIFormId::UIShopForm, FormData("x", [] { Told.push_back("action"); }));
    shop.OpenSubForm(EUIFormId::UIHelpForm);
    Frames(1);
    // A form has one sub form at a time, so this closes UIHelpForm.
    shop.OpenSubForm(EUIFormId::UIServiceForm);
    EXPECT_FALSE(UIExtension::HasUIForm(EUIFormId::UIHelpForm));
    Frames(1);
    // Gives the serial id of the sub form that is open now, UIServiceForm, although it is asked
    // with the id of the one before.
    EXPECT_EQ(UIExtension::GetUI(EUIFormId::UIServiceForm)->Form()->SerialId(),
              shop.GetSubFormSerialId(EUIFormId::UIHelpForm));
    UIExtension::CloseUIForm(&shop);
    // UIHelpForm was closed by the change of sub forms. The rest follows from closing the shop:
    // first its sub form, then the action from its data, and its own note last.
    EXPECT_THAT(Told, ElementsAre("UIHelpForm closed", "UIServiceForm closed", "action", "UIShopForm closed"));

    // One that is still loading doesn't stay behind.
    auto& again = Open<UIShopForm>(EUIFormId::UIShopForm);
    again.OpenSubForm(EUIFormId::UILoginForm);
    UIExtension::CloseUIForm(&again);
    // Nothing would close the sub form later if its load went on without its opener.
    EXPECT_FALSE(ui.IsLoadingUIForm(UIExtension::GetAssetNameByUiFormId(EUIFormId::UILoginForm)));
}

TEST_F(UIExtensionTest, KeptFormsSpeakTheNewLanguage) {
    auto& texts = GameEntry::Localization();
    // The words are changed before the event is sent, as the labels look up their keys when they
    // hear it.
    const auto speak = [&](engine::Language language, const char* word) {
        texts.Language = language;
        texts.RemoveAllRawStrings();
        texts.AddRawString("1001", word);
        GameEntry::Messenger().SendEvent(EventName::EVENT_LANGUAGE_CHANGE);
    };
    speak(engine::Language::English, "Shop");
    auto& shop = Open<UIShopForm>(EUIFormId::UIShopForm);
    const auto& title = *shop.Owner().Find("Title")->Get<engine::Label>();
    EXPECT_EQ(title.Text(), "Shop");
    UIExtension::CloseUIForm(&shop);
    speak(engine::Language::ChineseSimplified, "商店");
    // The label belongs to a closed form that is kept, and it has the new word before it is opened
    // again.
    EXPECT_EQ(title.Text(), "商店");
    speak(engine::Language::ChineseSimplified, "same language");
    // The language is the same as before, so the event changes no label, even though the word
    // behind the key is another.
    EXPECT_EQ(title.Text(), "商店");
}

TEST_F(UIExtensionTest, FormsAndConstantsAreFoundByTheirNames) {
    // A local struct is enough, since a form is found by the name of its class and not by the
    // class itself.
    struct UITipsForm {};
    struct Nothing {};
    const auto* tips = ConstantUI::GetUIFormInfo<UITipsForm>();
    ASSERT_TRUE(tips);
    EXPECT_TRUE(tips->AllowMultiInstance);
    EXPECT_FALSE(ConstantUI::GetUIFormInfo<Nothing>());
    EXPECT_FALSE(ConstantUI::GetUIFormInfo(static_cast<EUIFormId>(55)));
    EXPECT_EQ(ConstantUI::GetUIFormInfo(EUIFormId::UIShowEffectForm)->UIGroupName, EUIGroupName::UIEffect);
    // Changes with each form that is added or removed.
    EXPECT_EQ(ConstantUI::uiForms.size(), 51u);
    EXPECT_EQ(UIExtension::GetAssetNameByUiFormId(EUIFormId::DialogForm),
              "Assets/Zorv/AssetsHotfix/BaseAssets/UI/UIForms/UIDialog/UIDialogForm.prefab");

    using Constant::Leyers, Constant::Procedure;
    // One bit for each layer: 2^0 + 2^5 = 1 + 32 = 33.
    EXPECT_EQ(Leyers::GetLayerBits({0, 5}), 33);
    EXPECT_EQ(Leyers::UILayerId, Leyers::NameToLayer("UI"));
    EXPECT_EQ(Leyers::NameToLayer("Nowhere"), -1);
    EXPECT_TRUE(Procedure::IsJumpScene(Procedure::ProcedureMainScene));
    EXPECT_EQ(Procedure::FindSceneName("other"), "");
}

TEST_F(UIExtensionTest, PointsKnowTheNamesOfTheElementsBelow) {
    // The middle of a screen of 1920 by 1080, where the form's Board will lie.
    const engine::Vector2 middle{960, 540};
    EXPECT_FALSE(InputExtension::IsRaycastUI(middle, "Board"));
    Open<UIHelpForm>(EUIFormId::UIHelpForm);
    Frames(15);
    // The two filter calls look for a name below the point, and for this one a part of it is
    // enough.
    EXPECT_TRUE(InputExtension::IsRaycastFirstFilterUI(middle, "Boa"));
    EXPECT_TRUE(InputExtension::IsRaycastFilterUI(middle, "Board"));
    // Here the name is one to leave out: Board is all that is hit, so the answer is false, while
    // "Card" leaves it in. An empty name gives false.
    EXPECT_FALSE(InputExtension::IsRaycastUI(middle, "Board"));
    EXPECT_TRUE(InputExtension::IsRaycastUI(middle, "Card"));
    EXPECT_FALSE(InputExtension::IsRaycastUI(middle, ""));
}
