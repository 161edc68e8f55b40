/*
 * Tests CheckTables, which looks for rows that compile but don't work in the game, such as
 * references to missing rows, texts with unknown keywords, roads with gaps or dialogs without an
 * end. Check compiles a source and joins the findings into one string, one per line. The first
 * test feeds it small broken sources and looks for the matching message, the second feeds it
 * unusual but valid rows and expects no complaint about them.
 */
#include "config/source/TableCheck.h"

#include <gmock/gmock.h>

#include "engine/core/Application.h"

using namespace config;
using testing::HasSubstr;
using testing::Not;

namespace {

std::string Check(std::string_view source) {
    TableCompiler compiler;
    compiler.Read("t.txt", source);
    compiler.Compile();
    std::string found;
    for (const Finding& finding : CheckTables(compiler)) found += finding.Line() + "\n";
    return found;
}

}  // namespace

// Such small sources can break several rules at once, so a case asks for one message among those
// found. The same source may therefore appear twice with different expectations, as boss_id does.
TEST(TableCheckTest, FindsWhatBreaksTheGame) {
    engine::Application app{{.headless = true}};
    // Some messages carry derived numbers. With total_win 5 and total_lose 3 a run can have 4 wins
    // and 2 losses undecided, and one more battle ends it, so 7 is the most and 10 can't be
    // reached. With total_win 2 and total_lose 1 a battle can start at 0 or 1 wins and 0 losses,
    // hence the missing row for 1 and 0. World steps 1 and 3 lack step 2, and world 3 can't be
    // reached because there is no world 2.
    const std::pair<const char*, const char*> cases[] = {
        {"[TbCard]\n1001:soot CardSkill1=77", "t.txt:2: TbCard 1001:soot, CardSkill1: there is no TbSkill 77"},
        {"[TbCard]\n1001 CardMonster=1044", "TbCard 1001, CardMonster: there is no TbMonster 1044"},
        {"[TbCard]\n400 CardRank=1", "TbCard 400, Id: up to 500 belongs to merged cards"},
        {"[TbCard]\n1001 CardFace=A CardPoint=11 CardSet=1", "the set 1 needs one ace as a pair of rows"},
        {"[TbCard]\n1001 CardFace=K CardPoint=11", "only aces count 1 or 11"},
        {"[TBPotion]\n1 NameId=12", "TBPotion 1, NameId: there is no text 12"},
        {"[TbLanguage_Config]\n5 \"Hello | \"", "TbLanguage_Config 5, Schinese: is missing"},
        {"[TbLanguage_Config]\n5 \"a | b\"\n[TbLanguage_Config_Name]\n5 \"a | b\"",
         "t.txt:4: TbLanguage_Config_Name 5"},
        {"[TbBuff]\n1 DescId=\"Get {ember} | {ember}\"",
         "t.txt:2: text of TbBuff 1, DescId: there is no keyword {ember}"},
        {"[TbBuff]\n1 FixedAttributeChange=PlayerHP FixedChange=1,Fuel,x,2", "TbBuff 1, FixedChange: no amount"},
        {"[TbBuff]\n1 FixedAttributeChange=PlayerHP FixedChange=1,Fuel,/,0", "TbBuff 1, FixedChange: no amount"},
        {"[TbBuff]\n1 FixedAttributeChange=PlayerHP FixedChange=1", "TbBuff 1, TriggerId: without one it never acts"},
        {"[TbBuff]\n1 TargetRange1=GameBuffOwner DurationType=Game DurationAmount=2",
         "TbBuff 1, DurationAmount: what the run itself has"},
        {"[TbSkill]\n1 DescId=\"{buff2} | {buff2}\" Buffs=[1]", "TbSkill 1, DescId: {buff2} has nothing to show"},
        {"[TbSkill]\n1 TriggerId={TriggerType=OnGameEnd}", "TbSkill 1, TriggerId: the duel is over by then"},
        {"[TBMonsterSkill]\n1 TriggerId={TriggerType=OnBattleEnd}", "the soldiers are gone by then"},
        {"[TBMonsterSkill]\n1 TriggerId={TriggerType=OnSoldierDead TriggerTarget=Self}\n"
         "  Buffs=[{TargetRange1=Creature TargetSelect1=Back}]",
         "TBMonsterSkill 1, Buffs: who falls has left the line"},
        {"[TbSkill]\n1 SkillTypeEnums=BossActiveSkill Effects=[{EffectType=Bet} {EffectType=PalmN}]",
         "TbSkill 1, Effects: its button never opens"},
        {"[TbTrigger]\n5 TriggerType=OnPokerDraw", "TbTrigger 5, TriggerType: rows 1 to 38"},
        {"[TBItem]\n1 ItemType=Card ReferenceId1=1001", "TBItem 1, ReferenceId1: there is no TbCard 1001"},
        {"[TBShop]\n1 PoolId=9", "TBShop 1, PoolId: the loot pool 9 is empty"},
        {"[TbBaseConfig]\nboss_id IntValue=1", "TbBaseConfig boss_id, IntValue: there is no TbEnemy 1"},
        {"[TbBaseConfig]\nboss_id IntValue=1", "TbBaseConfig: the game needs these rows too: battle_times_limit start"},
        {"[TBPool: WorldLevel WorldStep]\n1 1 1\n2 1 3\n3 3 1", "difficulty 0, world 1 lacks step 2"},
        {"[TBPool: WorldLevel WorldStep]\n1 1 1\n2 1 3\n3 3 1", "difficulty 0, world 3 is never reached"},
        {"[TBPool: WorldLevel WorldStep]\n1 1 1", "TBPool 1: needs two roads or more"},
        {"[TBPool: WorldLevel WorldStep]\n1 1 1\n[TbMapTemplate]\n1 TemplateList=[Shop]",
         "TBPool 1, PoolId: the pool has no node of the kind Shop"},
        {"[TBPool: WorldLevel WorldStep]\n1 1 1\n[TbMapTemplate]\n1 TemplateList=[Monster]\n2 TemplateList=[Shop]",
         "TBPool 1, PoolId: two roads can need 3 nodes of the kind Monster"},
        {"[TBAdvanced]\n1\n[TBPool: WorldLevel WorldStep]\n1 1 1", "difficulty 1 has no stages"},
        {"[TbHeroUpgrade: TargetLevel ExpCost]\n0 1 5\n2 3 5", "TbHeroUpgrade 2, Level: isn't what the row before"},
        {"[TBItem]\n1 UnlockPackNum=101", "TBItem 1, UnlockPackNum: there is no card set 101"},
        {"[TBEvent]\n1 UpgradeSkill1={Buffs=[{DurationType=Game DurationAmount=1}]}",
         "its buff is lost before the next"},
        {"[TBEvent]\n1 UpgradeSkill1={Buffs=[{Attribute1=CreatureHP AttributeAmount1=2}]}", "a whole ratio"},
        {"[TBEvent]\n1 EventType=Battle", "TBEvent 1: leads nowhere"},
        {"[TBEvent]\n1 SelectionText1Id=\"a | b\"", "TBEvent 1: is on no road"},
        {"[TBEvent]\n1 SelectionText1Id=\"a | b\" JumpTo1=2\n2 EventType=DeletePotion SelectionText1Id=\"a | b\"",
         "t.txt:2: TBEvent 1: needs an option that everybody can take"},
        {"[TbBaseConfig]\ntotal_win IntValue=5\ntotal_lose IntValue=3\n"
         "[TbAchievement]\nregular UnlockConditionType=PvpCount UnlockConditionValue=10",
         "TbAchievement regular, UnlockConditionValue: one run has 7 at most"},
        {"[TBDialog]\n1 JumpTo0=1\n[TBEvent]\n1", "TBDialog 1, Id: is also an event"},
        {"[TBDialog]\n1 SelectionText1=hat CostType1=Head", "TBDialog 1: needs an option that is no sacrifice"},
        {"[TBDialog]\n1", "TBDialog 1: never ends"},
        {"[TbBaseConfig]\ntotal_win IntValue=2\ntotal_lose IntValue=1", "TBPvpEnemy: lacks a row for 1 wins and 0"},
    };
    // The source is printed on a mismatch, since the expected text alone doesn't tell which case
    // it was.
    for (const auto& [source, expected] : cases) EXPECT_THAT(Check(source), HasSubstr(expected)) << source;
}

// The rows stay close to the limits of the rules above, to show that the checks don't refuse too
// much.
TEST(TableCheckTest, LeavesGoodRowsAlone) {
    engine::Application app{{.headless = true}};
    // The two aces are a pair with 11 and 1 points in one set, though the second has a count of 0.
    // FixedChange has the same four parts as the refused cases, but with a known operator and a
    // number other than zero. The buff may list itself, even twice, and doubled braces around buff
    // are no unknown keyword. The hero levels join up, 0 to 1 and 1 to 2, where the broken case
    // jumps from 1 to 2 without a row.
    const std::string found = Check(R"(
[TbMonster]
501:imp
[TbCard: CardFace CardPoint CardCount CardSet CardRank CardMonster]
1001 A 11 1 1 2 imp
1002 A  1 0 1 2 imp
[TbBuff]
1 FixedAttributeChange=PlayerHP FixedChange=2,PlayerHP,*,-0.5 DescId="{attribute} {{buff}} {buff2} | {duration}"
  TriggerId=12 Buffs=[1 1] DurationType=Game Attribute1=RatioTypeAddAttr AttributeAmount1=LuckyRatio Amount1RatioType=RaceCount Amount1Ratio=Forest
[TbTrigger]
12 TriggerType=OnGetBuff
[TbAttribute]
PlayerHP
[TbHeroUpgrade: TargetLevel ExpCost]
0 1 5
1 2 5
)");
    // Only findings that point into the source count. Complaints about rows that such a small set
    // lacks as a whole may still be there.
    EXPECT_THAT(found, Not(HasSubstr("t.txt")));
}
