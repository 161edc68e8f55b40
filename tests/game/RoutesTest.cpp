// The roads that a player may choose between.
#include <gmock/gmock.h>

#include <set>

#include "config/Tables.h"
#include "config/tables/MainlineTables.h"
#include "engine/core/Log.h"
#include "game/Game.h"
#include "game/flow/UIRouteChoiceUtil.h"
#include "game/road/Roads.h"
#include "runtime/saves/GameConfig.h"
#include "runtime/saves/LocalDataSaveUtil.h"
#include "support/DuelScene.h"
#include "support/Logged.h"

using namespace game;
using config::MainlineType;
using config::MainlineTypeName;
using testing::AllOf;
using testing::Each;
using testing::ElementsAre;
using testing::Field;
using testing::Ge;
using testing::IsEmpty;
using testing::Le;
using testing::Pointee;
using testing::SizeIs;
using Maker = UIRouteChoiceUtil;

namespace {

// Rows made for these cases have ids from 901 up, which tells them from the other stages. Stage
// 901 has two shapes with one label, 902 one boss for two roads, 903 a single shape, and 904 a
// pool without nodes.
class RoutesTest : public testing::Test {
protected:
    RoutesTest() {
        runtime::GameConfig::SettingData::SetIsTutorIsFinished(true);  // before it, nothing is shuffled
    }
    ~RoutesTest() override { runtime::LocalDataSaveUtil::DeleteAllData(); }

    // An offer once made is given out again whatever stage is asked for, so the old one has to be
    // emptied first to get a fresh draw.
    std::vector<Maker::Road> Offer(int stage) {
        game::Way().SetSelectRoutes({});
        return Maker::GetSelectRoutes(stage, 2);
    }
    static auto Kind(MainlineTypeName kind) { return Pointee(Field(&config::Mainline_Config::TypeName, kind)); }

    engine::Application app{{}};
    tests::DuelScene duel{R"(
[TBPool: WorldLevel WorldStep PoolId Boss]
901  7 5  901 0  Count=4 MonsterRange=[1 2] JYMonsterRange=[1 1] EventRange=[1 1] ShopRange=[1 1]
902  7 6  901 1  like=901
903  7 7  901 0
904  7 8  999 0
[TbMapTemplate: WorldLevel WorldStep TemplateList Weight]
901  7 5  [Event Shop Event]  1  Label=same
902  7 5  [Event Shop Event]  1  Label=same
903  7 6  [Shop]              1
904  7 6  [Event]             1
905  7 7  [Shop]              1
906  7 8  [Shop]              1
907  7 8  [Event]             1
[TBMainline: PoolId MainlineType TypeName Weight]
999001  901 Monster   Monster   1
999002  901 Monster   Monster   1
999003  901 JYMonster JYMonster 1
999004  901 Boss      Boss      1
999005  901 Event     Event     1
999006  901 Shop      Shop      1
999007  901 WorkShop  WorkShop  1
)"};
    std::vector<std::string> errors;
    tests::Logged logged{errors, engine::LogLevel::Error};
};

// Roads are drawn at random, hence twenty draws for a stage. Stops such as shops may be on both
// roads, but a fight may turn up once in the whole offer.
TEST_F(RoutesTest, EachStageOffersTwoRoadsOfItsOwn) {
    for (const auto& stage : Tables().TBPool->DataList()) {
        if (stage->Id >= 900) continue;
        for (int again = 0; again < 20; ++again) {
            SCOPED_TRACE(stage->Id);
            const auto roads = Offer(stage->Id);
            ASSERT_THAT(roads, SizeIs(2));
            // A multiset keeps equal ids, so a fight drawn twice, on one road or across both,
            // shows up as a count of 2.
            std::multiset<int> fights;
            for (const Maker::Road& road : roads) {
                EXPECT_THAT(road, SizeIs(AllOf(Ge(3u), Le(4u)))) << "what the map has room for";
                EXPECT_THAT(road.front(), Kind(MainlineTypeName::Monster));
                for (const auto* stop : road) {
                    EXPECT_EQ(stop->PoolId, stage->PoolId);
                    // Comparing two bools checks both ways: a boss elsewhere fails, and so does a
                    // boss stage whose road ends without one.
                    EXPECT_EQ(stop->TypeName == MainlineTypeName::Boss, stage->Boss && stop == road.back());
                    const bool isFight = stop->MainlineType == MainlineType::Monster ||
                                         stop->MainlineType == MainlineType::JYMonster ||
                                         stop->MainlineType == MainlineType::Boss;
                    if (isFight) fights.insert(stop->Id);
                }
            }
            for (const int fight : fights) EXPECT_EQ(fights.count(fight), 1u) << fight;
        }
    }
    EXPECT_THAT(errors, IsEmpty());
}

// The offer drawn for stage 11 is returned even for stage 12 until TakeRoad accepts a choice.
// After that a new one is drawn, and a second TakeRoad is refused without moving the player.
TEST_F(RoutesTest, AnOfferStaysAsItIs) {
    game::Way().SetAdvanced(0);
    const auto roads = Offer(11);
    for (int again = 0; again < 5; ++again) EXPECT_EQ(Maker::GetSelectRoutes(11, 2), roads);
    EXPECT_EQ(Maker::GetSelectRoutes(12, 2), roads) << "until one has been chosen";
    const int stop = roads[1].front()->Id;
    EXPECT_EQ(game::TakeRoad({stop}, 1), game::Deal::Done);
    EXPECT_EQ(game::TakeRoad({roads[0].front()->Id}, 0), game::Deal::NotNow) << "he can't be on both";
    EXPECT_EQ(game::Way().CurrentMainLineId(), stop);
    EXPECT_NE(Maker::GetSelectRoutes(12, 2), roads);
}

// A road is a Monster followed by the stops of a shape: [Event Shop Event] makes 1 + 3 = 4. In 902
// the shapes have one stop, and the pool's single Boss goes to the first road, so the lengths are
// 3 and 2.
TEST_F(RoutesTest, TablesThatGiveLess) {
    EXPECT_THAT(Offer(901), ElementsAre(SizeIs(4))) << "two shapes of one label are one road";
    const auto roads = Offer(902);
    ASSERT_THAT(roads, SizeIs(2));
    EXPECT_THAT(roads[0], ElementsAre(Kind(MainlineTypeName::Monster), testing::_, Kind(MainlineTypeName::Boss)));
    EXPECT_THAT(roads[1], ElementsAre(Kind(MainlineTypeName::Monster), testing::_)) << "one boss fights once";
    EXPECT_THAT(Offer(903), IsEmpty()) << "one shape for two roads";
    EXPECT_THAT(Offer(77), IsEmpty());
    EXPECT_THAT(Offer(904), ElementsAre(IsEmpty(), IsEmpty())) << "no stops at all";
}

TEST_F(RoutesTest, AStageByItsCounts) {
    for (int again = 0; again < 20; ++again) {
        // The lower ends of the four ranges add up to 1 + 1 + 1 + 1 = 4, which is Count; the boss
        // of 902 comes on top and makes 5.
        const auto plain = Maker::GetRandomMainLineSelectOptions(901, true);
        // Fatal, because size() - 2 would wrap round on a list with fewer than two stops.
        ASSERT_THAT(plain, SizeIs(4));
        EXPECT_THAT(plain[plain.size() - 2], Kind(MainlineTypeName::Shop));
        const auto last = Maker::GetRandomMainLineSelectOptions(902, false);
        ASSERT_THAT(last, SizeIs(5));
        EXPECT_THAT(last.back(), Kind(MainlineTypeName::Boss));
        EXPECT_THAT(last[last.size() - 2], Kind(MainlineTypeName::WorkShop));
    }
}

}  // namespace
