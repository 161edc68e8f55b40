// Each page of each dialogue that the game has, with all that can be answered.
#include <gmock/gmock.h>

#include "config/Tables.h"
#include "config/tables/RuleTables.h"
#include "engine/text/LocalizationComponent.h"
#include "engine/ui/Remote.h"
#include "game/Game.h"
#include "game/flow/forms/PlotDialogue.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "support/AppTest.h"
#include "support/DuelScene.h"
#include "ui/forms/story/UIDialogueForm.h"
#include "ui/toolkit/focus/CustomControlManager.h"

using config::ResourceType;
using engine::Remote;
using game::PlotDialogue;
using runtime::EUIFormId;
using runtime::GameEntry;
using runtime::UIExtension;
using testing::HasSubstr;

namespace {

// Pages come straight from the tables, so new dialogues are tested without a change here. The
// tests open a page by its id, click or answer as a player would, and compare what happens with
// what the table says.
class DialoguesTest : public tests::AppTest {
protected:
    DialoguesTest() {
        GameEntry::Localization().Language = engine::Language::English;
        scene.emplace();
        scene->Begin();
    }

    // Returns null if the form hasn't come within 30 frames, which callers have to check. The 5
    // frames more let it settle.
    PlotDialogue* Open(int page) {
        UIExtension::OpenUI(EUIFormId::UIDialogueForm, runtime::FormData(page));
        app.FrameUntil([] { return Form(); }, 30);
        Frames(5);
        return Form();
    }
    static PlotDialogue* Form() { return UIExtension::GetUI<PlotDialogue>(EUIFormId::UIDialogueForm); }
    // Calls the handler of the mask directly. The form has to be open, as the result of the cast
    // is used unchecked.
    void Click() {
        dynamic_cast<forms::UIDialogueForm*>(Form())->Btn_MaskEvent();
        Frames(2);
    }
    // Counts from 1, so the loop over the options, which starts at 0, passes i + 1.
    static std::string Option(int number) { return "ItemList_Selections/EventSelectionItem#" + std::to_string(number); }
    static std::string Text(int id) { return GameEntry::Localization().GetString(id); }
    /// The first line of an answer
    static std::string Label(const config::EventSelectionData& option) {
        const std::string text = Text(option.SelectionTextId);
        // Without a line break find returns npos, and the whole text is kept.
        return text.substr(0, text.find('\n'));
    }

    // Optional, so that it is built in the constructor's body, after the language has been set.
    std::optional<tests::DuelScene> scene;
};

}  // namespace

TEST_F(DialoguesTest, EveryPageCanBeReadAndEveryAnswerGiven) {
    auto& hero = game::Hero();
    int answers = 0;
    for (const auto* page : game::Tables().TBDialog->DataList()) {
        SCOPED_TRACE(page->Id);
        const auto options = page->GetSelectionDatas();
        ASSERT_TRUE(Open(page->Id));
        Click();
        EXPECT_EQ(Remote::Read("UIDialogueForm/Trans_Content/TxtM_Content"), Text(page->DialogTextId))
            << "the first click completes it";
        // A page is the last one only if it names no next page and is marked as the end. Without
        // options the second click then has to close the form.
        const bool goesOn = page->JumpTo0 != 0 || page->IsOverDialog != 1;
        Click();
        EXPECT_EQ(Form() != nullptr, goesOn || !options.empty())
            << "the next one turns the page, unless there is a choice";
        if (Form()) UIExtension::CloseUIForm(Form());

        for (int i = 0; i < static_cast<int>(options.size()); ++i) {
            const config::EventSelectionData& option = options[static_cast<std::size_t>(i)];
            SCOPED_TRACE(Label(option));
            // The answer may close the form, but its flags are read afterwards, so the reference
            // is held here.
            const engine::Ref<PlotDialogue> form(Open(page->Id));
            Remote::Press(Option(i + 1));
            Frames(5);
            // The option's own target comes first and the page's is the fallback: with 0 and 7 it
            // goes on to 7, and with 0 and 0 the talk is over.
            const int next = option.JumpTo != 0 ? option.JumpTo : page->JumpTo0;
            // An answer that leads to a page of this type counts as giving up, and the dialogue is
            // marked as over although there is still a page to show.
            const bool refuses =
                next != 0 && game::Tables().TBDialog->Get(next).EventType == config::EventType::QuitGame;
            EXPECT_EQ(form->DialogIsOver, next == 0 || refuses);
            EXPECT_EQ(form->isGiveUp, refuses);
            ++answers;
            if (Form()) UIExtension::CloseUIForm(Form());
            // The rest concerns only answers that cost something.
            if (option.CostType == ResourceType::None) continue;
            EXPECT_FALSE(hero.CheckSacrificeResource(option.CostType)) << "it was given";

            // Whoever has given it already isn't asked again.
            Open(page->Id);
            EXPECT_THAT(Remote::List("ItemList_Selections"), testing::Not(HasSubstr(Label(option))));
            UIExtension::CloseUIForm(Form());
            // Given back, so that later answers with the same price are offered again.
            hero.AddSacrificeResource(option.CostType);
        }
    }
    // Keeps the test from passing with tables that hold hardly any answers.
    EXPECT_GT(answers, 3);
    EXPECT_THAT(errors, testing::IsEmpty());
}

TEST_F(DialoguesTest, WhoeverWaitsGoesOnWhateverHappens) {
    const engine::Task<bool> talk = PlotDialogue::Play(game::DialogueData(9001));
    // Asked for something else while it is still loading, it shows that.
    const engine::Task<bool> other = PlotDialogue::Play(game::DialogueData(9111));
    // No frame passes between the two calls, so the second comes while the first is loading. The
    // fourth option below shows that its page has won, while the first caller is still waiting.
    Frames(40);
    ASSERT_TRUE(Form());
    EXPECT_FALSE(talk.Done());
    EXPECT_TRUE(Remote::Find(Option(4)));
    // There is no page with this id. The form has to close, and both callers have to be released
    // rather than wait forever.
    Form()->Refresh(12345);
    Frames(2);
    EXPECT_FALSE(Form());
    EXPECT_TRUE(talk.Done() && !talk.Result() && other.Done());
    EXPECT_THAT(errors, testing::ElementsAre(HasSubstr(" EventData_Config is null eventId = 12345")));
}

TEST_F(DialoguesTest, WhoGivesUpReadsTheLastWord) {
    constexpr int WonGame = 9111, Nothing = 4;
    const engine::Task<bool> talk = PlotDialogue::Play(game::DialogueData(WonGame));
    ASSERT_TRUE(app.FrameUntil([] { return Remote::CanPress(Option(Nothing)); }, 300));
    Frames(5);
    Remote::Press(Option(Nothing));
    // However long he takes, the last page stays until he clicks, and only then does the task end.
    Frames(300);
    ASSERT_TRUE(Form());
    EXPECT_TRUE(Form()->isGiveUp);
    EXPECT_FALSE(talk.Done());
    Click();
    ASSERT_TRUE(Until([&] { return talk.Done(); }));
    // True for giving up, where the talk that broke off in the test above returned false.
    EXPECT_TRUE(talk.Result());
}
