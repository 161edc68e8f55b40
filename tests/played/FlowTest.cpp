// The way from the program's start to the main menu, and back to the login.
#include <gmock/gmock.h>

#include "boot/forms/UIInitRootForm.h"
#include "boot/launch/GameEntryMain.h"
#include "engine/assets/ResourceComponent.h"
#include "engine/entity/EntityComponent.h"
#include "engine/event/EventComponent.h"
#include "engine/files/Files.h"
#include "engine/files/Program.h"
#include "engine/fsm/ProcedureComponent.h"
#include "engine/scene/SceneComponent.h"
#include "engine/sound/SoundComponent.h"
#include "engine/text/LocalizationComponent.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/Picture.h"
#include "engine/ui/UIComponent.h"
#include "engine/window/Input.h"
#include "game/Game.h"
#include "game/flow/SceneManager.h"
#include "game/flow/procedures/ProcedureChangeScene.h"
#include "game/flow/procedures/ProcedureMainScene.h"
#include "online/LoginManager.h"
#include "played/PlayedGame.h"
#include "runtime/constants/Constant.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "runtime/saves/GameConfig.h"
#include "runtime/saves/LocalDataSaveUtil.h"
#include "runtime/sound/SoundComponentExtension.h"

using engine::Remote;
using runtime::CustomGameEntry;
using runtime::GameConfig;
using runtime::GameEntry;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using namespace game;

namespace {

// Adds nothing to the played game; it only gives these tests a name of their own.
class FlowTest : public tests::PlayedGame {};

// In the order in which they are passed. The first test compares the whole way with it, and the
// second closes the program at each entry, so a new procedure has to be added here.
const std::vector<std::string> Procedures = {"ProcedureInitResources",
                                             "ProcedureLoadAssembly",
                                             "ProcedurePreload",
                                             "ProcedureLogin",
                                             "ProcedurePreloadMainSceneRecource",
                                             "ProcedureChangeScene",
                                             "ProcedureMainScene"};

}  // namespace

TEST_F(FlowTest, FromTheStartToTheMenu) {
    Start();
    int stores = 0;
    // Registered before PlayTo turns the frames that lead to the menu, so an early announcement
    // isn't missed.
    GameEntry::Messenger().RegisterEvent(runtime::AZorvEventName::EVENT_ON_ACHIEVE_INITIALIZED,
                                         engine::On([&] { ++stores; }));
    // PlayTo returns the names of the procedures it passed, with the one it began in and the one
    // it was to reach.
    EXPECT_THAT(PlayTo("ProcedureMainScene"), testing::ElementsAreArray(Procedures));
    EXPECT_EQ(stores, 1) << "what was reached before is unlocked there";
    // Both have to hold in the same frame: the menu stands and the curtain is gone.
    EXPECT_TRUE(app->FrameUntil([] { return Remote::Find("UIDomainForm") && !Remote::Find("FadeForm"); }, 120));
    EXPECT_FALSE(Remote::Find("UIInitRootForm/Trans_LoadingForm"));
    EXPECT_TRUE(Scenes().IsMainScene());
    EXPECT_EQ(runtime::SoundComponentExtension::CurrentPlayMusicId(GameEntry::Sound()), 10001);
}

// Starts afresh for each procedure. The errors are cleared just before quitting, so what is left
// comes from closing down.
TEST_F(FlowTest, CanBeClosedInEachProcedure) {
    for (const std::string& last : Procedures) {
        Start();
        PlayTo(last);
        errors.clear();
        app->Quit();
        // After Quit the next frame says that there are no more; only then is the program taken
        // down.
        EXPECT_FALSE(app->Frame());
        End();
        EXPECT_THAT(errors, IsEmpty()) << last;
    }
}

TEST_F(FlowTest, SettingsAreAppliedAtTheNextStart) {
    StartToMenu();
    // Both volumes are sums of powers of two, so they are exact as floats and can be compared with
    // == after being saved and read.
    GameConfig::SettingData::SetMusic(0.125f);
    GameConfig::SettingData::SetSoundEffect(0.25f);
    GameConfig::SettingData::SetLanguage(static_cast<int>(engine::Language::English));
    // The second start has to read the settings back.
    StartToMenu();
    using runtime::Constant::SoundGroup;
    EXPECT_EQ(runtime::SoundComponentExtension::GetVolume(GameEntry::Sound(), SoundGroup::Music), 0.125f);
    EXPECT_EQ(runtime::SoundComponentExtension::GetVolume(GameEntry::Sound(), SoundGroup::Sound), 0.25f);
    EXPECT_EQ(GameEntry::Localization().GetString(90102), "New run");
    // The table may have the right language while the form still shows another, so the text on the
    // button is read as well.
    EXPECT_EQ(Remote::Read("UIDomainForm/Btn_StartGame"), "New run");
}

TEST_F(FlowTest, AChangeOfScenesLeavesNothingBehind) {
    StartToMenu();
    auto& scenes = Scenes();
    auto& entities = GameEntry::Entity();
    // Leaves several things about that the change must clear away: an open form, an entity and a
    // clock that runs three times as fast.
    runtime::UIExtension::OpenUI(runtime::EUIFormId::UISettingForm);
    // A prefab made up on the spot, so the entity depends on no asset of the game.
    GameEntry::Resource().Index().Add("c.prefab",
                                      [] { return engine::Get<engine::Layouts>().Read("<object/>", "test"); });
    entities.ShowEntity<engine::EntityLogic>(7, "c.prefab", "Effects");
    app->Clock().SetSpeed(3);
    Frames(30);
    // Has to be sure here, or its absence after the change would prove nothing.
    ASSERT_TRUE(entities.HasEntity(7));
    // Doesn't keep the scene alive; it turns false once the scene is gone, which is checked below.
    const engine::Ref<engine::Scene> before(scenes.CurrentScene());

    scenes.SettingGotoMainScene();
    EXPECT_TRUE(scenes.IsLoadingScene);
    // Even a change from the menu to the menu goes through the preload and the change of scenes.
    EXPECT_THAT(PlayTo("ProcedureChangeScene"),
                ElementsAre("ProcedureMainScene", "ProcedurePreloadMainSceneRecource", "ProcedureChangeScene"));
    PlayTo("ProcedureMainScene");
    Frames(60);
    EXPECT_FALSE(scenes.IsLoadingScene);
    EXPECT_FALSE(before);
    EXPECT_TRUE(scenes.CurrentScene());
    EXPECT_FALSE(entities.HasEntity(7));
    EXPECT_EQ(GameEntry::UI().GetAllLoadedUIForms().size(), 3u) << "the menu, and what lies over all";
    EXPECT_EQ(app->Clock().Speed(), 1);

    // Nobody listens any more who was there only for the change.
    errors.clear();
    GameEntry::Event().Fire({}, engine::ReferencePool::Acquire<engine::SceneLoadFailed>());
    Frames(3);
    EXPECT_THAT(errors, IsEmpty());
}

TEST_F(FlowTest, BackToTheLogin) {
    StartToMenu();
    // Only sets a flag; the procedure acts on it when the frames run on.
    GameEntry::Procedure().GetProcedure<ProcedureMainScene>()->LoginOutTrigger = true;
    PlayTo("ProcedureLogin");
    Frames(30);
    // In the menu this key would open the settings, from where one can go back to the main scene.
    engine::Get<engine::Input>().PressKey(engine::Key::Escape);
    Frames(30);
    EXPECT_FALSE(runtime::UIExtension::HasUIForm(runtime::EUIFormId::UISettingForm))
        << "there is no way back from here";
    errors.clear();
    Scenes().ChangeScene(SceneType::MainScene);
    EXPECT_THAT(errors, Contains(HasSubstr("no way to another scene"))) << "the login can't be left for a scene";
    Frames(1);
    // The refusal must not be a mere message: no scene may have been loaded and no menu opened.
    EXPECT_THAT(GameEntry::Scene().GetLoadedSceneAssetNames(), IsEmpty());
    EXPECT_FALSE(runtime::UIExtension::HasUIForm(runtime::EUIFormId::UIDomainForm));
    // The refused change must not block the proper way either.
    PlayTo("ProcedureMainScene");
}

TEST_F(FlowTest, TheMenuCanBeLeftWhileTheCurtainRises) {
    // Reaches the menu and tells whether the curtain still hangs over it. Asserted each time,
    // because without the curtain the steps that follow would test an ordinary change.
    const auto rises = [this] {
        PlayTo("ProcedureMainScene");
        return app->FrameUntil([] { return Remote::Find("UIDomainForm"); }, 60) && Remote::Find("FadeForm");
    };
    Start();
    ASSERT_TRUE(rises());
    Scenes().SettingGotoMainScene();
    PlayTo("ProcedureChangeScene");
    // The curtain that was rising has to be there for the new change.
    EXPECT_TRUE(Remote::Find("FadeForm"));
    ASSERT_TRUE(rises());
    CustomGameEntry::LoginManager().LoginOut(false);
    // Being there is not enough: the button must be pressable, so nothing may be left lying over
    // it.
    EXPECT_TRUE(app->FrameUntil([] { return Remote::CanPress("UILoginForm/Btn_Login"); }, 60));
}

TEST_F(FlowTest, KeysRestBehindTheCurtain) {
    StartToMenu();
    std::vector<std::string> opened;
    // Subscribed after the first menu has opened, so the list holds only what opens during the
    // change.
    GameEntry::Event().Subscribe<engine::UIFormOpened>(
        engine::On([&](const engine::Value&, const std::shared_ptr<engine::UIFormOpened>& event) {
            // The form may be gone by the time the event arrives.
            opened.push_back(event->form ? event->form->Owner().Name() : "one that has closed");
        }));
    Scenes().SettingGotoMainScene();
    // Keys pressed before the curtain is there would work as usual and spoil the list.
    ASSERT_TRUE(app->FrameUntil([] { return Remote::Find("FadeForm"); }, 60));
    // A curtain that is almost clear, below a tenth of its opacity, counts as open; from then on
    // keys are allowed to work.
    const auto isOpen = [] {
        const engine::Object* curtain = Remote::Find("FadeForm/Img_bg");
        return !curtain || curtain->Get<engine::Picture>()->color.a < 0.1f;
    };
    auto& input = engine::Get<engine::Input>();
    int frames = 0;
    // Goes on until the menu is there and can be seen, at most 600 frames.
    while (frames < 600 && (Procedure() != "ProcedureMainScene" || !Remote::Find("UIDomainForm") || !isOpen())) {
        // Enter falls on frames 4, 8, 12 and Escape on 2, 6, 10, so the two never share a frame.
        if (++frames % 4 == 0) input.PressKey(engine::Key::Enter);
        if (frames % 4 == 2) input.PressKey(engine::Key::Escape);
        Frames(1);
    }
    // Makes sure that the keys were tried: 41 frames already hold ten presses of each.
    EXPECT_GT(frames, 40);
    // A form asked for by the last presses gets time to open and be listed.
    Frames(10);
    EXPECT_THAT(opened, ElementsAre("UIClickForm", "UIDomainForm")) << "somebody opened the settings or began a run";
}

TEST_F(FlowTest, WhoeverWaitsCanLeaveByKeys) {
    StartToMenu();
    auto& input = engine::Get<engine::Input>();
    int left = 0;
    const std::function<void()> ways[] = {[&] { input.PressKey(engine::Key::Escape); },
                                          [&] { input.PressPad(engine::PadButton::B); }};
    for (const auto& leave : ways) {
        // With a callback the wait can be cancelled, and the callback is what tells that it was.
        boot::UIInitRootForm::Instance()->OpenLoadingUI([&] { ++left; });
        // This button must not end the wait; that the form is still there is checked before
        // leaving.
        input.PressPad(engine::PadButton::A);
        Frames(5);
        EXPECT_TRUE(Remote::Find("UILoading"));
        leave();
        Frames(5);
        EXPECT_FALSE(Remote::Find("UILoading"));
    }
    // One call for each way, so neither is missed or counted twice.
    EXPECT_EQ(left, 2);
    // Without a callback the same keys must leave the form open, and Escape must not reach through
    // it to the settings.
    boot::UIInitRootForm::Instance()->OpenLoadingUI();
    for (const auto& leave : ways) leave();
    Frames(5);
    EXPECT_TRUE(Remote::Find("UILoading")) << "there is nothing to cancel";
    EXPECT_FALSE(runtime::UIExtension::HasUIForm(runtime::EUIFormId::UISettingForm));
}

TEST_F(FlowTest, ScenesWithoutAPreloadAreEnteredBehindTheCurtain) {
    StartToMenu();
    auto& menu = *GameEntry::Procedure().GetProcedure<ProcedureMainScene>();
    menu.NextChangeScene = 1;
    menu.ChangeSceneTrigger = true;
    menu.LoginOutTrigger = true;  // too late: only the next scene lifts the curtain
    // The list is shorter than in a change to the main scene, as
    // "ProcedurePreloadMainSceneRecource" is not passed. It also shows that the change wins over
    // the logout asked for at the same time.
    EXPECT_THAT(PlayTo("ProcedureChangeScene"), ElementsAre("ProcedureMainScene", "ProcedureChangeScene"));
    EXPECT_TRUE(Remote::Find("FadeForm"));
    EXPECT_TRUE(app->FrameUntil([] { return GameEntry::Scene().GetScene("TransitionScene"); }, 60));
}

TEST_F(FlowTest, ScenesThatDontExistAreRefused) {
    StartToMenu();
    auto& menu = *GameEntry::Procedure().GetProcedure<ProcedureMainScene>();
    errors.clear();
    // Both fields are set before the next frame runs, so the menu sees them together.
    menu.ChangeSceneTrigger = true;
    menu.NextChangeScene = 99;
    Frames(2);
    EXPECT_THAT(errors, Contains(HasSubstr("NextSceneConfig is null")));
    // The menu refuses the id itself and stays where it is.
    EXPECT_EQ(Procedure(), "ProcedureMainScene");
}

TEST_F(FlowTest, ThePlayerHearsOfASceneThatCantBeLoaded) {
    StartToMenu();
    reader.reset();  // he is told the error as it is
    const engine::FsmPtr machine = GameEntry::Procedure().Machine();
    // Goes past the menu, which would refuse this id, so that the procedure of the change meets
    // it.
    machine->SetData(ProcedureChangeScene::NextSceneId, 99);
    machine->ChangeState<ProcedureChangeScene>();
    const std::string dialog = "UIInitRootForm/Trans_UIDialogForm";
    ASSERT_TRUE(app->FrameUntil([&] { return Remote::Find(dialog); }, 120));
    EXPECT_THAT(Remote::Read(dialog + "/TxtM_Content"), HasSubstr("sceneId is not exist id:99"));
    Remote::Press(dialog + "/Btn_Sure");
    // After this error there is no scene to return to; confirming the dialog ends the program.
    EXPECT_TRUE(app->FrameUntil([&] { return app->HasQuit(); }, 10));
}

TEST_F(FlowTest, ThePlayerHearsOfDamagedSaves) {
    GameConfig::SettingData::SerializableData settings;
    // Saving proper settings first creates the file, which is then overwritten with text that
    // can't be read. Both have to happen before the start that reads it.
    runtime::LocalDataSaveUtil::SetData("SettingData", settings);
    const std::string file = engine::Program::PersistentFolder() + "/DataType/SettingData.SerializableData";
    engine::Files::Write(file, "half of i");
    StartToMenu();
    const std::string message = Remote::Read("UIDialogForm/TxtM_Content");
    // The message has to name the settings in English and in Chinese.
    EXPECT_THAT(message, testing::AllOf(HasSubstr("your settings"), HasSubstr("存档损坏：设置")));
    // What was in the file is kept beside it under another name and not lost.
    EXPECT_EQ(engine::Files::Read(file + ".damaged"), "half of i");
    // The volume falls back to its default.
    EXPECT_EQ(GameConfig::SettingData::Music(), 0.5f);
}

TEST_F(FlowTest, WhoLogsOutHearsTheMusicOfTheLogin) {
    StartToMenu();
    errors.clear();
    CustomGameEntry::LoginManager().LoginOut(false);
    PlayTo("ProcedureLogin");
    // Counts the pieces of music heard so far. The list only has to grow after the login is
    // reached, so it doesn't matter what the menu played before.
    const auto tunes = [] {
        return std::ranges::count(GameEntry::Sound().Heard(), std::string(runtime::Constant::SoundGroup::Music),
                                  &engine::SoundComponent::Moment::group);
    };
    const auto before = tunes();
    Frames(60);
    EXPECT_GT(tunes(), before);
    EXPECT_THAT(errors, IsEmpty()) << "a form that has closed at once is no fault";
}
