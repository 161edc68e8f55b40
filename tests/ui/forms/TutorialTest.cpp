// The steps of the tutorial on a form of three elements, before anybody plays a duel.
#include <gmock/gmock.h>

#include "boot/forms/UIExtension.h"
#include "engine/core/Application.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/Remote.h"
#include "engine/window/Input.h"
#include "game/Game.h"
#include "game/data/DataContainer.h"
#include "game/flow/GuideItem.h"
#include "game/flow/GuideManager.h"
#include "game/flow/forms/CommonPokerSelectFormData.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "runtime/saves/GameConfig.h"
#include "support/AppTest.h"
#include "support/LoadedGame.h"
#include "ui/forms/story/UIGuideForm.h"
#include "ui/toolkit/focus/CustomControlManager.h"
#include "ui/toolkit/tips/HoverTipTrigger.h"
#include "ui/toolkit/tips/HoverTipViewManage.h"

using engine::Remote;
using game::GuideManager;
using runtime::CustomGameEntry;
using runtime::EUIFormId;
using runtime::UIExtension;
using Settings = runtime::GameConfig::SettingData;
using testing::ElementsAre;

namespace {

// Puts a small form named Table under the root, with elements for the steps 1 to 3 only. Step 2
// has a confirming button and step 3 pauses the game, so each way of going on is covered by one of
// them.
class TutorialTest : public tests::AppTest {
protected:
    TutorialTest() {
        tests::LoadGame();
        CustomGameEntry::Get<toolkit::CustomControlManager>();
        Settings::Data().IsTutorIsFinished = false;
        // Leftovers of a tutorial that was broken off. InitPersistenceData below has to drop them,
        // or step 1 wouldn't be due and the tests couldn't begin with it.
        Settings::Data().FinishedGuideIdList = {1, 2, 9};
        game::Run().InitPersistenceData(false);
        form = &engine::Get<engine::Layouts>()
                    .Read(R"(<form name="Table">
                <box name="Cards" at="300,800,600,200"><part type="GuideItem" m_GuideId="1" m_GuideShapeType="1"/></box>
                <button name="Draw" at="1000,800,140,190" text="?">
                  <part type="GuideItem" m_GuideId="2" m_BtnConfirm="Draw"/>
                </button>
                <button name="Stand" at="1200,800,140,190" text="?"/>
                <box name="Glass" at="900,600,200,100"><part type="GuideItem" m_GuideId="3" m_IsPause="true"/></box>
                <part type="HandleKeysConfigList" pages="Draw Stand Draw@X"/>
              </form>)",
                          "test")
                    ->Make(&boot::UIExtension::GetInstanceRoot());
        // Counts real clicks on Draw, so a test can tell whether a step was finished by pressing
        // the button or merely passed over.
        form->Find("Draw")->Get<engine::Button>()->Clicked.Add([this] { ++draws; });
        Frames(2);
    }
    // The settings are shared by the whole process, so they are emptied for the next test.
    ~TutorialTest() override { Settings::Data() = {}; }

    // Asks for a step and waits long enough for the overlay to load and open. Asking for a step
    // that isn't due, or whose button can't be pressed, shows nothing and leaves the due step as
    // it was.
    void Ask(int step) {
        Guides().TriggerGuide(step);
        Frames(40);
    }
    static GuideManager& Guides() { return CustomGameEntry::Get<GuideManager>(); }
    // Gives 0 when no step is due, as after the end of the tutorial.
    static int Due() {
        const auto step = Guides().GetGuideItemData();
        return step ? step->TutorConfig->Id : 0;
    }
    static bool IsShown() { return UIExtension::HasUIForm(EUIFormId::UIGuideForm); }

    engine::Object* form = nullptr;
    int draws = 0;
};

}  // namespace

TEST_F(TutorialTest, EachStepWaitsForItsTurnAndGoesOnItsOwnWay) {
    EXPECT_THAT(Settings::FinishedGuideIdList(), ElementsAre()) << "whoever left begins anew";
    Ask(2);
    EXPECT_FALSE(IsShown()) << "it isn't due";

    Ask(1);
    ASSERT_TRUE(IsShown());
    EXPECT_EQ(Remote::Read("UIGuideForm/TxtM_NameText"), "你的班子");
    EXPECT_FALSE(Remote::CanPress("Table/Stand")) << "the overlay lies above it";
    Remote::Press("UIGuideForm/Btn_Click");
    Frames(30);
    EXPECT_EQ(Due(), 2);
    EXPECT_FALSE(IsShown());

    // The element's own button goes on, and the next step needs no moment of its own.
    Ask(2);
    // Step 2 names Draw as its confirming button, so the overlay has no button of its own for
    // going on.
    EXPECT_FALSE(Remote::Find("UIGuideForm/Btn_Click"));
    // A speed other than the usual 1 shows below that the pause of step 3 gives back the speed it
    // found and doesn't just set 1.
    app.Clock().SetSpeed(2);
    Remote::Press("Table/Draw");
    Frames(40);
    EXPECT_EQ(draws, 1);
    EXPECT_EQ(Due(), 3);
    // Nobody has asked for step 3: it came up by itself when Draw finished step 2.
    ASSERT_TRUE(IsShown());
    EXPECT_EQ(app.Clock().Speed(), 0);
    Remote::Press("UIGuideForm/Btn_Click");
    Frames(10);
    EXPECT_EQ(app.Clock().Speed(), 2);
    EXPECT_THAT(Settings::FinishedGuideIdList(), ElementsAre(1, 2, 3));
}

TEST_F(TutorialTest, SkippingDoesWhatTheStepAsksFor) {
    Ask(1);
    Remote::Press("UIGuideForm/Btn_Click");
    Frames(10);
    Ask(2);
    EXPECT_FALSE(Remote::Find("UIGuideForm/Btn_Skip")) << "first it is read";
    // Btn_Skip is missing 40 frames after the step was asked for and is there after 80.
    Frames(40);
    Remote::Press("UIGuideForm/Btn_Skip");
    Frames(10);
    // Skipping step 2 has pressed Draw itself, so the game is where the next step expects it to
    // be.
    EXPECT_EQ(draws, 1);
    EXPECT_EQ(Due(), 3);
}

TEST_F(TutorialTest, AQuickPlayerIsNotHeldUpByAStepThatIsOver) {
    // Guides is called directly instead of through Ask, because no frame may pass: the step has to
    // be confirmed before its overlay is there.
    Guides().TriggerGuide(1);
    form->Find("Cards")->Get<game::GuideItem>()->OnClickConfirm();
    Frames(30);
    EXPECT_EQ(Due(), 2);
    EXPECT_FALSE(IsShown());

    // Here the next one is asked for while the overlay of the one before is still loading.
    Guides().TriggerGuide(2);
    form->Find("Draw")->Get<engine::Button>()->Press();
    Frames(40);
    // The overlay on screen has to belong to step 3, with its text and its pause, although the one
    // for step 2 was requested first and was still on its way.
    ASSERT_TRUE(IsShown());
    EXPECT_EQ(Remote::Read("UIGuideForm/TxtM_NameText"), "酒杯");
    EXPECT_EQ(app.Clock().Speed(), 0);

    // What it points at goes away: nobody stays in the dark.
    form->Destroy();
    // Step 3 had set the speed to 0. When the form with its element is destroyed, the overlay must
    // close and give the speed back, or the game would stand still for good.
    Frames(3);
    EXPECT_FALSE(IsShown());
    EXPECT_EQ(app.Clock().Speed(), 1);
}

TEST_F(TutorialTest, MakesWayForTheSettings) {
    Ask(1);
    Remote::Press("UIGuideForm/Btn_Setting");
    Frames(40);
    // The overlay stays open beneath the settings, so step 1 isn't lost and can be finished once
    // they are closed.
    EXPECT_TRUE(IsShown());
    Remote::Press("UISettingForm/Btn_Back");
    Frames(40);
    Remote::Press("UIGuideForm/Btn_Click");
    Frames(10);
    EXPECT_EQ(Due(), 2);
}

TEST_F(TutorialTest, ComesAfterWhatThePlayerLooksAt) {
    const auto cards =
        game::CommonPokerSelectFormData::ToLookAt(game::Run().PokerDeckData->PlayerPokerLocalizationDatas());
    // The view of the cards is already open when the step is asked for. It has to be closed first,
    // and step 1 must still be waiting afterwards.
    UIExtension::OpenToLook(EUIFormId::UICommonPokerSelectForm, runtime::FormData(cards));
    Ask(1);
    Remote::Press("UICommonPokerSelectForm/Btn_Back");
    Frames(40);
    Remote::Press("UIGuideForm/Btn_Click");
    Frames(10);
    EXPECT_EQ(Due(), 2);
}

TEST_F(TutorialTest, WhatLiesBesideTheDuelHoldsNoLessonUp) {
    UIExtension::OpenUI(EUIFormId::UIStatisticsPanelForm, runtime::FormData(false));
    Frames(20);
    Ask(1);
    // Asking for the step closes the statistics, while the view of the cards in the test before
    // stays until the player leaves it.
    EXPECT_FALSE(UIExtension::HasUIForm(EUIFormId::UIStatisticsPanelForm));
    Remote::Press("UIGuideForm/Btn_Click");
    Frames(10);
    EXPECT_EQ(Due(), 2);
}

TEST_F(TutorialTest, PointsAtTheSameThingWhenTheWindowChangesItsShape) {
    Ask(1);
    // The mask is fetched once and its material is read anew by each call of hole, so the same
    // overlay has to follow its element.
    const auto& mask = *Remote::Need("UIGuideForm/Img_mask").Get<engine::Graphic>();
    const auto hole = [&] { return mask.material->Vector("_Origin"); };
    // The hole needs time to come to rest, and a value taken on the way would spoil the
    // comparison.
    Frames(60);
    const float before = hole().x;
    form->SetPosition(form->Position() + engine::Vector3{100, 0, 0});  // as forms do that lie at an edge
    engine::Get<engine::Screen>().SetSize(1600, 1200);
    Frames(60);
    EXPECT_NEAR(hole().x, before + 100, 1);
}

TEST_F(TutorialTest, AsksForNothingThatCannotBeDone) {
    Ask(1);
    Remote::Press("UIGuideForm/Btn_Click");
    Frames(10);
    auto& button = *form->Find("Draw")->Get<engine::Button>();
    button.interactable = false;
    Ask(2);
    // The step isn't used up by this: it stays due, and the same request works as soon as the
    // button can be pressed.
    EXPECT_FALSE(IsShown());
    button.interactable = true;
    Ask(2);
    EXPECT_TRUE(IsShown());
    button.interactable = false;
    Frames(2);
    // The overlay also goes when the button is barred while it is being shown, since a player
    // couldn't finish the step any more.
    EXPECT_FALSE(IsShown());
}

TEST_F(TutorialTest, KeysReachWhatLiesInTheHole) {
    const auto press = [this](engine::Key key) {
        engine::Get<engine::Input>().PressKey(key);
        Frames(20);
    };
    // This press comes before any step is asked for, because the first key only switches from the
    // pointer to keys. Otherwise the Enter below might be spent on that and step 1 would stay.
    press(engine::Key::Enter);  // from now on keys are in use
    Ask(1);
    press(engine::Key::Enter);
    EXPECT_EQ(Due(), 2);
    Ask(2);
    press(engine::Key::F);  // the button's own key
    EXPECT_EQ(draws, 1);
    EXPECT_EQ(Due(), 3);
    // Step 3 follows by itself, and its overlay needs these frames before Enter can reach it.
    Frames(40);
    ASSERT_TRUE(IsShown());
    press(engine::Key::Enter);
    // The form has no element for step 4, yet it becomes due: the order of the steps doesn't
    // depend on what is on screen.
    EXPECT_EQ(Due(), 4) << "also while the game is paused";
}

TEST_F(TutorialTest, OnlyWhoHoldsAThingReadsMoreThanTheLesson) {
    const auto& tips = CustomGameEntry::Get<toolkit::HoverTipViewManage>();
    engine::Object& cards = *form->Find("Cards");
    cards.Add<toolkit::HoverTipTrigger>();
    toolkit::HoverTipTrigger::Create(&cards, {{.Title = "A card"}});
    // The view of the tips comes some frames later, and isRead follows its pointer without asking,
    // so nothing may call it before this wait is over.
    app.FrameUntil([&] { return tips.HoverTipView(); }, 100);
    const auto isRead = [&] { return tips.HoverTipView()->Owner().IsActive(); };
    Ask(1);
    Remote::Hover("Table/Cards");
    Frames(40);
    EXPECT_FALSE(isRead()) << "the mouse may only pass";
    const engine::Vector2 place = Remote::PlaceOf(cards);
    // The button is held down for the 40 frames, and this is what opens the tip over the lesson.
    // It stays after the release.
    engine::Get<engine::Input>().PressPointer(place, engine::PointerButton::Left, 0);
    Frames(40);
    EXPECT_TRUE(isRead());
    engine::Get<engine::Input>().ReleasePointer(place, engine::PointerButton::Left, 0);
    Frames(5);
    EXPECT_TRUE(isRead());
    // Holding the element to read about it doesn't count as finishing the step.
    EXPECT_EQ(Due(), 1);
}

TEST_F(TutorialTest, TheFirstDuelEndsTheTutorial) {
    auto& run = game::Run();
    run.BattleRoleData->InitMainLineRole(1);
    Ask(1);
    Guides().EndAllTutor();
    EXPECT_TRUE(Settings::IsTutorIsFinished());
    // All 16 steps are marked at once, though only step 1 was shown, so none can become due later.
    EXPECT_EQ(Settings::FinishedGuideIdList().size(), 16u);
    EXPECT_EQ(run.PotionData->PotionCount(), 0);
    EXPECT_EQ(run.PokerDeckData->PokerIds().size(), 14u) << "the hero's own cards";
    Ask(2);
    EXPECT_EQ(Due(), 0);
}

// The tutorial ends and the run is set up anew without a frame in between. What the end leaves to
// be done must not depend on a later frame, or the cards and potions of the tutorial would remain.
TEST_F(TutorialTest, WhoLeavesAsItEndsHasHisOwnCards) {
    auto& run = game::Run();
    run.BattleRoleData->InitMainLineRole(1);
    Frames(2);
    Guides().EndAllTutor();
    run.InitPersistenceData(false);  // as the next start does
    EXPECT_EQ(run.PotionData->PotionCount(), 0);
    EXPECT_EQ(run.PokerDeckData->PokerIds().size(), 14u);
}
