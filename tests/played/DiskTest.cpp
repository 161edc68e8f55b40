// The disk is full for a while: that costs the player a message, and nothing else.
#include <gmock/gmock.h>

#include "engine/core/Error.h"
#include "engine/files/Files.h"
#include "game/flow/SceneManager.h"
#include "played/PlayedGame.h"

using engine::Files;
using engine::Remote;
using runtime::GameConfig;
using testing::HasSubstr;

namespace {

class DiskTest : public tests::PlayedGame {
protected:
    ~DiskTest() override { Fill(false); }

    static void Fill(bool isFull) {
        Files::BeforeEachStep([isFull](Files::WriteStep) {
            if (isFull) throw engine::Error("No space left on device");
        });
    }
    static constexpr const char *Message = "UIDialogForm/TxtM_Content", *Ok = "UIDialogForm/Btn_Sure";
    /// Whether the player is told, and closes the message.
    bool IsTold() {
        Frames(60);
        if (!Remote::Find(Message)) return false;
        EXPECT_THAT(Remote::Read(Message), HasSubstr("磁盘已满"));
        Remote::Press(Ok);
        Frames(60);
        return true;
    }
};

}  // namespace

TEST_F(DiskTest, AFullDiskCostsAMessage) {
    StartToMenu();
    Fill(true);
    GameConfig::SettingData::SetMusic(0.25f);
    GameConfig::SettingData::SetIsTutorIsFinished(true);
    game::Run().ResetGameData(false);
    game::Hero().InitMainLineRole(1);
    game::Run().WriteCacheDataToLocalStorage();
    Frames(30);
    EXPECT_TRUE(Remote::Find(Message));

    // Between two scenes all forms are closed, and the run is read anew.
    game::Scenes().ChangeScene(game::SceneType::MainScene);
    PlayTo("ProcedureChangeScene");
    PlayTo("ProcedureMainScene");
    EXPECT_TRUE(IsTold()) << "he has hardly seen it";
    EXPECT_TRUE(Remote::Find("UIDomainForm/Btn_Continue"));
    Frames(10 * 60);
    EXPECT_FALSE(IsTold()) << "he knows";

    Fill(false);
    Frames(5 * 60);
    Fill(true);
    GameConfig::SettingData::SetMusic(0.75f);
    EXPECT_TRUE(IsTold()) << "it had worked";
    Fill(false);
    StartToMenu();
    EXPECT_TRUE(Remote::Find("UIDomainForm/Btn_Continue"));
    EXPECT_EQ(GameConfig::SettingData::Music(), 0.75f) << "saved at the end";
    EXPECT_FALSE(IsTold());
}
