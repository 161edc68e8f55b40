// Whole runs of duels with other players: by a server, and without one.
#include <cstdlib>

#include "game/data/DataContainer.h"
#include "game/data/PvpEnemyServerDataManager.h"
#include "game/duel/GameLogic.h"
#include "game/flow/SceneManager.h"
#include "game/table/CardTable.h"
#include "online/LoginManager.h"
#include "played/PlayedGame.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "runtime/saves/GameConfig.h"
#include "support/GameServer.h"

using engine::Remote;
using runtime::CustomGameEntry;
using testing::HasSubstr;
using testing::IsEmpty;
using namespace game;

namespace {

class OpponentsTest : public tests::PlayedGame {
protected:
    static DataContainer& Run() { return CustomGameEntry::Get<DataContainer>(); }
    static GameLogic& Duel() { return CustomGameEntry::Get<GameLogic>(); }
    bool Until(const std::function<bool()>& condition) { return app->FrameUntil(condition, 60 * 60); }
    bool UntilSeen(const std::string& path) {
        return Until([&] { return Remote::Find(path) && Remote::CanPress(path); });
    }
    void Picture(const std::string& name) {
        const char* folder = std::getenv("PICTURES");
        if (!folder) return;
        const auto taken = engine::PlayScript("picture " + std::string(folder) + "/" + name + ".png", "picture");
        Until([&] { return taken.Done(); });
    }
    /// Somebody who knows how to play opens the duels, and may meet others by the server.
    void Open(const std::string& name, const GameServer* server = nullptr) {
        StartToMenu();
        runtime::GameConfig::SettingData::SetIsTutorIsFinished(true);
        auto& config = CustomGameEntry::GameConfig();
        config.OpensDuels = true;
        if (server) config.testControlServerUrl = config.testGameServerHostUrlInner = server->Address();
        CustomGameEntry::LoginManager().SDKAccessToken = name;
        runtime::UIExtension::GetUI(runtime::EUIFormId::UIDomainForm)->OnOpen({});
        Frames(10);
        errors.clear();
        Remote::Press("UIDomainForm/Btn_Challenge");
    }
    void Draft() {
        ASSERT_TRUE(UntilSeen("UIPvpSkinSelectForm/Btn_Start"));
        Frames(60);
        Remote::Press("UIPvpSkinSelectForm/Btn_Start");
        const auto isDuel = [] { return Remote::Find("UIBattleForm") != nullptr; };
        ASSERT_TRUE(Until([&] {
            const std::string offer = "UIPvpPokerSelectForm/PvpOffer#2";
            if (Remote::Find(offer) && Remote::CanPress(offer)) {
                try {
                    Remote::Press(offer);
                } catch (const engine::Error&) {
                    // It flies, or it is still dark.
                }
            }
            return isDuel();
        }));
        EXPECT_EQ(Run().RemainsData->RemainsCount(), 3);
        EXPECT_EQ(Run().PokerDeckData->PokerIds().size(), 16u);
        EXPECT_EQ(Run().ItemConfigData->ItemConfigIds.empty(), false);
    }
    /// The duel that begins is over at once.
    void End(bool isWin) {
        ASSERT_TRUE(UntilSeen("UIBattlePokerSelectForm/Btn_Confirm"));
        Frames(60);
        Remote::Press("UIBattlePokerSelectForm/Btn_Confirm");
        ASSERT_TRUE(Until([] { return Duel().Controls.IsInteractive(); }));
        Frames(60);
        ASSERT_TRUE(CustomGameEntry::Get<SceneManager>().MapNodeComplete(isWin));
        Frames(60);
        // A duel stays while its result is shown.
        EXPECT_TRUE(!Duel().CheckValid() || !CustomGameEntry::Get<SceneManager>().MapNodeComplete(true));
    }
    /// Takes what he gets and leaves the shop.
    void GoOn() {
        const auto press = [](const std::string& path) {
            if (!Remote::Find(path) || !Remote::CanPress(path)) return;
            try {
                Remote::Press(path);
            } catch (const engine::Error&) {
                // Something lies over it.
            }
        };
        const int steps = Run().MainLineData->PvpProcessCount;
        ASSERT_TRUE(Until([&] {
            if (app->Clock().Frame() % 30 == 0) {
                for (const char* path : {"UIPvpBattleResultForm/GoOn", "UIBattleResultForm/Btn_Bg",
                                         "UIAwardChooseForm/UIAwardChooseItem#1", "UIBossAwardForm/UIAwardChooseItem#1",
                                         "UIShopForm/Btn_Back"}) {
                    press(path);
                }
            }
            return Run().MainLineData->PvpProcessCount != steps || !Run().IsPvp();
        }));
    }
};

}  // namespace

TEST_F(OpponentsTest, WinningFiveTimesIsWorthTheCups) {
    GameServer server;
    Open("Bo", &server);
    Draft();
    ASSERT_THAT(server.Calls(), testing::Contains("save_game_data"));
    const int bo = CustomGameEntry::LoginManager().UserId();

    Open("Ann", &server);
    ASSERT_TRUE(UntilSeen("UIDomainForm/Btn_NewChallenge")) << "Bo's run is still there";
    Frames(30);
    Picture("panel");
    Remote::Press("UIDomainForm/Btn_NewChallenge");
    Draft();
    EXPECT_EQ(Run().EnemyUUID(), -bo);
    int won = 0, lost = 0;
    while (won < 5) {
        SCOPED_TRACE(won);
        const bool isWin = won != 2 || lost == 1;
        const int gold = Run().BattleRoleData->Gold;
        End(isWin);
        isWin ? ++won : ++lost;
        EXPECT_EQ(Run().MainLineData->WinCount, won);
        EXPECT_EQ(Run().MainLineData->LoseCount, lost);
        ASSERT_TRUE(UntilSeen("UIPvpBattleResultForm/GoOn"));
        Picture(fmt::format("result{}-{}", won, lost));
        if (won == 5) break;
        EXPECT_GT(Run().BattleRoleData->Gold, gold);
        GoOn();
        EXPECT_EQ(server.Calls().size() > 0, true);
    }
    EXPECT_THAT(errors, IsEmpty());
    Remote::Press("UIPvpBattleResultForm/GoOn");
    PlayTo("ProcedureMainScene");
    Frames(120);
    EXPECT_EQ(Run().HeroData->GetPvpProgressModel().totalCups, 5) << "a loss costs half a cup";
    EXPECT_FALSE(PvpEnemyServerDataManager::GetIsInPvpAlready());
}
