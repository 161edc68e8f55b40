/*
 * Tests the compiler that turns the authors' text sources into tables. The first three tests build
 * tables with MakeTables, which reports any problem as a failure, and then look at the finished
 * rows: names resolved to ids, rows written in place, copies, lists and made-up ids. The last test
 * drives TableCompiler itself, because there the problems are the expected result.
 */
#include "config/source/TableCompiler.h"

#include <gmock/gmock.h>

#include "MakeTables.h"
#include "config/source/TablePrinter.h"
#include "config/tables/CardTables.h"
#include "config/tables/HeroTables.h"
#include "config/tables/ItemTables.h"
#include "config/tables/MainlineTables.h"
#include "config/tables/MonsterTables.h"
#include "config/tables/RuleTables.h"
#include "config/tables/SkillTables.h"
#include "engine/core/Application.h"

using namespace config;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::SizeIs;

TEST(TableCompilerTest, UnderstandsWhatAuthorsWrite) {
    engine::Application app{{.headless = true}};
    // The rows refer to others further down, such as cinder, ember_up and _base, so the order of
    // sections and rows doesn't matter for names.
    const auto tables = MakeTables(R"(
# A comment, and a section that names its first columns.
[TbMonster: MonsterId RaceId Attack]
1001:matchstick  "Matchstick | 小火柴"  cinder  1   Skill1=ember_up   # another comment
    ResourceName=Unit101 Desc="Say \"hi\"\nthere"
imp              "Imp | 捣蛋鬼"         -       4
[TBMonsterSkill]
5:ember_up TriggerId={TriggerType=OnPokerToSoldier} Buffs=[{like=_hero FixedChange=1} 12 ember]
[TbBuff]
_hero TargetType1=Own like=_base
_base StackType=Add TargetType1=Enemy TargetAmount1=4
12:ember like=_hero FixedChange=-2
[TbCard]
1001 CardMonster=imp CardFace=A
[TBRace]
4:cinder MonsterRace=Robert
[TBEntity]
1 Positon=[1 -2.5 0] IsOnParent=1
[TbEnemy]
3:usher HeroName="Usher | 检票大爷"
[TbBaseConfig]
boss_id IntValue=TbEnemy.usher ListStringValue=[TbCard.1001 x RaceType.Nemo]
[TBPotion]
1 BanId=cinder
[TbMapNode: Icon]
Boss boss
[TbLanguage_Config]
20008 "Card | 牌"
)");
    const auto& matchstick = tables->TbMonster->Get(1001);
    // The text was written in the MonsterId column. That column ends up with the id of a text row
    // holding both languages, and the English half becomes MonsterName.
    EXPECT_EQ(matchstick.MonsterName, "Matchstick");
    EXPECT_EQ(FindText(*tables, matchstick.MonsterId)->Schinese, "小火柴");
    EXPECT_EQ(matchstick.RaceId, 4);
    EXPECT_EQ(matchstick.Attack, 1);
    EXPECT_EQ(matchstick.Desc, "Say \"hi\"\nthere");
    // The imp has no number and gets the one after 1001. The dash skips RaceId, which keeps its
    // default 0, so that 4 lands in Attack.
    EXPECT_EQ(tables->TbMonster->Get(1002).RaceId, 0);
    EXPECT_EQ(tables->TbMonster->Get(1002).Attack, 4);

    const auto& skill = tables->TBMonsterSkill->Get(matchstick.Skill1);
    // The skill's row doesn't set SkillType; it comes from the TriggerType of the trigger written
    // in place.
    EXPECT_EQ(skill.SkillType, SkillTriggerType::OnPokerToSoldier);
    // The buff written in place gets a made-up id above 1,000,000,000, away from the authors'
    // numbers. 12 and ember are the same row, once by number and once by name.
    ASSERT_THAT(skill.Buffs, ElementsAre(testing::Gt(1'000'000'000), 12, 12));
    const auto& buff = tables->TbBuff->Get(skill.Buffs[0]);
    // StackType and TargetAmount1 come through two copies, from _base to _hero to this buff.
    EXPECT_EQ(buff.StackType, StackType::Add);
    EXPECT_EQ(buff.TargetAmount1, 4);
    EXPECT_EQ(buff.FixedChange, "1");

    // The column is a text, so the name imp becomes the digits of its id.
    EXPECT_EQ(tables->TbCard->Get(1001).CardMonster, "1002");
    EXPECT_EQ(tables->TBEntity->Get(1).Positon, engine::Vector3(1, -2.5f, 0));
    // A column that is left out keeps the default of its type, which for Scale is 1 and not 0.
    EXPECT_EQ(tables->TBEntity->Get(1).Scale, engine::Vector3(1, 1, 1));
    EXPECT_EQ(FindText(*tables, std::stoi(tables->TbEnemy->Get(3).HeroName))->English, "Usher");
    EXPECT_EQ(tables->TbBaseConfig->Get("boss_id").IntValue, 3);
    // Names of rows and enum members are replaced by their numbers in a list of texts too; x is
    // neither and stays.
    EXPECT_THAT(tables->TbBaseConfig->Get("boss_id").ListStringValue, ElementsAre("1001", "x", "7"));
    // A single value without brackets makes a list of one.
    EXPECT_THAT(tables->TBPotion->Get(1).BanId, ElementsAre(4));
    EXPECT_EQ(tables->TbMapNode->Get(MainlineTypeName::Boss).Icon, "boss");
    EXPECT_EQ(FindText(*tables, 20008)->Schinese, "牌");
}

TEST(TableCompilerTest, WritesARowForEachEntry) {
    engine::Application app{{.headless = true}};
    const auto tables = MakeTables(R"(
[List]
small each=[imp snail]
[TbMonster: Attack Life]
1001:imp 1 2
1002:snail 3 4
7 5
2001:*_pinned like=* Attack+=1 Life+=-1 each=[small]
[TBItem: ReferenceId1 Price]
5 TbMonster.*_pinned 40 each=[small imp]
- 7 - ItemName="*"
)");
    // The star stands for the entry in turn: 2001 copies imp and 2002 copies snail. Attack becomes
    // 1+1=2 and 3+1=4, and the snail's Life 4-1=3.
    EXPECT_EQ(tables->TbMonster->Get(2001).Attack, 2);
    EXPECT_EQ(tables->TbMonster->Get(2002).Attack, 4);
    EXPECT_EQ(tables->TbMonster->Get(2002).Life, 3);
    std::vector<int> items;
    for (const auto* item : tables->TBItem->DataList()) items.insert(items.end(), {item->Id, item->ReferenceId1});
    // The list small gives imp and snail, then imp comes again by itself, so one line makes items
    // 5, 6 and 7. The row with a dash for its id goes on with 8.
    EXPECT_THAT(items, ElementsAre(5, 2001, 6, 2002, 7, 2001, 8, 7));
}

TEST(TableCompilerTest, MadeUpIdsStayWhenOthersCome) {
    engine::Application app{{.headless = true}};
    const std::string potion = "[TBPotion]\n7 NameId=\"Soup | 汤\" Skill1={Buffs=[{FixedChange=1}]}\n";
    // In the second source another potion with its own text comes first. Ids counted up in reading
    // order would shift for potion 7.
    const auto before = MakeTables(potion), after = MakeTables("[TBPotion]\n3 NameId=\"Tea | 茶\"\n" + potion);
    EXPECT_EQ(before->TBPotion->Get(7).NameId, after->TBPotion->Get(7).NameId);
    EXPECT_EQ(before->TBPotion->Get(7).Skill1, after->TBPotion->Get(7).Skill1);
    const auto& skill = before->TbSkill->Get(before->TBPotion->Get(7).Skill1);
    EXPECT_EQ(skill.SkillName, "Soup") << "rows written in place have the name of the row around them";
    // The name also reaches the buff, which sits two levels deep, inside the skill inside the
    // potion.
    EXPECT_EQ(before->TbBuff->Get(skill.Buffs[0]).BuffName, "Soup");
}

TEST(TableCompilerTest, TellsWhatIsWrongAndWhere) {
    const std::pair<const char*, const char*> cases[] = {
        {"1 Id=3", "t.txt:1: a row before the first [Table]"},
        {"[TbNone]\n1", "t.txt:2: there is no table TbNone"},
        {"[TbCard]\n1 Colour=red", "t.txt:2: TbCard has no column Colour"},
        {"[TbCard]\n1\n1", "t.txt:3: TbCard has two rows 1"},
        {"[TbCard]\nqueen", "t.txt:2: the first row of a section needs a number"},
        {"[TbCard: CardFace]\n1 A 3", "t.txt:2: line 2 has more values"},
        {"[TbCard]\n1 CardFace=\"A\n2 CardRank=x", "t.txt:2: a text has no closing quote"},
        {"[TbCard]\n1 CardFace=\"A\n2 CardRank=x", "t.txt:3: CardRank: takes a number, not x"},
        {"[TbBuff]\n1 StackType=stack", "t.txt:2: StackType: there is no StackType stack"},
        {"[TbBuff]\n1 TriggerId=later", "t.txt:2: TriggerId: there is no TbTrigger named later"},
        {"[TbBuff]\n1 NameId=\"Only English\"", "NameId: needs both languages"},
        {"[TbBuff]\n1 Effects=[1 2", "t.txt:2: ']' is missing"},
        {"[TbBuff]\n1 like=2", "t.txt:2: there is no row 2 to copy"},
        {"[TbBuff]\n_a like=_b\n_b like=_a\n1 like=_a", "is like itself"},
        {"[TBShop]\n1 PoolId=99999999999", "t.txt:2: PoolId: 99999999999 is too large"},
        {"[TbMapNode]\nCastle", "t.txt:2: there is no MainlineTypeName Castle"},
        {"[TbBaseConfig]\nboss IntValue=TbEnemy.nobody", "there is no TbEnemy named nobody"},
    };
    for (const auto& [source, expected] : cases) {
        // A new compiler for each case keeps rows and problems of one source out of the next.
        TableCompiler compiler;
        compiler.Read("t.txt", source);
        compiler.Compile();
        std::string found;
        for (const Finding& finding : compiler.Problems()) found += finding.Line() + "\n";
        EXPECT_THAT(found, HasSubstr(expected)) << source;
    }
}
