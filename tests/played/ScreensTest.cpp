// Each form of the game is opened over what it lies over in play. Whatever fills the screen takes all clicks, keys and
// gamepads press and read all that a mouse does, and a finger reads it without pressing it. Where a board pops up, the
// ground below it stands still.
#include <functional>
#include <set>
#include <sstream>

#include "engine/draw/Screen.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/UIComponent.h"
#include "engine/ui/Ui.h"
#include "game/duel/GameLogic.h"
#include "game/duel/cards/PokerManager.h"
#include "game/flow/SceneManager.h"
#include "game/table/CardTable.h"
#include "played/PlayedGame.h"
#include "runtime/constants/ConstantUI.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "runtime/forms/UIFixBaseForm.h"
#include "support/Forms.h"
#include "support/LoadedGame.h"
#include "support/Reach.h"
#include "ui/toolkit/focus/CustomControlManager.h"

using engine::Remote;
using runtime::EUIFormId;
using runtime::UIExtension;

namespace {

// Forms as they lie one over the other, each with what it shows
constexpr const char* OverMenu[] = {"UIHeroSelectForm",
                                    "UIHandbookForm",
                                    "UIHandbookForm UIHandbookDetailForm=1",
                                    "UISettingForm=0",
                                    "UISettingForm=0 UIServiceForm",
                                    "UIHelpForm:11031",
                                    "UIAdviceScreenForm",
                                    "UIAdviceDetailForm",
                                    "UIDialogForm=0"};
// Look reads each string from left to right: a space parts one form from the next, and the last
// form named lies on top. "UIShopForm=1 UICostTipForm=3001" thus opens the shop first and has
// UICostTipForm looked at.
constexpr const char* InRun[] = {"UISettingForm=1",
                                 "UICommonPokerSelectForm=0",
                                 "UIRouteChoiceForm",
                                 "UIRouteDisplayForm=1",
                                 "UILevelAnimForm",
                                 "UIDialogueForm=9101",
                                 "UIDuelForm",
                                 "UIBattleResultForm=1103",
                                 "UIAwardChooseForm=34",
                                 "UIBossAwardForm=34",
                                 "UIGetAwardForm=34",
                                 "UIGameBattleResultForm=0",
                                 "UIGameBattleResultForm=1",
                                 "UIGameBattleResultForm=2",
                                 "UIGameBattleResultForm=3",
                                 "UIGameBattleResultForm=4",
                                 "UIAddPokerToDrawForm",
                                 "UIShopForm=1",
                                 "UIShopForm=1 UICostTipForm=3001",
                                 "UIShopForm=1 UIDeleteAwardChooseForm=1",
                                 "UICardRemoveOrComposeForm=1",
                                 "UICardRemoveOrComposeForm=1 UICommonPokerSelectForm=1",
                                 "UICardRemoveOrComposeForm=1 UIComposeForm=1 UIComposeHelpForm",
                                 "UICardRemoveOrComposeForm=1 UIComposeForm=1",
                                 "UIGameEventForm=101",
                                 "UIGameEventForm=101 UIEventGetAwardForm=34",
                                 "UIGameEventForm=101 UIComposeForm=1"};

// Three overloads of Look share the work: the one with a single string opens and closes forms and
// hands the topmost to the one that takes an id, which makes the checks. A test that passes its
// own function replaces those checks and adds nothing to seen.
class ScreensTest : public tests::PlayedGame {
protected:
    /// Opens them, looks at the topmost, and closes all again.
    void Look(const std::string& forms) {
        // The lambda is given the id of the topmost form, so the call inside it picks the overload
        // that checks instead of calling this one again.
        Look(forms, [this](EUIFormId top) { Look(top); });
    }
    void Look(const std::string& forms, const std::function<void(EUIFormId)>& look) {
        SCOPED_TRACE(forms);
        std::vector<EUIFormId> open;
        std::istringstream words(forms);
        for (std::string form; words >> form;) {
            tests::OpenForm(form);
            // The name ends at the first "=" or ":", so "UIHelpForm:11031" gives UIHelpForm.
            // Without either sign find_first_of gives npos and the whole word stays. The name must
            // be one of EUIFormId, for the result is dereferenced at once.
            open.push_back(*engine::FindEnum<EUIFormId>(form.substr(0, form.find_first_of("=:"))));
            // Each form gets its frames before the next is opened over it, so the look begins when
            // the topmost has had 70 as well.
            Frames(70);
        }
        look(open.back());
        // Closes from the top down. A form may already be gone by then, so each is asked for
        // before it is closed.
        for (auto form = open.rbegin(); form != open.rend(); ++form) {
            if (UIExtension::HasUIForm(*form)) UIExtension::CloseUI(*form);
        }
        Frames(10);
    }
    // Expects the form to be open and leaves it open; whoever calls this directly has to close it.
    // A failed ASSERT ends only this function, not the test, and then the form isn't counted as
    // seen.
    void Look(EUIFormId form) {
        const engine::UIForm* top = toolkit::CustomControlManager::TopForm();
        ASSERT_TRUE(UIExtension::HasUIForm(form));
        // With no form on top the name compared is empty, so the check fails with a readable
        // message instead of following a null pointer.
        EXPECT_EQ(top ? top->Owner().Name() : "", engine::NameOf(form));
        // From wide (about 2.2 to 1) over narrow (1.33 to 1) to 16 to 9. The order matters: the
        // last size stays set, so the checks below the loop, and whatever the test does next, run
        // at 1920 by 1080.
        for (const auto& [width, height] : {std::pair{2400, 1080}, {1024, 768}, {1920, 1080}}) {
            engine::Get<engine::Screen>().SetSize(width, height);
            Frames(3);
            EXPECT_THAT(tests::Leaks(), testing::IsEmpty()) << width;
        }
        EXPECT_THAT(tests::OutOfReach(), testing::IsEmpty());
        EXPECT_THAT(tests::PressedByReading(), testing::IsEmpty());
        const auto* logic = UIExtension::GetUI<runtime::UIFixBaseForm>(form);
        EXPECT_NE(logic->AniNode, &logic->Owner()) << "what fills the screen would grow and shrink with its board";
        seen.insert(form);
    }

    /// In each state that the player sees it in.
    void LookAtTheDuel() {
        // The clock runs for 60 frames so that the moment can come about, then stands still while
        // it is checked, and goes on afterwards. The checks are EXPECTs, so a failure doesn't
        // leave the clock stopped.
        const auto look = [this](const char* moment) {
            SCOPED_TRACE(moment);
            Frames(60);
            app->Clock().SetSpeed(0);
            EXPECT_THAT(tests::OutOfReach(), testing::IsEmpty());
            EXPECT_THAT(tests::PressedByReading(), testing::IsEmpty());
            app->Clock().SetSpeed(1);
        };
        Remote::Press("StatisticsBtn");
        Frames(60);
        Remote::Press("UIStatisticsPanelForm/BtnKill");
        look("the statistics lie beside it");
        Remote::Press("UIStatisticsPanelForm/Btn_Close");
        Frames(30);
        Remote::Press("PalmingPileBtn");
        look("a card comes out of the sleeve");
        Remote::Press("palmingHideBtn");

        auto& table = game::Table();
        // The show runs on over the coming frames while looks is held. The check falls in its
        // midst, after 90 frames and before Done is awaited.
        const auto looks = table.ShowArea.StarGazingShow(
            game::Cards().GetPokerPileInfo(game::CampType::Player)->DrawPile->PeekPokers(2));
        Frames(90);
        look("his next cards lie open");
        ASSERT_TRUE(app->FrameUntil([&] { return looks.Done(); }, 600));
        Remote::Press("skillItem1/Button");
        // Question is null until the ability has asked, so the wait ends as soon as there is
        // something to choose from.
        ASSERT_TRUE(app->FrameUntil([&] { return table.Chooser.Question(); }, 600));
        look("an ability asks for a card");
        // Answers with the first card offered. Until the question is settled the duel can't be
        // expected to go on, which is why standBtn is awaited next.
        table.Chooser.Press(*table.Chooser.Question()->Cards.front());
        ASSERT_TRUE(app->FrameUntil([] { return Remote::CanPress("standBtn"); }, 600));
        Remote::Press("standBtn");
        ASSERT_TRUE(app->FrameUntil([] { return game::Duel().GameInBattle(); }, 6000));
        look("the soldiers fight");
        // Waits until the player can act again, so that the caller finds the duel at rest and not
        // in the middle of a fight.
        ASSERT_TRUE(app->FrameUntil([] { return Remote::CanPress("standBtn"); }, 6000));
    }

    // Filled by the checks on a form's id and compared with the table of forms at the end of the
    // first test. Each test has a fixture of its own, so nothing carries over from one to another.
    std::set<EUIFormId> seen;
};

}  // namespace

// Walks through the game in the order of play: the menu, the stage without it, the choice of
// cards, the duel, and then the other forms of a run over that duel. Later steps rely on the state
// that earlier ones leave.
TEST_F(ScreensTest, TakesWhatLiesOnItAndNothingElse) {
    StartRun();
    Look(EUIFormId::UIDomainForm);
    for (const char* forms : OverMenu) Look(forms);
    for (const char* forms :
         {"UILoginForm", "UISelfAntiAddictionLoginForm", "UITestToolsForm", "UITestHandBookForm", "UIPokerDemoForm"}) {
        Look(forms);
    }
    // On the stage of the duels with others there is no menu.
    UIExtension::CloseUI(EUIFormId::UIDomainForm);
    for (const char* forms : {"UIPvpSkinSelectForm", "UIPvpPokerSelectForm", "UIPvpBattleResultForm=1"}) Look(forms);

    using namespace tests::stops;
    game::Way().CurrentMainLinePoolId = FirstStage;
    game::Way().SelectMainLineIds({Fight, Shop}, 0);
    ASSERT_TRUE(game::Scenes().GoToMainlineHandle());
    // Waits up to 6000 frames for the button and then 60 more for things to settle. A button that
    // never comes is named in the failure, and the test goes on.
    const auto until = [this](const char* button) {
        EXPECT_TRUE(app->FrameUntil([&] { return Remote::CanPress(button); }, 6000)) << button;
        Frames(60);
    };
    until("UIBattlePokerSelectForm/Btn_Confirm");
    Look(EUIFormId::UIBattlePokerSelectForm);
    Remote::Press("UIBattlePokerSelectForm/Btn_Confirm");
    until("standBtn");
    Look(EUIFormId::UIBattleForm);
    LookAtTheDuel();
    // Opened before the pile's form so that it is already there when that one comes; the check
    // below needs both open at once.
    tests::OpenForm("UIStatisticsPanelForm=0");
    until("UIStatisticsPanelForm/Btn_Close");
    Remote::Press("darwPileBtn");
    until("UIPokerPileForm/Btn_mask");
    Look(EUIFormId::UIPokerPileForm);
    EXPECT_FALSE(Remote::CanPress("UIStatisticsPanelForm/Btn_Close"))
        << "it lies beside the duel, not over new screens";
    // Looking at a form by its id doesn't close it, so this is done by hand before the forms of
    // the run are opened.
    UIExtension::CloseUI(EUIFormId::UIPokerPileForm);
    for (const char* forms : InRun) Look(forms);
    auto& cards = game::Cards().PlayerBattleDeckPokerDatas();
    // Offers the first three cards of the player's battle deck, which must therefore hold at least
    // three. The question is still unanswered when its form is looked at.
    const game::CardChoice question(game::EChoicePlace::LeftOver, {cards.begin(), cards.begin() + 3}, 1);
    const auto answer = game::Table().Chooser.Choose(question);
    until("UIBattleAddPokerToDrawForm/BattleAddPokerToDrawItem#1");
    Look(EUIFormId::UIBattleAddPokerToDrawForm);

    using enum EUIFormId;
    // One leaves a hole, one has never been made, the others lie beside the rest.
    const std::set others{
        UIGuideForm,           UIPvpSkillSelectForm,      UITipsForm,         UIClickForm, UIShowEffectForm,
        UIStatisticsPanelForm, UITransitionSceneSkipForm, UIPvpMatchEnemyForm};
    seen.insert(DialogForm);  // the question's other name
    // Two bools that must differ: a form is either seen or listed among the others. One that is in
    // neither set fails, and so does one in both, so a form newly added to the table has to be
    // opened above or listed.
    for (const auto& [id, info] : runtime::ConstantUI::uiForms) {
        EXPECT_NE(seen.contains(id), others.contains(id)) << engine::NameOf(id);
    }
}

/// Whatever happens to a run happens before it is shown.
TEST_F(ScreensTest, ChangeNoRunByBeingOpened) {
    using namespace tests::stops;
    // Gives the run as text, so that two states can be compared as strings. The cache is written
    // first so that the data is up to date, and the fields left out are emptied in a copy, which
    // leaves the run itself as it was.
    const auto run = [] {
        game::Run().WriteCacheDataToLocalStorage();
        game::PersistenceData saved = game::Run().PersistenceData;
        saved.HandbookUnlockPersistenceData = {};  // the player has seen things that are offered here
        saved.CardSetUnlockPersistenceData = {};
        return engine::ToJson(saved).Write();
    };
    StartRun();
    game::Way().CurrentMainLinePoolId = FirstStage;
    for (const char* forms : InRun) {
        if (std::string(forms).ends_with("UIDeleteAwardChooseForm=1")) continue;  // it brings the potions that it shows
        // The way is set anew for each entry, before the first text is taken, so that this change
        // isn't blamed on the form. The second text is taken while the form is still open.
        game::Way().SelectMainLineIds({Fight, Shop}, 0);
        const std::string before = run();
        Look(forms, [&](EUIFormId) { EXPECT_EQ(run(), before); });
    }
    // Here the game opens what belongs to the road itself, the empty road included. The first text
    // is taken after GoToMainlineHandle, so what that call does to the run is allowed; the 70
    // frames after it must change nothing.
    for (const std::vector<int>& road : {std::vector<int>(), {Shop}, {Workshop}, {Surprise}}) {
        SCOPED_TRACE(testing::PrintToString(road));
        game::Way().SelectMainLineIds(road, 0);
        game::Scenes().GoToMainlineHandle();
        const std::string before = run();
        Frames(70);
        EXPECT_EQ(run(), before);
        runtime::GameEntry::UI().CloseAllLoadedUIForms();
    }
}

TEST_F(ScreensTest, SayEverythingWellInBothLanguages) {
    StartRun();
    for (const auto language : {engine::Language::English, engine::Language::ChineseSimplified}) {
        tests::Speak(language);
        // Expects nothing itself: it gives the forms 20 frames at a narrow and a wider size, in
        // each language. The id isn't needed, as the forms are already open when it is called.
        const auto read = [this](EUIFormId) {
            for (const auto& [width, height] : {std::pair{1024, 768}, {1920, 1080}}) {
                engine::Get<engine::Screen>().SetSize(width, height);
                Frames(20);
            }
        };
        for (const char* forms : OverMenu) Look(forms, read);
        for (const char* forms : InRun) Look(forms, read);
    }
}

/// Whoever has won the cut and goes on clicking on the pile, however slowly, takes none of the answers that come then.
TEST_F(ScreensTest, NoAnswerOfThePawnshopLiesWhereThePileLay) {
    StartRun();
    for (const auto& [width, height] : {std::pair{1920, 1080}, {2400, 1080}, {1024, 768}, {2640, 1080}}) {
        engine::Get<engine::Screen>().SetSize(width, height);
        tests::OpenForm("UIDuelForm");
        Frames(60);
        engine::Object& pile = Remote::Need("UIDuelForm/Btn_PokerPile");
        const engine::Rect area = engine::RectTransform::On(pile).Local();
        std::vector<engine::Vector2> places;
        // A grid of ten by ten points over the pile. Dividing by 9 and not by 10 brings the edges
        // in: 0 gives one corner, 99 the opposite one, and 37 lies at 7/9 of the width and 3/9 of
        // the height.
        for (int i = 0; i < 100; ++i) {
            const int row = i / 10;
            const engine::Vector2 part{static_cast<float>(i % 10) / 9, static_cast<float>(row) / 9};
            // Kept as places on the screen, since the pile goes away with its form before they are
            // used. They hold for this screen size alone and are worked out again for the next.
            places.push_back(engine::Get<engine::Ui>().ToScreen(pile, area.Min() + part * area.Size()));
        }
        UIExtension::CloseUI(EUIFormId::UIDuelForm);
        tests::OpenForm("UIDialogueForm=9111");
        Frames(60);
        // The answers must already be out; otherwise the points would be tried against a form that
        // has nothing to hit yet.
        ASSERT_TRUE(Remote::CanPress("UIDialogueForm/EventSelectionItem#4"));
        for (const engine::Vector2 place : places) {
            // Takes the topmost graphic at the point and asks which object would handle a click on
            // it. That has to be Btn_Mask; an answer lying there would give its own name and fail
            // with the size and the place.
            const engine::Ui::Hit hit = engine::Get<engine::Ui>().TopAt(place);
            ASSERT_TRUE(hit.graphic);
            EXPECT_EQ(engine::Pointers::HandlerOf<engine::PointerClickHandler>(&hit.graphic->Owner())->Name(),
                      "Btn_Mask")
                << width << " " << place.x << "," << place.y;
        }
        UIExtension::CloseUI(EUIFormId::UIDialogueForm);
    }
}
