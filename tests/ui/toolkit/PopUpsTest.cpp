/*
 * Opens messages, questions and the click effect through the same calls the game uses and lets
 * frames pass for loading, fading and closing. Answers are collected in local variables that the
 * callbacks reach by reference, so the order of the answers can be compared at the end. Several
 * tests depend on a closed dialog being used again for the next question, and on further questions
 * waiting until the present one is gone.
 */
#include <gmock/gmock.h>

#include "engine/motion/ClipPlayer.h"
#include "engine/pool/ObjectPoolComponent.h"
#include "engine/text/LocalizationComponent.h"
#include "engine/ui/Remote.h"
#include "engine/window/Input.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "support/AppTest.h"
#include "ui/toolkit/popups/UIClickForm.h"
#include "ui/toolkit/popups/UIDialogForm.h"
#include "ui/toolkit/popups/UITipsForm.h"

using boot::DialogParams;
using engine::Remote;
using engine::Value;
using runtime::EUIFormId;
using runtime::GameEntry;
using runtime::UIExtension;
using namespace toolkit;

namespace {

class PopUpsTest : public tests::AppTest {
protected:
    PopUpsTest() { GameEntry::ResetUIFormHelper(); }
    void Press(const std::string& path) {
        Remote::Press(path);
        Frames(4);
    }
};

}  // namespace

TEST_F(PopUpsTest, MessagesFloatUpAndGo) {
    struct Case {
        bool isError;
        boot::TipsType type;
        const char* color;
    };
    // Red is for errors of the common type; a shop message stays white even as an error. The 70
    // frames at the end outlast a message, so the next round meets its own form.
    for (const Case& one : {Case{true, boot::TipsType::Common, "#FF7A78"}, Case{true, boot::TipsType::Shop, "#FFFFFF"},
                            Case{false, boot::TipsType::Common, "#FFFFFF"}}) {
        UIExtension::OpenTips("No gold", one.isError, one.type);
        Frames(1);
        auto& tips = *UIExtension::GetUI<UITipsForm>(EUIFormId::UITipsForm);
        EXPECT_EQ(tips.m_TxtM_Content->color, engine::Color::Parse(one.color));
        Frames(70);
    }
    // Two at once, and one without a text
    UIExtension::OpenTips("one");
    UIExtension::OpenTips("two");
    // Three forms are opened, but the one without a text doesn't stay, which leaves two in the
    // group.
    UIExtension::OpenUI(EUIFormId::UITipsForm);
    Frames(2);
    const auto* group = GameEntry::UI().GetUIGroup("Guide");
    ASSERT_EQ(group->GetAllUIForms().size(), 2u);
    // The cast is unchecked and relies on the group holding nothing but message forms at this
    // point.
    const auto& bg = static_cast<UITipsForm&>(group->GetAllUIForms()[0]->Logic()).m_Img_bg->Owner();
    const float before = bg.WorldPosition().y;
    Frames(50);
    EXPECT_GT(bg.WorldPosition().y, before + 1);
    EXPECT_EQ(group->GetAllUIForms().size(), 2u);
    // After 52 frames both messages are still there and have risen; after 67 they are gone.
    Frames(15);
    EXPECT_TRUE(group->GetAllUIForms().empty());
}

TEST_F(PopUpsTest, QuestionsAreAnswered) {
    std::vector<std::string> answers;
    // The word is copied, because the parameter is gone by the time the button is pressed. The
    // list is held by reference and has to outlive the dialog.
    const auto answer = [&](const char* word) { return [&answers, word](const Value&) { answers.push_back(word); }; };

    // The first answer asks the next question, in the same dialog.
    UIExtension::OpenCommonDialog("First?", [&](const Value&) {
        answers.push_back("yes");
        UIExtension::OpenCommonDialog("Second?", nullptr, answer("no"));
    });
    Frames(50);
    EXPECT_EQ(Remote::Read("UIDialogForm/TxtM_Tilte"), "提示");
    EXPECT_EQ(Remote::Read("UIDialogForm/Btn_Sure"), "确认");
    EXPECT_EQ(Remote::Read("UIDialogForm/Btn_Cancel"), "取消");
    // This reference is used again below after the dialog has been closed and reopened, which
    // works because the same instance comes back.
    auto& dialog = *UIExtension::GetUI<UIDialogForm>(EUIFormId::UIDialogForm);
    // An ordinary question ignores a click on its background, so Sure can still be pressed
    // afterwards.
    dialog.Btn_bgEvent();
    Press("UIDialogForm/Btn_Sure");
    EXPECT_EQ(Remote::Read("UIDialogForm/TxtM_Content"), "Second?");
    Frames(50);
    Press("UIDialogForm/Btn_Cancel");
    EXPECT_FALSE(UIExtension::HasUIForm(EUIFormId::UIDialogForm));
    EXPECT_THAT(answers, testing::ElementsAre("yes", "no"));

    const auto params = std::make_shared<DialogParams>();
    params->IsShowCancelBtn = false;
    params->BgCanCloseView = true;
    params->UserData = 7;
    params->OnClickBackground = [&](const Value& data) { answers.push_back(std::to_string(data.As<int>())); };
    UIExtension::OpenUI(EUIFormId::UIDialogForm, runtime::FormData(params));
    Frames(50);
    EXPECT_FALSE(Remote::Find("UIDialogForm/Btn_Cancel"));
    // With BgCanCloseView set, the click calls the background callback with the UserData and
    // closes the dialog in the same call, with no frame in between.
    dialog.Btn_bgEvent();
    EXPECT_EQ(answers.back(), "7");
    EXPECT_FALSE(dialog.Available());

    // Data that isn't a DialogParams gives the dialog nothing to ask, so it doesn't become
    // available.
    UIExtension::OpenUI(EUIFormId::UIDialogForm, runtime::FormData("no parameters"));
    EXPECT_FALSE(dialog.Available());
}

TEST_F(PopUpsTest, QuestionsWaitForTheirTurn) {
    std::string answers;
    const auto ask = [&](const std::string& word, std::function<void()> then = nullptr) {
        UIExtension::OpenCommonDialog(word, [&answers, word, then](const Value&) {
            answers += word;
            if (then) then();
        });
    };
    // B is asked from within A's answer, later than C, and still comes before it. The order on
    // screen is A, B, C, D.
    ask("A", [&] { ask("B"); });  // what belongs together isn't parted
    ask("C");                     // while the first one is loading
    Frames(50);
    ask("D");  // while it is open
    for (const char* word : {"A", "B", "C", "D"}) {
        ASSERT_TRUE(Remote::Find("UIDialogForm")) << "nobody asks " << word;
        EXPECT_EQ(Remote::Read("UIDialogForm/TxtM_Content"), word);
        if (std::string("C") == word) {
            GameEntry::UI().CloseAllLoadedUIForms();  // as a change of scenes does
        } else {
            Press("UIDialogForm/Btn_Sure");
        }
        Frames(50);
    }
    // C was closed from outside and never answered, so its letter is absent, and yet D still had
    // its turn.
    EXPECT_EQ(answers, "ABD");
    EXPECT_FALSE(UIExtension::HasUIForm(EUIFormId::UIDialogForm));
}

TEST_F(PopUpsTest, WhatAnAnswerStartsOutlivesTheDialog) {
    int done = 0;
    // The pointer is a parameter because a coroutine keeps its parameters in its own frame,
    // whereas captures would live in the lambda object and could be gone when it resumes.
    const auto later = [](int* done) -> engine::Task<> {
        co_await engine::Delay(100);
        ++*done;
    };
    UIExtension::OpenCommonDialog("Leave?", [&](const Value&) { Detach(later(&done)); });
    Frames(50);
    Press("UIDialogForm/Btn_Sure");
    // Gives the closed dialog's instance a chance to be released while the task is still waiting.
    // The task must finish regardless.
    GameEntry::ObjectPool().ReleaseAllUnused();
    Frames(10);
    EXPECT_EQ(done, 1);
}

TEST_F(PopUpsTest, ClicksSparkleAndPassThrough) {
    UIExtension::OpenCommonDialog("Below");
    UIExtension::OpenUI(EUIFormId::UIClickForm);
    Frames(50);
    const auto& spark = *UIExtension::GetUI<UIClickForm>(EUIFormId::UIClickForm)->parClick;
    EXPECT_FALSE(spark.IsPlaying());
    // Read before the press, because the dialog closes within the next few frames and takes the
    // button with it.
    const engine::Vector3 button = Remote::Need("UIDialogForm/Btn_Cancel").WorldPosition();
    Remote::Press("UIDialogForm/Btn_Cancel");
    Frames(1);
    // One press does two things: the click form on top sparkles at the button's place, and the
    // button beneath still gets the click and closes its dialog.
    EXPECT_TRUE(spark.IsPlaying());
    EXPECT_LT((spark.Owner().WorldPosition() - button).Length(), 0.1f);
    Frames(3);
    EXPECT_FALSE(UIExtension::HasUIForm(EUIFormId::UIDialogForm));
}
