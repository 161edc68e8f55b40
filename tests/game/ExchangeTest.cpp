// Runs go to the server, and other players' come back.
#include "game/data/PvpEnemyServerDataManager.h"

#include <gmock/gmock.h>

#include "config/Tables.h"
#include "config/tables/HeroTables.h"
#include "engine/core/Log.h"
#include "game/Game.h"
#include "game/flow/SceneManager.h"
#include "online/LoginManager.h"
#include "runtime/saves/GameConfig.h"
#include "runtime/saves/LocalDataSaveUtil.h"
#include "support/DuelScene.h"
#include "support/GameServer.h"

using namespace game;
using engine::Json;
using runtime::CustomGameEntry;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

// Plays both sides of the exchange on one device: the fixture signs in under a name, sends or
// fetches a run through its own GameServer and gathers warnings. The tests read the outcome from
// the shared DataContainer, whose opponent id tells a player's run from a built-in one.
class ExchangeTest : public testing::Test {
protected:
    static constexpr int Seconds = 60;  // frames

    // Members are built before this body runs, so the server already has an address to put into
    // both url settings.
    ExchangeTest() {
        runtime::LocalDataSaveUtil::DeleteAllData();
        runtime::GameConfig& config = CustomGameEntry::GameConfig();
        config.testControlServerUrl = config.testGameServerHostUrlInner = server.Address();
        Scenes().CurrentSceneType = SceneType::Pvp;
    }

    /// Somebody else sits down at this device and begins a run.
    void Play(const std::string& name) {
        login.SDKAccessToken = name;
        login.LoginGameServer(nullptr, nullptr);
        app.FrameUntil([&] { return login.IsLogin(); }, 60);
        data.IntiPvpPersistenceData();
        data.BattleRoleData->InitPvpRole(3);
        data.PokerDeckData->RefreshPokerDeck();
    }
    // An ASSERT in a helper leaves just the helper: after 720 frames without a result the test is
    // marked as failed but goes on.
    void Wait(const engine::Task<>& work) {
        ASSERT_TRUE(app.FrameUntil([&] { return work.Done(); }, 12 * Seconds));
    }
    void Fetch() { Wait(others.LoadPvpDataFromServer()); }
    // Built-in opponents have ids from -900001 downwards, while the run of a user 5 is met as -5.
    bool IsBuiltIn() const { return data.EnemyUUID() <= -900'001; }

    engine::Application app{{}};
    tests::DuelScene duel;
    GameServer server;
    online::LoginManager& login = CustomGameEntry::LoginManager();
    DataContainer& data = game::Run();
    PvpEnemyServerDataManager& others = CustomGameEntry::Get<PvpEnemyServerDataManager>();
    std::vector<std::string> complaints;
    // Declared after complaints, so this handle is destroyed before the vector its callback writes
    // to.
    std::shared_ptr<void> listening = engine::Log::Listen([this](engine::LogChannel channel, const std::string& text) {
        if (channel == engine::LogChannel::Warning) complaints.push_back(text);
    });
};

}  // namespace

TEST_F(ExchangeTest, OnePlayerMeetsTheOther) {
    Play("Bo");
    const int bo = login.UserId();
    Wait(others.SendPvpDataToServer());
    Fetch();
    EXPECT_TRUE(IsBuiltIn()) << "nobody fights himself";

    // Bo's token goes before Ann signs in on the same LoginManager, so that the next fetch is hers
    // and can find Bo's run.
    login.Token.clear();
    Play("Ann");
    Fetch();
    EXPECT_EQ(data.EnemyUUID(), -bo);
    EXPECT_THAT(data.PvpEnemyData->EnemyPokerDeckDatas(), SizeIs(10));
    // The fetched opponent must also be a row of the enemy table, under the negative user id.
    const auto& row = Tables().TbEnemy->Get(-bo);
    EXPECT_EQ(row.InitHp, 80);
    EXPECT_EQ(row.InitMoney, 40);
    app.Frame();
    EXPECT_TRUE(others.GetIsInPvpAlready());
    // Reloading has to bring back the same opponent, so his saved part is compared as JSON from
    // before and after.
    const Json before = engine::ToJson(data.PersistenceData);
    data.InitPersistenceData(true);
    EXPECT_EQ(data.EnemyUUID(), -bo);
    EXPECT_EQ(engine::ToJson(data.PersistenceData)["PvpEnemyPersistenceData"], before["PvpEnemyPersistenceData"]);
    EXPECT_THAT(complaints, IsEmpty());
}

TEST_F(ExchangeTest, ThereIsAlwaysSomebodyToMeet) {
    Play("Bo");
    Wait(others.SendPvpDataToServer());
    login.Token.clear();
    Play("Ann");
    // Builds a trouble that overwrites one field in the answer's data. The inner lambda captures
    // by copy, since it runs after spoil has returned.
    const auto spoil = [](const std::string& what, Json value) {
        return GameServer::Trouble{.change = [=](Json& answer) { answer.Find("data")->Set(what, value); }};
    };
    // Some numbers are wrong by their width: the own id plus 2^32 is the own id again when cut to
    // 32 bits, 2^32 becomes 0, and 5,000,000,000 is beyond the 2,147,483,647 of a 32-bit int.
    const std::pair<const char*, GameServer::Trouble> cases[] = {
        {"late", GameServer::Late()},
        {"never", GameServer::Never()},
        {"out of order", GameServer::Instead(500, "")},
        {"refused", GameServer::Refusal(496)},
        {"nobody there", {.change = [](Json& answer) { answer.Set("data", nullptr); }}},
        {"a text", {.change = [](Json& answer) { answer.Set("data", "Bo"); }}},
        {"a run as text", spoil("user_data", "{}")},
        {"a run without its parts", spoil("user_data", Json::Object())},
        {"no run", spoil("user_data", nullptr)},
        {"himself", spoil("user_id", login.UserId())},
        {"himself, folded", spoil("user_id", login.UserId() + (1LL << 32))},
        {"nobody's number", spoil("user_id", 1LL << 32)},
        {"a number beyond all", spoil("win_num", 5'000'000'000)},
        {"a file",
         {.change =
              [](Json& answer) {
                  Json& deck = *answer.Find("data")->Find("user_data")->Find("PokerPersistenceData");
                  deck.Set("SinglePokerDeckDatas",
                           Json::Parse(R"([{"PokerId": 7001, "PokerLocalizationId": "../x"}])"));
              }}},
    };
    for (const auto& [what, trouble] : cases) {
        SCOPED_TRACE(what);
        // Without this reset, the built-in opponent of the case before would satisfy the check
        // below.
        data.SetEnemyData({});
        complaints.clear();
        server.Order("load_game_data", trouble);
        Fetch();
        EXPECT_TRUE(IsBuiltIn());
        EXPECT_LE(complaints.size(), 1u);
        const int met = data.EnemyUUID();
        // Six seconds are 360 frames, time for a late answer to arrive; it must not replace the
        // opponent already met.
        for (int i = 0; i < 6 * Seconds; ++i) app.Frame();
        EXPECT_EQ(data.EnemyUUID(), met) << "whatever still comes";
    }
    // Offline, both tasks still finish and an opponent is found, but the server's list of calls
    // does not grow.
    login.OffLineMode = true;
    const std::size_t calls = server.Calls().size();
    Wait(others.SendPvpDataToServer());
    Fetch();
    EXPECT_TRUE(IsBuiltIn());
    EXPECT_EQ(server.Calls().size(), calls);
}

TEST_F(ExchangeTest, LeavingTheRunEndsTheSearch) {
    Play("Ann");
    {
        // The scope ends at the closing brace while the detached search is still under way, as no
        // frame has run since it began. The frames after it would show a search that went on
        // regardless.
        engine::Scope run;
        const engine::Scope::Use inside(run);
        Detach(others.LoadPvpDataFromServer());
    }
    data.InitPersistenceData(false);
    for (int i = 0; i < Seconds; ++i) app.Frame();
    EXPECT_FALSE(data.IsPvp());
    EXPECT_EQ(data.EnemyUUID(), 0);
    EXPECT_FALSE(others.GetIsInPvpAlready());
}
