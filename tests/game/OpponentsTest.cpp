#include <gmock/gmock.h>

#include <limits>

#include "config/ConfigComponent.h"
#include "config/tables/CardTables.h"
#include "config/tables/HeroTables.h"
#include "config/tables/MonsterTables.h"
#include "engine/core/Log.h"
#include "game/buff/BuffManager.h"
#include "game/flow/SceneManager.h"
#include "online/LoginManager.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/saves/LocalDataSaveUtil.h"
#include "support/DuelScene.h"

using namespace game;
using runtime::CustomGameEntry;
using runtime::GameEntry;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

/// The player is user 1; whom he meets is user 7, with a merged card of his own.
class OpponentsTest : public testing::Test {
protected:
    static constexpr int Sender = 7, Merged = -Sender * 500 + 400;

    OpponentsTest() {
        runtime::LocalDataSaveUtil::DeleteAllData();
        CustomGameEntry::Get<online::LoginManager>().SetUserId(1);
        CustomGameEntry::Get<SceneManager>().CurrentSceneType = SceneType::Pvp;
        data.IntiPvpPersistenceData();
        data.BattleRoleData->InitPvpRole(3);
    }
    ~OpponentsTest() override { engine::Log::SetSink({}); }

    static PvpEnemyPersistenceData Snapshot() {
        auto run = std::make_shared<PersistenceData>();
        run->BattleRoleDataPersistenceData.HasRole = true;
        run->BattleRoleDataPersistenceData.HeroId = 3;
        run->BattleRoleDataPersistenceData.Gold = 55;
        run->PokerPersistenceData.SinglePokerDeckDatas = {{.PokerId = 1005, .PokerLocalizationId = "1005_-1"},
                                                          {.PokerId = 987654, .PokerLocalizationId = "987654_-2"},
                                                          {.PokerId = Merged, .PokerLocalizationId = Name()}};
        run->RemainsPersistenceData.Remains = {11, 987654};
        run->BossSkillPersistenceData.Skills = {2001};
        ComposePokerSerData merged{.ComposePokerId = "a", .LocalizationId = Name()};
        merged.CardData = config::CardDataProperty{
            .Id = Merged, .CardFace = "5", .CardPoint = 5, .CardRank = 2, .CardMonster = std::to_string(Merged)};
        merged.MonsterSerData = ComposeMonsterSerData();
        merged.MonsterSerData->MonsterData = config::MonsterDataProperty{.Id = Merged, .RaceId = 1};
        merged.MonsterSerData->MonsterData->ResourceName = Name();
        run->ComposePokerPersistenceData.ComposePokerSerDataList = {merged};
        GameBuffLocalizationData buff{.CampType = CampType::Player, .BuffId = 3, .BuffUniqueId = "his"};
        buff.BuffObserverUniqueID = "Player+Poker+1005_-1";
        buff.SkillObserverUniqueID = "Player+Character+7";
        run->GameBuffPersistenceData.GameBuffLocalizationDatas = {buff};
        return {.UUID = -Sender, .WinCount = 1, .LoseCount = 0, .UserInfo = "Somebody", .GameData = run};
    }
    static std::string Name() { return std::to_string(Merged) + "_-3"; }
    static const config::Tables& Tables() { return *GameEntry::Config().Tables; }

    engine::Application app{{}};
    tests::DuelScene duel;
    DataContainer& data = CustomGameEntry::Get<DataContainer>();
};

}  // namespace

TEST_F(OpponentsTest, AnotherPlayersRunCanBeFought) {
    const auto snapshot = Snapshot();
    data.SetEnemyData(snapshot);
    const auto& enemy = Tables().TbEnemy->Get(-Sender);
    EXPECT_TRUE(enemy.IsPvp);
    EXPECT_EQ(enemy.InitMoney, 55);
    EXPECT_EQ(enemy.Skill1, 2001);
    EXPECT_EQ(enemy.Skill2, 0);
    EXPECT_GT(enemy.StopPoint, 0);
    EXPECT_THAT(data.PvpEnemyData->EnemyPokerDeckDatas(), SizeIs(2)) << "without the unknown card";
    EXPECT_THAT(data.PvpEnemyData->EnemyRemainsIds(), ElementsAre(11));
    EXPECT_TRUE(Tables().TbCard->GetOrDefault(Merged));
    EXPECT_TRUE(data.ComposePokerData->GetSpritePathDataList(Name()));
    EXPECT_THAT(data.GameBuffData->GetDatasByBuffObserverUniqueID("Enemy+Poker+1005_-1"), SizeIs(1));
    EXPECT_EQ(data.GameBuffData->GameBuffLocalizationDatas.front().SkillObserverUniqueID, "Enemy+Character+-7");

    // None of that is the player's.
    EXPECT_THAT(data.PersistenceData.GameBuffPersistenceData.GameBuffLocalizationDatas, IsEmpty());
    EXPECT_THAT(data.PersistenceData.ComposePokerPersistenceData.ComposePokerSerDataList, IsEmpty());
    app.Frame();
    data.InitPersistenceData(true);
    EXPECT_EQ(data.PvpEnemyData->UserInfo, "Somebody");
    EXPECT_TRUE(Tables().TbCard->GetOrDefault(Merged)) << "he is still there";

    auto other = Snapshot();
    other.UUID = -8;
    other.WinCount = 99;
    data.SetEnemyData(other);
    EXPECT_EQ(Tables().TbEnemy->Get(-8).StopPoint, 0) << "nobody has won so often";
    EXPECT_FALSE(Tables().TbEnemy->GetOrDefault(-Sender));
    EXPECT_FALSE(Tables().TbCard->GetOrDefault(Merged)) << "it isn't that player's";

    data.InitPersistenceData(false);
    EXPECT_EQ(data.EnemyUUID(), 0);
}

TEST_F(OpponentsTest, WhatComesFromOutsideIsMadeFit) {
    const auto merged = [](PvpEnemyPersistenceData& enemy) -> ComposePokerSerData& {
        return enemy.GameData->ComposePokerPersistenceData.ComposePokerSerDataList.front();
    };
    const struct {
        const char* what;
        std::function<void(PvpEnemyPersistenceData&)> harm;
        std::size_t mergedCards;
        bool canBeFought;
    } cases[] = {
        {"nothing", [](auto&) {}, 1, true},
        {"no run", [](auto& enemy) { enemy.GameData = nullptr; }, 0, false},
        {"nobody", [](auto& enemy) { enemy.UUID = 0; }, 0, false},
        {"an unknown hero", [](auto& enemy) { enemy.GameData->BattleRoleDataPersistenceData.HeroId = 99; }, 1, false},
        {"the player's own number", [&](auto& enemy) { merged(enemy).CardData->Id = -1; }, 0, true},
        {"another number for the creature", [&](auto& enemy) { merged(enemy).MonsterSerData->MonsterData->Id = 1; }, 0,
         true},
        {"a path", [&](auto& enemy) { merged(enemy).LocalizationId = "../../settings"; }, 0, true},
        {"a figure's path", [&](auto& enemy) { merged(enemy).MonsterSerData->MonsterData->ResourceName = "-/../x"; }, 0,
         true},
        {"a picture from elsewhere",
         [&](auto& enemy) {
             merged(enemy).MonsterSerData->SpritePathDataList = {{"/etc/x.png", {}, "Head"}};
         },
         0, true},
        {"no creature", [&](auto& enemy) { merged(enemy).MonsterSerData.reset(); }, 0, true},
        {"the smallest number", [](auto& enemy) { enemy.UUID = std::numeric_limits<int>::min(); }, 0, true},
    };
    for (const auto& wanted : cases) {
        SCOPED_TRACE(wanted.what);
        PvpEnemyPersistenceData enemy = Snapshot();
        wanted.harm(enemy);
        const auto sent = enemy.GameData;
        EXPECT_EQ(PvpEnemyData::CheckSnapshot(enemy), wanted.canBeFought);
        if (!enemy.GameData || !enemy.UUID) continue;
        EXPECT_THAT(enemy.GameData->ComposePokerPersistenceData.ComposePokerSerDataList, SizeIs(wanted.mergedCards));
        EXPECT_NE(enemy.GameData, sent) << "others may share it";
        data.SetEnemyData(enemy);
    }

    PvpEnemyPersistenceData loud = Snapshot();
    loud.UserInfo = "<size=900>{x}\n" + std::string(63, 'a') + "白赢";
    loud.GameData->PokerPersistenceData.SinglePokerDeckDatas.resize(100'000);
    loud.GameData->BattleRoleDataPersistenceData.Gold = -5;
    EXPECT_TRUE(PvpEnemyData::CheckSnapshot(loud));
    EXPECT_EQ(loud.UserInfo, "size=900x" + std::string(55, 'a'));
    EXPECT_LE(loud.GameData->PokerPersistenceData.SinglePokerDeckDatas.size(), 500u);
    EXPECT_EQ(loud.GameData->BattleRoleDataPersistenceData.Gold, 0);
}
