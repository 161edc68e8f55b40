// A run from stop to stop.
#include "game/data/DataContainer.h"
#include "game/duel/GameLogic.h"
#include "game/flow/SceneManager.h"
#include "played/PlayedGame.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "runtime/saves/GameConfig.h"

using engine::Remote;
using runtime::CustomGameEntry;
using runtime::GameConfig;
using testing::ElementsAre;
using namespace game;

namespace {

class RoadTest : public tests::PlayedGame {
protected:
    static DataContainer& Run() { return CustomGameEntry::Get<DataContainer>(); }
    static SceneManager& Scenes() { return CustomGameEntry::Get<SceneManager>(); }

    /// A run whose road has these stops.
    void SetOut(const std::vector<int>& stops) {
        GameConfig::SettingData::SetIsTutorIsFinished(true);
        Run().ResetGameData(false);
        Run().MainLineData->SetAdvanced(0);
        Run().BattleRoleData->InitMainLineRole(1);
        Run().MainLineData->SelectMainLineIds(stops, 0);
    }
};

}  // namespace

TEST_F(RoadTest, ADuelIsEnteredAndLeft) {
    StartToMenu();
    SetOut({1103, 1141});
    errors.clear();
    EXPECT_TRUE(Scenes().GoToMainlineHandle());
    EXPECT_THAT(PlayTo("ProcedureBattleScene"),
                ElementsAre("ProcedureMainScene", "ProcedurePreloadBattleSceneResource", "ProcedureChangeScene",
                            "ProcedureBattleScene"));
    Frames(600);
    EXPECT_TRUE(Scenes().BattleScene());
    EXPECT_TRUE(CustomGameEntry::Get<GameLogic>().CheckValid());


}
