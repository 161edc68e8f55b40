#include <gmock/gmock.h>

#include <map>
#include <set>

#include "config/Tables.h"
#include "config/tables/ItemTables.h"
#include "engine/core/Log.h"
#include "game/Game.h"
#include "game/util/LootRolls.h"
#include "runtime/saves/LocalDataSaveUtil.h"
#include "support/DuelScene.h"
#include "support/Logged.h"

using namespace game;
using config::ItemType;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

/// Marlow, of the cinder and bramble troupes, and pools of these tests.
class LootTest : public testing::Test {
protected:
    LootTest() {
        runtime::LocalDataSaveUtil::DeleteAllData();
        duel.emplace(R"(
[TBItem: ItemType ReferenceId1]
9501:high_ace   Card     matchstick       IsSell=1
9502:low_ace    Card     matchstick_low   IsSell=1
9503:stranger   Card     shrimp           IsSell=1
9504:once       Card     imp              MaxNum=1
9505:relic      Remains  drumstick        IsSell=1
9506:glass      Remains  grandfathers_glass
9507:potion     Potion   firewater        IsSell=1
9508:boss       Skill    high_card
9509:not_boss   Skill    thumb_on_the_pip
9511:for_cups   Card     imp              UnlockPackNum=901
9512:for_stars  Card     imp              UnlockPackNum=902
9513:for_level  Card     imp              UnlockPackNum=903
9514:for_free   Card     imp              UnlockPackNum=904
[TbCardUnlock: CardSet UnlockPvpLevel UnlockAdvanced UnlockHeroId UnlockHeroLevel]
901  901  2  -  -       -
902  902  -  2  -       -
903  903  -  -  marlow  3
[TBLootPool: PoolId ItemId Weight]
9501  901  high_ace   10
-  901  low_ace    10
-  901  stranger   10
-  901  once       10
-  901  relic      10
-  901  glass      10
-  901  potion     10
-  901  boss       10
-  901  not_boss   10
-  902  for_cups   1
-  902  for_stars  1
-  902  for_level  1
-  902  for_free   1
-  903  once       0
-  903  relic      0
)");
        game::Run().InitPersistenceData(false);
        game::Hero().InitMainLineRole(1);
    }
    ~LootTest() override { duel.reset(); }

    static std::vector<int> Items(const Util::LootRows& rows) {
        std::vector<int> ids;
        for (const auto* row : rows) ids.push_back(row->ItemId);
        return ids;
    }
    static std::vector<int> Suiting(int pool) {
        auto rows = Util::GetLootPools(pool);
        Util::RaceCardFilter(rows);
        return Items(rows);
    }

    engine::Application app{{}};
    std::optional<tests::DuelScene> duel;
    std::vector<std::string> errors;
    tests::Logged logged{errors, engine::LogLevel::Error};
};

}  // namespace

TEST_F(LootTest, APoolHoldsWhatThePlayerMayGetNow) {
    DataContainer& run = game::Run();
    EXPECT_THAT(Items(Util::GetLootPools(901)), ElementsAre(9501, 9503, 9504, 9505, 9507, 9508))
        << "one card of an ace, no relic that he has, no skill but bosses'";
    EXPECT_THAT(Suiting(901), ElementsAre(9501, 9504, 9505, 9507, 9508)) << "and nothing of strangers";
    EXPECT_THAT(Items(Util::GetLootPoolsByItemType(901, ItemType::Card)), ElementsAre(9501, 9503)) << "what is sold";

    run.AddItemByItemConfigs({&Tables().TBItem->Get(9504), &Tables().TBItem->Get(9505), &Tables().TBItem->Get(9508)});
    EXPECT_THAT(Suiting(901), ElementsAre(9501, 9507));

    for (int i = 0; i < 20; ++i) {
        const auto drawn = Util::GetItemsByPoolId(901, 5);
        EXPECT_EQ(std::set(drawn.begin(), drawn.end()).size(), 2u) << "each once";
    }
    EXPECT_THAT(Util::GetItemsByPoolId(903, 3), IsEmpty()) << "weights of 0";
    EXPECT_THAT(Util::GetItemsByPoolId(999, 3), IsEmpty());
    EXPECT_EQ(Util::GetMonsterSkillExtendType(999), MonsterSkillExtendType::Forget);
    EXPECT_THAT(Util::GetAllDropQueueInMainline(7), IsEmpty());
    EXPECT_THAT(errors, ElementsAre(HasSubstr("UIBattleResultForm:mainlineConfig is null !!")));
}

TEST_F(LootTest, APackOpensWhenItsRuleSays) {
    DataContainer& run = game::Run();
    const auto open = [&] { return Items(Util::GetLootPools(902)); };
    EXPECT_THAT(open(), ElementsAre(9514)) << "without a rule";
    run.HeroData->AddExp(1, 599, false);
    EXPECT_THAT(open(), ElementsAre(9514));
    run.HeroData->AddExp(1, 1, false);
    EXPECT_THAT(open(), ElementsAre(9513, 9514));
    run.MainLineData->CurrentAdvanced = 1;
    run.HeroData->AddPass();
    EXPECT_THAT(open(), ElementsAre(9512, 9513, 9514));
    EXPECT_THAT(run.CardSetUnlockData->GetUnlockIds(), testing::IsSupersetOf({"902", "903"}));
    EXPECT_FALSE(run.CardSetUnlockData->GetIsUnlock("901"));
}

TEST_F(LootTest, WhatHeHasComesLessOften) {
    DataContainer& run = game::Run();
    run.HeroData->AddExp(1, 500, false);
    auto rows = Util::GetLootPools(21);
    Util::RaceCardFilter(rows);
    std::map<int, int> weights;
    for (const auto* row : rows) {
        const int card = Tables().TBItem->Get(row->ItemId).ReferenceId1;
        weights[card] = Util::GetWeightWithPseudorandom(*row, true);
    }
    EXPECT_EQ(weights.at(1002), 50) << "he has no sparkler";
    EXPECT_EQ(weights.at(1005), 16) << "two of his cards are soot cats";
    EXPECT_FALSE(weights.contains(1202)) << "shrimps belong to another troupe";

    const auto* potion = Util::GetLootPoolsByItemType(901, ItemType::Potion).front();
    for (const int weight : {10, 5, 3}) {
        EXPECT_EQ(Util::GetWeightWithPseudorandom(*potion, true), weight);
        EXPECT_EQ(Util::GetWeightWithPseudorandom(*potion, false), 10);
        run.PotionData->AddPotion(Tables().TBItem->Get(9507).ReferenceId1);
    }

    EXPECT_EQ(Util::GetItemIndexByWeightList({}), -1);
    EXPECT_EQ(Util::GetItemIndexByWeightList({0, 0}), -1);
    EXPECT_EQ(Util::GetItemIndexByWeightList({0, 2, 0}), 1);
}
