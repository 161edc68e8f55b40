/*
 * Tests the lookups and rules that the tables offer on top of plain rows: card sets, merged cards
 * and creatures, ladders of levels, stages, unlocks and random choices. Most tests write a few
 * rows as source text, build them with MakeTables and query the result; one fills a ByteBuf by
 * hand instead. The fixture catches the log, because many lookups answer a miss with an empty
 * result and a log line. Logged() empties what was caught, so its place among the queries matters.
 */
#include "config/Tables.h"

#include <gmock/gmock.h>

#include "MakeTables.h"
#include "config/tables/CardTables.h"
#include "config/tables/HeroTables.h"
#include "config/tables/ItemTables.h"
#include "config/tables/MainlineTables.h"
#include "config/tables/MonsterTables.h"
#include "config/tables/PvpTables.h"
#include "config/tables/RuleTables.h"
#include "config/tables/SkillTables.h"
#include "engine/core/Application.h"
#include "engine/core/Log.h"

using namespace config;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// Supplies the engine and catches log lines. The sink is global and points to this object, so it
// must be taken out again before the object goes.
class TablesTest : public testing::Test {
protected:
    TablesTest() {
        engine::Log::SetSink([this](engine::LogLevel, const std::string& line) { log += line + "\n"; });
    }
    // The body runs before the members are destroyed, so log still exists until the sink is gone,
    // and anything app logs while it ends doesn't reach it.
    ~TablesTest() override { engine::Log::SetSink({}); }

    /// What was logged since the last time.
    std::string Logged() { return std::exchange(log, ""); }

    engine::Application app{{.headless = true}};
    std::string log;
};

TEST_F(TablesTest, CardSetsAndAces) {
    const auto tables = MakeTables(R"(
[TbCard: CardFace CardPoint CardCount CardSet]
1001 A 11 1 1
1002 A  1 1 1
1003 7  7 3 1
1004 A 11 1 2
1005 K 10 0 2
1006 A  5 1 2
)");
    const TbCard& cards = *tables->TbCard;
    // A card is listed as often as its CardCount says, here 1003 three times.
    EXPECT_THAT(cards.GetCardIdByCountByCardSet("1"), ElementsAre(1001, 1002, 1003, 1003, 1003));
    // This counts rows and not copies: set 1 has three rows but five cards. An unknown set has 0.
    EXPECT_EQ(cards.GetCardSetCount("1"), 3);
    EXPECT_EQ(cards.GetCardSetCount("9"), 0);
    // The sets come in the order asked for. 1005 is left out because its count is 0, and set 9
    // adds nothing.
    EXPECT_THAT(IdsOf(cards.GetCardDataConfigByCardSetList({2, 1, 9})),
                ElementsAre(1004, 1006, 1001, 1002, 1003, 1003, 1003));

    struct Case {
        int card, point, expected;
        bool hasAce;
    };
    // An ace is exchanged for the one in its set with the wanted points: 1001 asked for 1 gives
    // 1002, and 1002 asked for 11 gives 1001. Other cards come back as they are, and so does 1006,
    // an ace with 5 points.
    for (const auto& [id, point, expected, hasAce] :
         {Case{1001, 1, 1002, true}, Case{1002, 11, 1001, true}, Case{1001, 11, 1001, true}, Case{1003, 1, 1003, false},
          Case{1005, 1, 1005, false}, Case{1006, 1, 1006, true}}) {
        const auto* card = &cards.Get(id);
        EXPECT_EQ(cards.GetCardDataConfigByCardPoint(card, point)->Id, expected) << id;
        EXPECT_EQ(cards.HasCardSetAce(card), hasAce) << id;
    }
    // Must come before the next call, to show that none of the cases above logged anything.
    EXPECT_EQ(Logged(), "");
    // 1004 counts 11, but set 2 has no ace with 1 point to go with it, since 1006 counts 5.
    EXPECT_FALSE(cards.HasCardSetAce(&cards.Get(1004)));
    EXPECT_THAT(Logged(), HasSubstr("卡包2 不存在点数为1的卡牌"));
    EXPECT_EQ(cards.GetCardDataConfigByCardPoint(nullptr, 1), nullptr);
    // Repeated ids give repeated rows, and an unknown id is skipped and logged.
    EXPECT_THAT(IdsOf(cards.GetCardDataConfigByCardIds({1003, 5, 1003})), ElementsAre(1003, 1003));
    EXPECT_THAT(Logged(), HasSubstr("卡牌ID为5的卡牌不存在"));
}

TEST_F(TablesTest, MergedCardsComeAndGo) {
    const auto tables = MakeTables("[TbCard]\n1001 CardSet=1\n");
    TbCard& cards = *tables->TbCard;
    const auto card = [](int id) {
        auto property = std::make_shared<CardDataProperty>();
        property->Id = id;
        property->CardSet = "1";
        return property;
    };
    const auto merged = card(-3);
    merged->CardPoint = -12;
    const CardData_Config& preview = cards.SpawnTempComposeData(merged);
    EXPECT_EQ(cards.GetOrDefault(-3), &preview);
    EXPECT_TRUE(preview.IsCompose);
    // The row shares the property object and doesn't hold a copy of it.
    EXPECT_EQ(preview.CardSerData, merged);
    EXPECT_EQ(preview.CardPoint, -12);
    // The merged card names set 1 too, but the size of a set counts the file's cards alone.
    EXPECT_EQ(cards.GetCardSetCount("1"), 1);

    cards.RevertComposeData();
    EXPECT_EQ(cards.GetOrDefault(-3), nullptr);
    EXPECT_EQ(preview.CardPoint, -12);  // those who still hold the row keep it

    cards.SpawnTempComposeData(card(-4));
    // This makes the table forget that -4 was a preview, without removing the row.
    // RevertComposeData then has nothing to take back, and the row stays until
    // RevertOneGameComposeData.
    cards.ClearTempComposeData();
    cards.RevertComposeData();
    EXPECT_NE(cards.GetOrDefault(-4), nullptr);
    cards.RevertOneGameComposeData();
    EXPECT_EQ(cards.GetOrDefault(-4), nullptr);

    const auto& first = cards.LoginLoadComposeData(card(-5));
    EXPECT_EQ(Logged(), "");
    // The id is taken, so the second card is refused with a log line. The following revert must
    // not remove the first one, which was never a preview.
    cards.SpawnTempComposeData(card(-5));
    EXPECT_THAT(Logged(), HasSubstr("添加组合牌失败，卡牌ID重复，ID为-5"));
    cards.RevertComposeData();
    EXPECT_EQ(cards.GetOrDefault(-5), &first);
    // No row has this id, yet it is refused and logged, so a merged card can't take a number of
    // the kind the file uses.
    cards.LoginLoadComposeData(card(1002));
    EXPECT_EQ(cards.GetOrDefault(1002), nullptr);
    EXPECT_NE(Logged(), "");
    // Takes out the merged cards however they came in, here -5 from the login. The file's row
    // stays.
    cards.ClearAllComposeConfig();
    EXPECT_THAT(IdsOf(cards.DataList()), ElementsAre(1001));
}

// A player owns a block of ids that begins at -player * most and is most numbers long, both ends
// included. Player 2 with 1000 keeps -2000 to -1000 and loses -2001 and -999. Player 0 with 500
// keeps 0 and 499 but loses -1. The last two cases are at the limit: 4294967 * 500 = 2147483500
// still fits in 32 bits, while the next player's product doesn't, and there -7 is the one that is
// kept.
TEST_F(TablesTest, OtherPlayersMergesAreTakenOut) {
    struct Case {
        int player, most;
        std::vector<int> before, after;
    };
    for (const auto& [player, most, before, after] : {
             Case{2, 1000, {-2001, -2000, -1500, -1000, -999, 5}, {-2000, -1500, -1000}},
             Case{0, 500, {-1, 0, 499}, {0, 499}},
             // Where 32 bits end, the numbers begin anew.
             Case{4'294'967, 500, {-2'147'483'500, -7}, {-2'147'483'500}},
             Case{4'294'968, 500, {-2'147'483'500, -7}, {-7}},
         }) {
        const auto tables = MakeTables("[TbMonster]\n1005 Attack=1\n");
        for (const int id : before) {
            auto monster = std::make_shared<MonsterDataProperty>();
            monster->Id = id;
            tables->TbMonster->LoginLoadComposeData(monster);
        }
        tables->TbMonster->ClearAllEnemyComposeConfig(player, most);
        // The row from the file is outside these blocks but stays in any case, ahead of the merged
        // ones.
        std::vector<int> expected = {1005};
        expected.insert(expected.end(), after.begin(), after.end());
        EXPECT_EQ(IdsOf(tables->TbMonster->DataList()), expected) << player;
    }
}

TEST_F(TablesTest, MergedCreaturesFromOutsideAreChecked) {
    const auto tables = MakeTables("[TbMonster]\n1005 Attack=1\n");
    const std::pair<const char*, std::function<void(MonsterDataProperty&)>> cases[] = {
        {"id", [](auto& monster) { monster.Id = 1006; }},
        {"figure", [](auto& monster) { monster.ResourceName = "../../x"; }},
        {"ratio", [](auto& monster) { monster.RatioTypeAddAttr = static_cast<RatioType>(99); }},
        {"mutation", [](auto& monster) { monster.MutationType3 = -1; }},
    };
    // Each case starts from the same creature and spoils one field, so the word found in the log
    // belongs to that field.
    for (const auto& [what, change] : cases) {
        auto monster = std::make_shared<MonsterDataProperty>();
        monster->Id = -7;
        monster->ResourceName = "-7_3";
        change(*monster);
        tables->TbMonster->LoginLoadComposeData(monster);
        EXPECT_THAT(Logged(), HasSubstr(what));
        // A refused creature must leave no row behind; the one counted is from the file.
        EXPECT_EQ(tables->TbMonster->Count(), 1u);
    }
}

TEST_F(TablesTest, AnotherPlayersHeroGoesBeforeTheFilesEnemy) {
    const auto tables = MakeTables("[TbEnemy]\n7 HeroName=Usher\n");
    TbEnemy& enemies = *tables->TbEnemy;
    auto hero = std::make_shared<EnemyPvpDataProperty>();
    hero->Id = 7;
    hero->HeroName = "Guest";
    hero->DummyRatio = 0.35f;
    const auto& added = enemies.AddPvpEnemyData(hero);
    EXPECT_TRUE(added.IsPvp);
    EXPECT_EQ(added.DummyRatio, 0.35f);
    // Both rows have the id 7. The guest hides the file's row without replacing it, so clearing
    // brings Usher back.
    EXPECT_EQ(enemies.Get(7).HeroName, "Guest");
    enemies.ClearPvpConfig();
    EXPECT_EQ(enemies.GetOrDefault(7)->HeroName, "Usher");
}

TEST_F(TablesTest, Ladders) {
    const auto tables = MakeTables(R"(
[TbPvpUpgrade: TargetLevel CupCost Protect]
1 2 10 0
2 3 20 1
3 4 30 0
4 5 40 0
[TbHeroUpgrade: TargetLevel ExpCost]
0 1 100
1 2 200
)");
    struct Case {
        // The level, what is left over towards the next one, and what the next one costs.
        int total;
        std::tuple<int, int, int> expected;
    };
    // 35 cups pay 10 for level 2 and 20 for level 3, which leaves 5 of the 30 needed next. 100 pay
    // for all four steps, and at the top the cost is 0. Without any cups the level is 0, although
    // the first row is 1.
    for (const auto& [cups, expected] :
         {Case{0, {0, 0, 10}}, Case{10, {2, 0, 20}}, Case{35, {3, 5, 30}}, Case{100, {5, 0, 0}}}) {
        EXPECT_EQ(tables->TbPvpUpgrade->GetLevel_Current_MaxCups(cups), expected) << cups;
    }
    // At the top the surplus is kept: 350 - 100 - 200 leaves 50, with nothing more to pay for.
    for (const auto& [exp, expected] :
         {Case{0, {0, 0, 100}}, Case{99, {0, 99, 100}}, Case{100, {1, 0, 200}}, Case{350, {2, 50, 0}}}) {
        EXPECT_EQ(tables->TbHeroUpgrade->GetLevel_Current_MaxExp(exp), expected) << exp;
    }
    // Level 2 is the one with protection, and reaching it took 10 cups, so 4 falls back to it and
    // 2 stays there. Below it the answer is level 1 with 0 cups, as it is for the unknown rank 9,
    // which is also logged.
    for (const auto& [rank, expected] : {std::pair(4, std::pair(2, 10)), {2, {2, 10}}, {1, {1, 0}}, {9, {1, 0}}}) {
        EXPECT_EQ(tables->TbPvpUpgrade->GetLastProtectLevel(rank), expected) << rank;
    }
    EXPECT_THAT(Logged(), HasSubstr("TbPvpUpgrade:9不存在"));
}

TEST_F(TablesTest, StagesAndRoads) {
    const auto tables = MakeTables(R"(
[TBPool: Advanced WorldLevel WorldStep]
10 0 1 1
11 0 1 2
14 0 1 4
20 0 2 1
30 0 3 2
[TbMapTemplate: WorldLevel WorldStep Advance]
1 0 0 0
2 2 0 0
3 2 3 1
4 0 3 0
5 2 5 0
6 0 0 0
)");
    const TBPool& stages = *tables->TBPool;
    // The next step of the same world comes first, then step 1 of the next world. Step 3 is
    // missing, so 11 leads to 20. World 3 has no step 1, so 20 leads nowhere, which is 0, and so
    // does the unknown 99.
    for (const auto& [stage, next] : {std::pair(10, 11), {11, 20}, {14, 20}, {20, 0}, {99, 0}}) {
        EXPECT_EQ(stages.GetNextPoolId(stage), next) << stage;
    }
    EXPECT_EQ(stages.GetFirstPoolId(0), 10);
    // Difficulty 3 has no stages, and the answer is then 1, even though no stage here has that id.
    EXPECT_EQ(stages.GetFirstPoolId(3), 1);

    PoolData_Config stage;
    // A 0 in a template fits any stage, so 1 and 6 fit even a stage with nothing set.
    EXPECT_THAT(IdsOf(tables->TbMapTemplate->GetAllMapTemplates(stage)), ElementsAre(1, 6));
    stage.WorldLevel = 2;
    EXPECT_THAT(IdsOf(tables->TbMapTemplate->GetAllMapTemplates(stage)), ElementsAre(1, 6, 2));
    stage.WorldStep = 3;
    stage.Advanced = 1;
    // The order goes from general to special and not by id: first those for any stage, then 4 by
    // its step, 2 by its world, and last 3, which names step, world and difficulty. 5 wants
    // another step.
    EXPECT_THAT(IdsOf(tables->TbMapTemplate->GetAllMapTemplates(stage)), ElementsAre(1, 6, 4, 2, 3));
}

TEST_F(TablesTest, TwoStagesInOnePlaceAreRefused) {
    ByteBuf buf;
    // The number of rows comes before the rows, as the table's constructor reads them.
    buf.WriteSize(2);
    for (const int id : {1, 2}) {
        const PoolData_Config stage{.Id = id, .WorldLevel = 1, .WorldStep = 1};
        buf.Write(engine::TypeOf<PoolData_Config>(), &stage);
    }
    // The ids differ, so it is the shared difficulty, world and step that makes the constructor
    // throw.
    EXPECT_THROW(TBPool{buf}, engine::Error);
}

TEST_F(TablesTest, FindsRowsByWhatTheyAre) {
    const auto tables = MakeTables(R"(
[TBMainline: PoolId MainlineType TypeName WorldLevel WorldStep]
1 7 Tutor   None    0 1
2 7 Monster Monster 1 4
3 7 Monster Monster 1 2
[TBItem: ItemType ReferenceId1 UnlockPackNum]
1 Card 12 3
2 Card 12 0
3 Potion 0 3
[TBPotion: Rank]
1 3
2 1
3 3
4 2
[TBPvpMainLine: MainlineType WinRound LoseRound]
1 Shop 2 1
2 Shop 2 1
[TbCardUnlock: UnlockHeroId UnlockHeroLevel UnlockPvpLevel]
1 0 5 0
2 4 1 0
3 3 6 0
4 3 1 1
5 3 5 0
[TBTutor: Mainline Step]
1 1 3
2 1 1
3 0 1
4 1 2
)");
    EXPECT_EQ(tables->TBMainline->GetTutor()->Id, 1);
    // The highest step counts and not that of the last row, which is 2. A world without rows gives
    // 0.
    EXPECT_EQ(tables->TBMainline->GetMaxWorldSetpByWorldLevel(1), 4);
    EXPECT_EQ(tables->TBMainline->GetMaxWorldSetpByWorldLevel(8), 0);
    EXPECT_THAT(IdsOf(tables->TBMainline->GetByPoolIdAndMainLineTypeName(7, MainlineTypeName::Monster)),
                ElementsAre(2, 3));
    EXPECT_THAT(tables->TBMainline->GetByPoolIdAndMainLineTypeName(7, MainlineTypeName::Spring), IsEmpty());
    EXPECT_THAT(Logged(), HasSubstr("poolId:7 中没有找到MainlineTypeName:Spring"));
    EXPECT_EQ(tables->TBMainline->GetByPoolIdAndMainLineType(8, MainlineType::Boss), nullptr);

    // Items 1 and 2 both refer to card 12, and the first one is returned.
    EXPECT_EQ(tables->TBItem->GetItemConfigByReferenceId(12, ItemType::Card)->Id, 1);
    // Item 3 is a potion with the reference 0, but 0 stands for no reference and finds nothing.
    // Pack 0 below behaves the same way, although item 2 has it.
    EXPECT_EQ(tables->TBItem->GetItemConfigByReferenceId(0, ItemType::Potion), nullptr);
    EXPECT_THAT(IdsOf(*tables->TBItem->GetUnlockPackItemConfigs(3)), ElementsAre(1, 3));
    EXPECT_EQ(tables->TBItem->GetUnlockPackItemConfigs(0), nullptr);

    std::vector<std::vector<int>> ranks;
    for (const auto& rank : tables->TBPotion->GetPotionConfigsByRank()) ranks.push_back(IdsOf(rank));
    // The groups go up by rank, and within a rank the potions keep the order of the file.
    EXPECT_THAT(ranks, ElementsAre(ElementsAre(2), ElementsAre(4), ElementsAre(1, 3)));

    // Both rows fit and the first one wins. The next line swaps wins and losses and must find
    // nothing.
    EXPECT_EQ(tables->TBPvpMainLine->GetByWinAndLoseCount(MainlineType::Shop, 2, 1)->Id, 1);
    EXPECT_EQ(tables->TBPvpMainLine->GetByWinAndLoseCount(MainlineType::Shop, 1, 2), nullptr);

    // Row 1 has hero 0 and counts for hero 3 as well. Left out are row 2 of another hero, row 3
    // with level 6, and row 4, which asks for a pvp level.
    EXPECT_THAT(IdsOf(tables->TbCardUnlock->GetUnlockCardSetByHeroIdAndHeroLevel(3, 5)), ElementsAre(1, 5));
    // The guides are sorted by Step and not by id: steps 1, 2 and 3 are the rows 2, 4 and 1.
    EXPECT_THAT(IdsOf(*tables->TBTutor->GetMainlineGuides(1)), ElementsAre(2, 4, 1));
    EXPECT_EQ(tables->TBTutor->GetMainlineGuides(0), nullptr);
}

TEST_F(TablesTest, ChanceKeepsToItsLimits) {
    const auto tables = MakeTables(R"(
[TBCardMerg: CardRank Slot1 Slot2 Slot3 Slot4]
1 2 1 1 0.5 0
[TbSkill: SkillTypeEnums]
1 RemainsPassiveSkill
2 RoleActiveSkill
3 RemainsPassiveSkill
4 RemainsPassiveSkill
5 RemainsPassiveSkill
)");
    int third = 0;
    for (int i = 0; i < 200; ++i) {
        const auto filled = tables->TBCardMerg->GetCardSlotHasSkillByRank(2);
        // A slot with chance 1 is filled every time and one with 0 never; only the third, with
        // 0.5, may vary. The row is found by its rank 2, not by its id 1.
        ASSERT_THAT(filled, ElementsAre(true, true, testing::_, false));
        third += filled[2];
        auto skills = tables->TbSkill->RandomGetEnemySkillList(MainlineType::Boss);
        // std::unique only sees neighbours that are equal, so the ids are sorted first.
        std::sort(skills.begin(), skills.end());
        ASSERT_EQ(skills.size(), 3u);
        ASSERT_EQ(std::unique(skills.begin(), skills.end()), skills.end());
        // Skill 2 is the one that isn't a RemainsPassiveSkill and must never be drawn.
        ASSERT_EQ(std::count(skills.begin(), skills.end(), 2), 0);
    }
    // 200 draws at 0.5 give about 100, with a standard deviation of about 7. Limits 50 away make a
    // failure by chance practically impossible.
    EXPECT_GT(third, 50);
    EXPECT_LT(third, 150);
    EXPECT_THAT(tables->TBCardMerg->GetCardSlotHasSkillByRank(9), IsEmpty());
    EXPECT_THAT(tables->TbSkill->RandomGetEnemySkillList(MainlineType::Event), IsEmpty());
}

TEST_F(TablesTest, BuffsAndOptionsListWhatIsInUse) {
    const auto tables = MakeTables(R"(
[TbBuff]
1 Attribute1=CreatureHP AttributeAmount1=2 Attribute3=Fuel AttributeAmount3=1,Fuel,*,1 ChangeRatioType=Const
[TBEvent]
1 EventType=Pay SelectionText1Id=5
2 SelectionText1Id=5 JumpTo1=1 SelectionText2=Unlabelled SelectionText3Id=7 ItemGet3=[8 9] LootCount3=2
[TBDialog]
1 SelectionText2=Label Buff2=1
)");
    const auto& buff = tables->TbBuff->Get(1);
    EXPECT_THAT(buff.GetFixedAttributesAndMultis(), IsEmpty());
    // Slot 2 is unset and is skipped, so slot 3 follows at index 1. Its amount is a formula and is
    // kept as text.
    ASSERT_EQ(buff.GetFloatAttributesAndMultis().size(), 2u);
    EXPECT_EQ(buff.GetFloatAttributesAndMultis()[1].StringAttributesValue, "1,Fuel,*,1");
    EXPECT_THAT(buff.GetEffectRatioTypes(), ElementsAre(RatioType::Const));

    const auto options = tables->TBEvent->Get(2).GetSelectionDatas();
    // An event's option needs a text id. The second has only a plain text and is dropped, so the
    // third moves to index 1 with its own items and loot count.
    ASSERT_EQ(options.size(), 2u);
    EXPECT_EQ(options[0].JumpTo, 1);
    EXPECT_THAT(options[1].ItemGet, ElementsAre(8, 9));
    EXPECT_EQ(options[1].LootCount, 2);
    const auto answers = tables->TBDialog->Get(1).GetSelectionDatas();
    // In a dialog the plain text is enough for an answer, and Buff2 comes along with it.
    ASSERT_EQ(answers.size(), 1u);
    EXPECT_EQ(answers[0].BuffId, 1);
}
