// The tools that read the tables.
#include <gmock/gmock.h>

#include "config/ConfigComponent.h"
#include "config/source/TableCompiler.h"
#include "engine/core/Application.h"
#include "engine/core/Log.h"
#include "runtime/entry/GameEntry.h"
#include "support/LoadedGame.h"
#include "tools/tables/CardDump.h"
#include "tools/tables/CheckTable.h"

using namespace engine;
using runtime::GameEntry;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// Keeps the lines logged on the Error channel in problems, so a test can count what the table walk
// complains about. Take puts small hand-written tables in place of the loaded ones, and Check runs
// the walk over whichever tables are in place.
class TableToolsTest : public testing::Test {
protected:
    // The game is loaded before listening starts, so problems begins empty whatever loading itself
    // has logged.
    TableToolsTest() {
        tests::LoadGame();
        m_Heard = Log::Listen([this](LogChannel channel, const std::string& line) {
            if (channel == LogChannel::Error) problems.push_back(line);
        });
    }

    // Compiles the rows with a fresh compiler and swaps the result in for the game's tables.
    // Localized texts are parsed again afterwards, because they would otherwise still be those of
    // the former tables.
    static void Take(std::string_view rows) {
        config::TableCompiler compiler;
        compiler.Read("test", rows);
        compiler.Compile();
        GameEntry::Config().Tables = compiler.Load();
        GameEntry::Config().LocalizationParseData();
    }
    // The walk is a task spread over frames, so the app must run until it is done, for 10000
    // frames at most.
    void Check() {
        const Task<> walk = tools::CheckTable();
        EXPECT_TRUE(app.FrameUntil([&] { return walk.Done(); }, 10000));
    }

    Application app{{}};
    std::vector<std::string> problems;

private:
    // Declared after problems and therefore released before it, since the callback writes into
    // that list.
    std::shared_ptr<void> m_Heard;
};

}  // namespace

TEST_F(TableToolsTest, WhatIsMissingIsTold) {
    Check();
    EXPECT_THAT(problems, IsEmpty()) << "the game's own tables";
    // A name after the colon, as in 1:imp, lets other rows refer to that row by name. Buff 3 lists
    // itself, so the walk must also come to an end where references form a ring.
    Take(R"(
[TbMonster]
1:imp Skill1=7
[TbCard]
1001 CardMonster=imp CardSkill1=5
1002 CardMonster=9
1003 CardFace=A
[TbSkill]
5:loop Buffs=[loops 8] NameId=12
[TbBuff]
3:loops Buffs=[loops] Effects=[0]
[TBItem]
1 ItemType=Potion ReferenceId1=6
2 ItemType=Skill ReferenceId1=5
[TBLootPool]
1 ItemId=1
2 ItemId=2
3 ItemId=4
)");
    Check();
    const auto told = [&](const char* text) {
        return std::ranges::count_if(problems, [&](const auto& line) { return line.find(text) != line.npos; });
    };
    // The skill and its buff are told for the card and for the ware.
    EXPECT_EQ(told("表 TbSkill  中的ID 12 的本地化字符串未找到或未设置"), 2);
    EXPECT_EQ(told("表 TbSkill 中的BuffId 8 的Buff配置未找到或未设置"), 2);
    EXPECT_EQ(told("表 TbBuff 中的EffectId 0 的Effect配置未找到或未设置"), 2);
    EXPECT_EQ(told("表 TbMonster 中的MonsterSkillId 7 的怪物技能配置未找到或未设置"), 1);
    EXPECT_EQ(told("表 TbCard 中的MonsterId 9 的怪物配置未找到或未设置"), 1);
    EXPECT_EQ(told("表 TbCard 中的CardMonsterId  的怪物配置未找到或未设置"), 1);
    EXPECT_EQ(told("表 TBLootPool 中的reference_id1 6 的药水配置未找到或未设置"), 1);
    EXPECT_EQ(told("表 TBLootPool 中的ItemId 4 的物品配置未找到或未设置"), 1);
    // The counts above add up to 2+2+2+1+1+1+1+1 = 11, so nothing else was reported. The list
    // isn't emptied between the two walks, which is why the first one had to leave it empty.
    EXPECT_EQ(problems.size(), 11u);
}

TEST_F(TableToolsTest, ATroupeIsWrittenInOnePiece) {
    const Json all = tools::DumpCards(2);
    ASSERT_GT(all["TestCards"].AsArray().size(), 5u);
    const Json& first = all["TestCards"].AsArray()[0];
    EXPECT_EQ(first["MonsterName"].AsText(), "种子选手");
    EXPECT_TRUE(tools::DumpCards(99)["TestCards"].AsArray().empty());
    // The references run in a ring: monster 1 has skill 6, its trigger 8 names monster 1 and card
    // 1001, and that card is the same monster again. Card 1002 names a monster that has no row.
    Take(R"(
[TbMonster]
1:imp RaceId=4 Skill1=6 MonsterName=Imp
[TbCard]
1001 CardMonster=imp
1002 CardMonster=x
[TBMonsterSkill]
6 Buffs=[3] TriggerId=8
[TbTrigger]
8 TriggerMonster=imp TriggerCard=1001
[TbBuff]
3 Buffs=[3 4] BuffType=ChangeCard
)");
    // Copied, because the dump is a temporary that ends with this statement; ability and buff
    // below refer into this copy.
    const Json card = tools::DumpCards(4)["TestCards"].AsArray().at(0);
    const Json& ability = card["TestMonsterSkills"].AsArray().at(0);
    // The card has no name of its own here: it gets that of its monster, so both come to Imp.
    for (const char* whose : {"TriggerMonsterName", "TriggerCardName"}) {
        EXPECT_EQ(ability["TestTrigger"][whose].AsText(), "Imp") << whose;
    }
    const Json& buff = ability["TestBuffs"].AsArray().at(0);
    EXPECT_EQ(buff["BuffType"].AsText(), "ChangeCard");
    // Inner buffs are written by id and not opened again, which stops buff 3 from containing
    // itself forever. Buff 4 has no row, and a text with its id stands in for the name.
    EXPECT_EQ(buff["TestBuffs"].Write(), R"([{"BuffId":3},{"BuffId":4,"BuffName":"没有配4"}])");
}
