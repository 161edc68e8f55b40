// Whole runs of duels with other players: by a server, and without one.
#include <fmt/format.h>

#include "boot/forms/UIInitRootForm.h"
#include "game/Game.h"
#include "game/data/DataContainer.h"
#include "game/data/PvpEnemyServerDataManager.h"
#include "game/duel/GameLogic.h"
#include "game/duel/cards/PokerManager.h"
#include "game/flow/SceneManager.h"
#include "game/table/CardTable.h"
#include "online/LoginManager.h"
#include "played/PlayedGame.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "runtime/saves/GameConfig.h"
#include "support/GameServer.h"
#include "ui/toolkit/focus/CustomControlManager.h"

using engine::Remote;
using runtime::CustomGameEntry;
using testing::HasSubstr;
using testing::IsEmpty;
using namespace game;

namespace {

class OpponentsTest : public tests::PlayedGame {
protected:
    bool Until(const std::function<bool()>& condition) { return app->FrameUntil(condition, 60 * 60); }
    bool UntilSeen(const std::string& path) {
        return Until([&] { return Remote::CanPress(path); });
    }
    static void Use(const GameServer& server) {
        auto& config = CustomGameEntry::GameConfig();
        config.testControlServerUrl = config.testGameServerHostUrlInner = server.Address();
    }
    /// Somebody who knows how to play opens the duels, and may meet others by the server.
    void Open(const std::string& name, const GameServer* server = nullptr) {
        StartToMenu();
        runtime::GameConfig::SettingData::SetIsTutorIsFinished(true);
        CustomGameEntry::GameConfig().OpensDuels = true;
        if (server) Use(*server);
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
        ASSERT_TRUE(Until([&] {
            Remote::TryPress("UIPvpPokerSelectForm/Skip");
            Remote::TryPress("UIPvpPokerSelectForm/PvpOffer#2");  // until it is there, or while another one flies
            return Remote::Find("UIBattleForm");
        }));
        EXPECT_EQ(game::Run().RemainsData->RemainsCount(), 3);
        EXPECT_EQ(game::Run().PokerDeckData->PokerIds().size(), 16u);
    }
    /// The duel that begins is over at once.
    void End(bool isWin) {
        ASSERT_TRUE(UntilSeen("UIBattlePokerSelectForm/Btn_Confirm"));
        Frames(60);
        Remote::Press("UIBattlePokerSelectForm/Btn_Confirm");
        ASSERT_TRUE(Until([] { return Duel().Controls.IsInteractive(); }));
        Frames(60);
        EXPECT_FALSE(Remote::Find("UIBattleForm/PotionItem")) << "nobody drinks among players";
        ASSERT_TRUE(Scenes().MapNodeComplete(isWin));
        // A duel stays while its result is shown.
        for (const int later : {1, 60}) {
            Frames(later);
            EXPECT_TRUE(!Duel().CheckValid() || !Scenes().MapNodeComplete(true));
        }
    }
    /// The last result is closed; the menu comes.
    void EndRun() {
        ASSERT_TRUE(UntilSeen("UIPvpBattleResultForm/GoOn"));
        Frames(10);
        Remote::Press("UIPvpBattleResultForm/GoOn");
        PlayTo("ProcedureMainScene");
        Frames(120);
        EXPECT_FALSE(PvpEnemyServerDataManager::GetIsInPvpAlready());
    }
    /// Takes what he gets, until he stands in the shop.
    void GoToShop() {
        ASSERT_TRUE(Until([&] {
            if (app->Clock().Frame() % 30 == 0) {
                for (const char* path :
                     {"UIPvpBattleResultForm/GoOn", "UIBattleResultForm/Btn_Bg",
                      "UIAwardChooseForm/UIAwardChooseItem#1", "UIBossAwardForm/UIAwardChooseItem#1"}) {
                    Remote::TryPress(path);
                }
            }
            return Remote::CanPress("UIShopForm/Btn_Back");
        }));
        Frames(60);
    }
    void LeaveShop() {
        const int steps = game::Way().PvpProcessCount;
        ASSERT_TRUE(Until([&] {
            if (app->Clock().Frame() % 60 == 0) Remote::TryPress("UIShopForm/Btn_Back");
            return game::Way().PvpProcessCount != steps;
        }));
    }
};

}  // namespace

TEST_F(OpponentsTest, TheCardsOfTheOtherRunStayThere) {
    StartToMenu();
    runtime::GameConfig::SettingData::SetIsTutorIsFinished(true);
    game::Run().ResetGameData(false);
    game::Way().SetAdvanced(0);
    game::Hero().InitMainLineRole(1);
    Frames(2);
    Open("Bo");
    ASSERT_TRUE(UntilSeen("UIPvpSkinSelectForm/Btn_Start"));
    EXPECT_THAT(Cards().GetPokerPileInfo(CampType::Player)->Pokers, IsEmpty());
}

TEST_F(OpponentsTest, WhoeverHasLeftTheTutorialBeginsItAnewAndKeepsHisRunIfHeHadOne) {
    for (const bool hasRun : {true, false}) {
        SCOPED_TRACE(hasRun);
        StartToMenu();
        runtime::GameConfig::SettingData::SetIsTutorIsFinished(false);
        game::Run().ResetGameData(false);
        CustomGameEntry::GameConfig().OpensDuels = true;
        if (hasRun) game::Hero().InitMainLineRole(1);
        runtime::UIExtension::GetUI(runtime::EUIFormId::UIDomainForm)->OnOpen({});
        Frames(10);
        errors.clear();
        Remote::Press("UIDomainForm/Btn_Challenge");
        ASSERT_TRUE(UntilSeen("UIBattleForm"));
        EXPECT_THAT(errors, IsEmpty());
        ASSERT_TRUE(Scenes().MapNodeComplete(false));
        ASSERT_TRUE(UntilSeen("UIPvpSkinSelectForm/Btn_Back"));
        Frames(60);
        Remote::Press("UIPvpSkinSelectForm/Btn_Back");
        ASSERT_TRUE(UntilSeen("UIDomainForm/Btn_StartGame"));
        EXPECT_EQ(Remote::Find("UIDomainForm/Btn_Continue") != nullptr, hasRun);
    }
}

TEST_F(OpponentsTest, FiveWinsAndALossAreWorthTheirCups) {
    GameServer server;
    Open("Bo", &server);
    Draft();
    const int bo = CustomGameEntry::LoginManager().UserId();

    Open("Ann", &server);
    ASSERT_TRUE(UntilSeen("UIDomainForm/Btn_NewChallenge")) << "Bo's run is still there";
    Frames(30);
    Remote::Press("UIDomainForm/Btn_NewChallenge");
    Draft();
    EXPECT_EQ(game::Run().EnemyUUID(), -bo);
    for (const bool isWin : {true, true, false, true, true, true}) {
        const int wins = game::Way().WinCount, losses = game::Way().LoseCount;
        SCOPED_TRACE(fmt::format("{} won, {} lost", wins, losses));
        const int gold = game::Hero().Gold;
        const bool isLast = wins + isWin == game::Way().MaxWinCount();
        End(isWin);
        if (isLast) break;
        EXPECT_EQ(game::Way().WinCount, wins + isWin);
        EXPECT_EQ(game::Way().LoseCount, losses + !isWin);
        ASSERT_TRUE(UntilSeen("UIPvpBattleResultForm/GoOn"));
        EXPECT_GT(game::Hero().Gold, gold);
        GoToShop();
        LeaveShop();
    }
    EXPECT_THAT(errors, IsEmpty());
    const auto cups = [] { return game::Run().HeroData->GetPvpProgressModel().totalCups; };
    EXPECT_EQ(cups(), 5) << "one loss costs less than a cup";
    EXPECT_FALSE(PvpEnemyServerDataManager::GetIsInPvpAlready()) << "whoever leaves now has them";
    EndRun();
    EXPECT_EQ(cups(), 5);
    EXPECT_EQ(std::ranges::count(server.Calls(), "save_game_data"), 7) << "one of them was Bo's";
}

TEST_F(OpponentsTest, AServerThatWasStartedAnewBringsPlayersAgain) {
    constexpr int Bo = 7;
    const GameServer server;
    Open("Ann", &server);
    Draft();
    End(true);
    GoToShop();

    GameServer anew(100);
    anew.AddRun(Bo, 1, 0, server.Runs().back().text);
    Use(anew);
    bool isTold = false;
    LeaveShop();
    ASSERT_TRUE(Until([&] {
        isTold = isTold || Remote::Find("UITipsForm");
        return Remote::CanPress("UIBattlePokerSelectForm/Btn_Confirm");
    }));
    EXPECT_EQ(game::Run().EnemyUUID(), -Bo);
    EXPECT_FALSE(isTold) << "nothing has happened";
    EXPECT_EQ(anew.Runs().size(), 2u) << "the others meet Ann, too";
    End(true);
}

TEST_F(OpponentsTest, WhoeverLeavesWhileSomebodyIsLookedForKeepsHisDraft) {
    GameServer server;
    server.Order("load_game_data", GameServer::Never());
    Open("Ann", &server);
    ASSERT_TRUE(UntilSeen("UIPvpSkinSelectForm/Btn_Start"));
    Frames(60);
    Remote::Press("UIPvpSkinSelectForm/Btn_Start");
    ASSERT_TRUE(Until([&] {
        Remote::TryPress("UIPvpPokerSelectForm/PvpOffer#2");
        return std::ranges::count(server.Calls(), "load_game_data") > 0;
    }));
    Frames(60);
    const std::vector<int> cards = game::Run().PokerDeckData->PokerIds();
    EXPECT_EQ(cards.size(), 16u);
    app->Quit();

    Open("Ann", &server);
    ASSERT_TRUE(UntilSeen("UIBattlePokerSelectForm/Btn_Confirm"));
    EXPECT_EQ(game::Run().PokerDeckData->PokerIds(), cards);
    EXPECT_NE(game::Run().EnemyUUID(), 0);
}

TEST_F(OpponentsTest, WithoutAServerTheGamesOwnTakeTheirPlace) {
    Open("Ann");
    CustomGameEntry::GameConfig().TranslationLanguage(static_cast<int>(engine::Language::English));
    Draft();
    EXPECT_LE(game::Run().EnemyUUID(), -900'001);
    const int opensCostume = 3;
    game::Run().HeroData->PvpCups = opensCostume;
    End(false);
    GoToShop();

    // Whoever leaves finds all as it was, the goods too.
    const auto shop = [] { return engine::ToJson(game::Way().Shop).Write(); };
    int card = 1;
    while (Remote::Find(fmt::format("UIShopForm/ShopCardItem#{}/TooDear", card))) ++card;
    Remote::Press(fmt::format("UIShopForm/ShopCardItem#{}", card));
    Frames(60);
    const std::string left = shop();
    EXPECT_THAT(left, HasSubstr("true")) << "one is sold";
    const std::vector<int> cards = game::Run().PokerDeckData->PokerIds();
    Scenes().SettingGotoMainScene();
    PlayTo("ProcedureMainScene");
    Frames(120);
    Remote::Press("UIDomainForm/Btn_Challenge");
    ASSERT_TRUE(UntilSeen("UIDomainForm/Btn_ContinueChallenge"));
    Frames(30);
    Remote::Press("UIDomainForm/Btn_ContinueChallenge");
    GoToShop();
    EXPECT_EQ(game::Run().PokerDeckData->PokerIds(), cards);
    EXPECT_EQ(shop(), left);
    EXPECT_EQ(game::Way().LoseCount, 1);
    LeaveShop();
    End(false);
    GoToShop();
    LeaveShop();
    End(false);
    EndRun();
    EXPECT_EQ(game::Run().HeroData->GetPvpProgressModel().totalCups, opensCostume) << "the costume stays open";
}

TEST_F(OpponentsTest, WhoeverHasSeenHowAMatchEndedHasPlayedIt) {
    Open("Ann");
    Draft();
    End(false);
    ASSERT_TRUE(Until([] { return Remote::Find("UIPvpBattleResultForm"); }));
    const int gold = game::Hero().Gold;
    StartToMenu();  // killed
    CustomGameEntry::GameConfig().OpensDuels = true;
    CustomGameEntry::LoginManager().SDKAccessToken = "Ann";
    runtime::UIExtension::GetUI(runtime::EUIFormId::UIDomainForm)->OnOpen({});
    Frames(10);
    Remote::Press("UIDomainForm/Btn_Challenge");
    ASSERT_TRUE(UntilSeen("UIDomainForm/Btn_ContinueChallenge"));
    Frames(30);
    Remote::Press("UIDomainForm/Btn_ContinueChallenge");
    GoToShop();
    EXPECT_EQ(game::Way().LoseCount, 1);
    EXPECT_EQ(game::Hero().Gold, gold);
}

TEST_F(OpponentsTest, AClosedDoorIsToldInTheGamesOwnWords) {
    GameServer server;
    const auto with = [](const char* data) {
        return GameServer::Trouble{
            .change = [=](engine::Json& answer) { answer.Set("data", engine::Json::Parse(data)); }};
    };
    const std::pair<GameServer::Trouble, const char*> cases[] = {
        {GameServer::Never(), "服务器半天没有回应"},
        {GameServer::Instead(500, "secret"), "连不上服务器"},
        {GameServer::Instead(200, "<html>secret</html>"), "服务器的回答没法用"},
        {GameServer::Refusal(12), "服务器有点忙"},
        {GameServer::Refusal("error_88"), "登录已过期，请重新登录"},
        {GameServer::Refusal("secret"), "服务器的回答没法用"},
        {with(R"("secret")"), "连不上服务器"},
        {with(R"({"token": "secret", "user_info": {}})"), "服务器的回答没法用"},
    };
    server.Order("pre_channels_login", cases[0].first);
    Open("Ann", &server);
    for (const auto& [trouble, words] : cases) {
        SCOPED_TRACE(words);
        if (words != cases[0].second) {
            server.Order("channels_login", trouble);
            Remote::Press("UIDomainForm/Btn_Challenge");
        }
        ASSERT_TRUE(UntilSeen("UIDialogForm/Btn_Sure"));
        EXPECT_EQ(Remote::Read("UIDialogForm/TxtM_Content"), std::string("进不了对决大厅\n") + words);
        Frames(60);
        Remote::Press("UIDialogForm/Btn_Sure");
        Frames(120);
    }
}

TEST_F(OpponentsTest, WhoeverDoesntWaitStaysInTheMenu) {
    GameServer server;
    server.Order("channels_login", {.afterMilliseconds = 1000});
    Open("Ann", &server);
    Frames(10);
    ASSERT_TRUE(Remote::Find("UILoading"));
    boot::UIInitRootForm::LeaveLoadingUI();
    ASSERT_TRUE(Until([] { return CustomGameEntry::LoginManager().IsLogin(); }));
    Frames(60);
    EXPECT_EQ(Procedure(), "ProcedureMainScene");
    Remote::Press("UIDomainForm/Btn_Challenge");
    EXPECT_TRUE(UntilSeen("UIPvpSkinSelectForm/Btn_Start"));
}

TEST_F(OpponentsTest, RanksOpenCostumes) {
    Open("Ann");
    ASSERT_TRUE(UntilSeen("UIPvpSkinSelectForm/Btn_Start"));
    game::Run().HeroData->PvpCups = 3;
    game::Run().WriteCacheDataToLocalStorage();
    Remote::Press("UIPvpSkinSelectForm/Btn_Back");
    PlayTo("ProcedureMainScene");
    Frames(120);
    Remote::Press("UIDomainForm/Btn_Challenge");
    ASSERT_TRUE(UntilSeen("UIPvpSkinSelectForm/Btn_Start"));
    Frames(60);
    Remote::Press("UIPvpSkinSelectForm/PvpSkinItem#3");
    Frames(5);
    EXPECT_FALSE(Remote::CanPress("UIPvpSkinSelectForm/Btn_Start"));
    EXPECT_THAT(Remote::Read("UIPvpSkinSelectForm/TxtM_UnlockTip"), HasSubstr("配角"));
    Remote::Press("UIPvpSkinSelectForm/PvpSkinItem#2");
    Frames(5);
    EXPECT_EQ(Remote::Read("UIPvpSkinSelectForm/TxtM_HeroName"), "并非胡来");
    Remote::Press("UIPvpSkinSelectForm/Btn_Start");
    ASSERT_TRUE(UntilSeen("UIPvpPokerSelectForm"));
    EXPECT_EQ(game::Hero().HeroDataConfig->ResourceName, "marlow");
}

TEST_F(OpponentsTest, WhoDraftsReadsHisDeck) {
    Open("Ann");
    ASSERT_TRUE(UntilSeen("UIPvpSkinSelectForm/Btn_Start"));
    Frames(60);
    Remote::Press("UIPvpSkinSelectForm/Btn_Start");
    const std::string offer = "UIPvpPokerSelectForm/PvpOffer#2";
    ASSERT_TRUE(UntilSeen(offer));
    Frames(100);
    const int had = game::Run().RemainsData->RemainsCount();
    for (const int taken : {0, 1}) {
        const engine::Vector2 at = Remote::PlaceOf(Remote::Need(offer));
        engine::Get<engine::Input>().PressPointer(at, engine::PointerButton::Left, 0);
        Frames(3);
        engine::Get<engine::Input>().ReleasePointer(at, engine::PointerButton::Left, 0);
        Frames(60);
        EXPECT_EQ(game::Run().RemainsData->RemainsCount(), had + taken) << "a thumb first asks what it is";
    }
    ASSERT_TRUE(Until([&] {
        Remote::TryPress(offer);
        return Remote::Find("UIPvpPokerSelectForm/Dealing");
    }));
    EXPECT_EQ(Remote::Read("UIPvpPokerSelectForm/TxtM_Tip"), "你的牌组") << "he doesn't pick these";
    const std::string deck = "UIPvpPokerSelectForm/CardDeckList/PvpDeckItem#";
    ASSERT_TRUE(Until([&] {
        Remote::TryPress(offer);
        return Remote::CanPress(deck + "10");
    }));
    Frames(60);
    for (int card = 1; card <= 10; ++card) {
        Remote::Hover(deck + std::to_string(card));
        Frames(15);
        EXPECT_TRUE(Remote::Find("HoverTipView")) << card;
    }

    ASSERT_TRUE(Until([&] {
        if (app->Clock().Frame() % 60 == 0) Remote::PressKey(engine::Key::Enter);
        return Remote::Find("UIPvpPokerSelectForm/MaskGo");
    }));
    Frames(2);
    EXPECT_FALSE(CustomGameEntry::Get<toolkit::CustomControlManager>().IsSelectedOne()) << "it shines in the dark";
}

/// Whatever the server does, the run goes on, and nothing in it happens twice.
TEST_F(OpponentsTest, ABadServerHoldsNobodyUp) {
    GameServer server;
    Open("Ann", &server);
    server.Order("save_game_data", GameServer::Never());
    server.Order("load_game_data", GameServer::Late());
    Draft();
    const std::pair<const char*, GameServer::Trouble> troubles[] = {
        {"save_game_data", GameServer::Refusal("error_88")},
        {"load_game_data", GameServer::Instead(200, R"({"status":tru)")},
    };
    for (const auto& [api, trouble] : troubles) {
        SCOPED_TRACE(api);
        server.Order(api, trouble);
        End(true);
        GoToShop();
        game::Run().PvpEnemyData->UUID = 0;
        LeaveShop();
        ASSERT_TRUE(Until([] { return game::Run().EnemyUUID() != 0; }));
        EXPECT_LE(game::Run().EnemyUUID(), -900'001);
    }
    End(true);
    EXPECT_EQ(game::Way().WinCount, 3);
    EXPECT_EQ(game::Way().PvpProcessCount, 5);
}
