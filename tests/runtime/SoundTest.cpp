/*
 * Plays sounds by table id, by event and by file path, and compares the names of the files that
 * have begun with what is expected. The fixture fills the sound table, writes short wave files
 * where the table's names lead, adds them to the resource index and then makes the SoundManager.
 * Tests ask for sounds, let frames pass and read Heard, which moves the shared mark told forward,
 * so a call doesn't repeat what an earlier one reported.
 */
#include <gmock/gmock.h>

#include "boot/forms/ButtonSoundCell.h"
#include "config/ConfigComponent.h"
#include "config/MakeTables.h"
#include "content/compilers/sound/Wave.h"
#include "engine/assets/ResourceComponent.h"
#include "engine/event/EventComponent.h"
#include "engine/files/Files.h"
#include "engine/files/Program.h"
#include "engine/files/SettingComponent.h"
#include "engine/sound/SoundComponent.h"
#include "engine/ui/UIComponent.h"
#include "runtime/constants/Constant.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIFixBaseForm.h"
#include "runtime/saves/GameConfig.h"
#include "runtime/saves/LocalDataSaveUtil.h"
#include "runtime/sound/SoundComponentExtension.h"
#include "runtime/sound/SoundManager.h"

using namespace runtime;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// The folder comes first, as the sounds lie several levels deep. SampleRate samples of one steady
// value last one second.
void SaveSecond(const std::string& path) {
    engine::Files::MakeFolder(engine::Files::FolderOf(path));
    sounds::SaveSound(path, {sounds::Samples(sounds::SampleRate, 0.1)});
}

class SoundTest : public testing::Test {
protected:
    SoundTest() {
        // GroupName is a folder and SoundName a file in it: 20001 leads to Test/Sounds/click.wav,
        // written below. What the header doesn't list, such as Loop=1, is given by name in the
        // rows that need it.
        engine::Get<config::ConfigComponent>().Tables = MakeTables(R"(
[TbSounds_Config: GroupName SoundName SoundPriority]
10001  Test tune 90 Loop=1
10002  Test tune2 90 Loop=1
20001  Test click 10 SoundVolume=0.5
20004  Test hover 10
30023  Test window 10
)");
        const std::string folder = engine::Program::PersistentFolder() + "/content";
        const std::string sounds = "Assets/Zorv/AssetsHotfix/Test/Sounds/";
        for (const char* name : {"tune", "tune2", "click", "hover", "window"}) {
            SaveSecond(folder + "/" + sounds + name + ".wav");
        }
        GameEntry::Resource().Index().AddFolder(folder);
        engine::Get<SoundManager>();
    }
    ~SoundTest() override { LocalDataSaveUtil::DeleteAllData(); }

    /// What has begun since the last time.
    std::vector<std::string> Heard() {
        // Three frames give the sounds asked for time to load and begin.
        for (int i = 0; i < 3; ++i) app.Frame();
        std::vector<std::string> names;
        const auto& all = GameEntry::Sound().Heard();
        for (; told < all.size(); ++told) names.push_back(engine::Files::NameOf(all[told].path));
        return names;
    }
    void Wait(double seconds) {
        const double until = Now() + seconds;
        app.FrameUntil([&] { return Now() >= until; });
    }
    double Now() { return app.Clock().Time(engine::TimeKind::Unscaled); }

    engine::Application app{{}};
    std::size_t told = 0;
};

}  // namespace

// Time counts from the first click: at 0.06 s it is refused with 0, at 0.11 s it plays again. Had
// the refused call counted, only 0.05 s would have passed. Each sound has its own limit, as hover
// plays right after click.
TEST_F(SoundTest, AnEffectIsHeardOnceInATenthOfASecond) {
    EXPECT_GT(SoundManager::PlaySound(20001), 0);
    EXPECT_GT(SoundManager::PlaySound(20004), 0) << "another one";
    Wait(0.06);
    EXPECT_EQ(SoundManager::PlaySound(20001), 0);
    EXPECT_EQ(SoundManager::PlaySound(99), 0) << "no such sound";
    Wait(0.05);
    EXPECT_GT(SoundManager::PlaySound(20001), 0) << "counted from the first, not from the refused one";
    EXPECT_THAT(Heard(), ElementsAre("click.wav", "hover.wav", "click.wav"));
}

TEST_F(SoundTest, ButtonsAndPopUpsAreHeard) {
    auto& messenger = GameEntry::Messenger();
    for (const auto type : {boot::ButtonSoundType::Exit, boot::ButtonSoundType::Enter, boot::ButtonSoundType::Click}) {
        messenger.SendEvent(boot::MainEventName::PLAY_BUTTON_SOUND_EVENT, type);
    }
    // The event may also come without a type. The four sent here leave two sounds.
    messenger.SendEvent(boot::MainEventName::PLAY_BUTTON_SOUND_EVENT);
    EXPECT_THAT(Heard(), ElementsAre("hover.wav", "click.wav"));

    for (const auto& [id, heard] : {std::pair{EUIFormId::UIHelpForm, true}, std::pair{EUIFormId::UIDuelForm, false}}) {
        auto data = FormData({});
        data->EUIFormId = id;
        // Filled by hand, so that the form's id reaches the listeners in userData without a form
        // being loaded.
        auto event = engine::ReferencePool::Acquire<engine::UIFormOpened>();
        event->form = &app.Root().Add<engine::UIForm>();
        event->userData = data;
        GameEntry::Event().Fire({}, event);
        // true compares as 1 and false as 0: one sound for UIHelpForm, none for UIDuelForm.
        EXPECT_EQ(Heard().size(), heard) << engine::NameOf(id);
    }
}

TEST_F(SoundTest, OnePieceOfMusicAtATimeAsLoudAsThePlayerWants) {
    GameConfig::SettingData::SetMusic(0.25f);
    auto& music = CustomGameEntry::SoundManager();
    auto& sounds = GameEntry::Sound();
    music.PlayMusic(10001);
    EXPECT_EQ(sounds.Volume("Music"), 0.25f);
    EXPECT_EQ(GameEntry::Setting().GetFloat("Setting.MusicVolume"), 0.25f);
    EXPECT_THAT(Heard(), ElementsAre("tune.wav"));
    // The tune lasts one second, so if it still plays after two it has begun again.
    Wait(2);  // it goes on
    EXPECT_TRUE(sounds.IsPlaying(1));
    music.PlayMusic(10002);
    // Id 1 is the first sound of this app; the second tune must have ended it.
    EXPECT_FALSE(sounds.IsPlaying(1));
    EXPECT_EQ(SoundComponentExtension::CurrentPlayMusicId(sounds), 10002);

    music.SetMute(true);
    EXPECT_TRUE(GameEntry::Setting().GetBool("Setting.MusicMuted"));
    EXPECT_FALSE(sounds.IsMuted("Sound"));
    // A group that doesn't exist counts as muted, and setting its volume leaves no setting behind.
    EXPECT_TRUE(SoundComponentExtension::IsMuted(sounds, "none"));
    SoundComponentExtension::SetVolume(sounds, "none", 1);
    EXPECT_FALSE(GameEntry::Setting().Has("Setting.noneVolume"));
}

TEST_F(SoundTest, FilesOfTheDeviceCanBePlayed) {
    auto& sounds = GameEntry::Sound();
    const std::string path = engine::Program::PersistentFolder() + "/own.wav";
    SaveSecond(path);
    SoundComponentExtension::PlayMusicFile(sounds, path);
    EXPECT_THAT(Heard(), ElementsAre("own.wav"));
    engine::Files::Delete(path);
    const int again = SoundComponentExtension::PlaySoundFile(sounds, path);
    EXPECT_THAT(Heard(), ElementsAre("own.wav")) << "it is known by now";
    SoundComponentExtension::StopSound(sounds, again, 0);
    // own.wav2 was never written, so nothing begins.
    SoundComponentExtension::PlaySoundFile(sounds, path + "2");
    EXPECT_THAT(Heard(), IsEmpty());
}
