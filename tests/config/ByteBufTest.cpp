#include "config/ByteBuf.h"

#include <gmock/gmock.h>

#include "config/tables/CardTables.h"
#include "config/tables/PvpTables.h"
#include "config/tables/RuleTables.h"

using namespace config;
using testing::ElementsAre;
using Bytes = std::vector<std::uint8_t>;

TEST(ByteBufTest, WritesTheShortestFormAndReadsItBack) {
    const std::pair<int, Bytes> cases[] = {
        {0, {0}},
        {127, {0x7F}},
        {128, {0x80, 0x80}},
        {300, {0x81, 0x2C}},
        {16383, {0xBF, 0xFF}},
        {16384, {0xC0, 0x40, 0}},
        {2097151, {0xDF, 0xFF, 0xFF}},
        {2097152, {0xE0, 0x20, 0, 0}},
        {268435455, {0xEF, 0xFF, 0xFF, 0xFF}},
        {268435456, {0xF0, 0x10, 0, 0, 0}},
        {-1, {0xF0, 0xFF, 0xFF, 0xFF, 0xFF}},
    };
    for (const auto& [value, bytes] : cases) {
        ByteBuf buf;
        buf.WriteInt(value);
        EXPECT_EQ(buf.Bytes, bytes) << value;
        EXPECT_EQ(buf.ReadInt(), value);
        EXPECT_EQ(buf.Size(), 0);
    }
    EXPECT_EQ(ByteBuf({0x80, 5}).ReadInt(), 5);
    EXPECT_EQ(ByteBuf({0xF7, 0, 0, 0, 5}).ReadInt(), 5);
}

TEST(ByteBufTest, KeepsTheOtherTypes) {
    ByteBuf buf;
    buf.WriteFloat(1.5f);
    buf.WriteFloat(-2);
    buf.WriteString("abc");
    buf.WriteBool(true);
    EXPECT_EQ(buf.Bytes, (Bytes{0, 0, 0xC0, 0x3F, 0, 0, 0, 0xC0, 3, 0x61, 0x62, 0x63, 1}));
    EXPECT_EQ(buf.ReadFloat(), 1.5f);
    EXPECT_EQ(buf.ReadFloat(), -2);
    EXPECT_EQ(buf.ReadString(), "abc");
    EXPECT_TRUE(buf.ReadBool());
    EXPECT_TRUE(ByteBuf({2}).ReadBool());
    EXPECT_EQ(ByteBuf({2, 'a', 0xC0}).ReadString(), "a\xEF\xBF\xBD");
}

TEST(ByteBufTest, EndsEarlyWithAnError) {
    const std::pair<Bytes, std::function<void(ByteBuf&)>> cases[] = {
        {{}, [](ByteBuf& buf) { buf.ReadInt(); }},
        {{0xC0, 1}, [](ByteBuf& buf) { buf.ReadInt(); }},
        {{1, 2, 3}, [](ByteBuf& buf) { buf.ReadFloat(); }},
        {{5, 'a', 'b', 'c', 'd'}, [](ByteBuf& buf) { buf.ReadString(); }},
        {{0xF0, 0xFF, 0xFF, 0xFF, 0xFF},
         [](ByteBuf& buf) {
             std::vector<int> list;
             buf.Read(engine::TypeOf<std::vector<int>>(), &list);
         }},
    };
    for (const auto& [bytes, read] : cases) {
        ByteBuf buf(bytes);
        EXPECT_THROW(read(buf), SerializationError) << testing::PrintToString(bytes);
    }
    ByteBuf damaged({0x83, 0xE8, 7, 8, 9});  // says 1000 items
    std::vector<int> list;
    damaged.Read(engine::TypeOf<std::vector<int>>(), &list);
    EXPECT_THAT(list, ElementsAre(7, 8, 9));
}

TEST(TableTest, RefusesDamagedFiles) {
    const auto rows = [](int count, std::initializer_list<int> ids) {
        ByteBuf buf;
        buf.WriteSize(count);
        for (const int id : ids) {
            const BaseCard_Config row{id, id, 2, 3};
            buf.Write(engine::TypeOf<BaseCard_Config>(), &row);
        }
        return buf;
    };
    ByteBuf good = rows(2, {7, 8, 9});
    const TBBaseCard table(good);
    EXPECT_EQ(table.Count(), 2u);
    EXPECT_EQ(table.Get(8).BaseAttack, 2);
    EXPECT_EQ(table.GetOrDefault(9), nullptr);
    EXPECT_THROW(table[9], engine::Error);

    ByteBuf cut = rows(3, {7, 8}), twice = rows(2, {7, 7}), empty, none = rows(0, {}), negative = rows(-3, {});
    EXPECT_THROW(TBBaseCard{cut}, SerializationError);
    EXPECT_THROW(TBBaseCard{twice}, engine::Error);
    EXPECT_THROW(TBBaseCard{empty}, SerializationError);
    EXPECT_EQ(TBBaseCard(none).Count(), 0u);
    EXPECT_EQ(TBBaseCard(negative).Count(), 0u);
}

TEST(RowTest, ReadsAsOneLine) {
    Tutor_Config step;
    step.Id = 3, step.Mainline = 1, step.Step = 2, step.TitleId = 40, step.TextId = 41;
    EXPECT_EQ(step.ToString(), "{ Id:3,Mainline:1,Step:2,TitleId:40,TextId:41,}");
    EXPECT_EQ((Effects_Config{.Id = 1, .EffectType = EffectType::Peek, .Buffs = {4, 5}}.ToString()),
              "{ Id:1,DescId:0,EffectName:,EffectType:Peek,TargetType1:None,TargetRange1:None,TargetAmount1:0,"
              "TargetSelect1:None,TargetType2:None,TargetRange2:None,TargetAmount2:0,TargetSelect2:None,CardId:0,"
              "Buffs:[4,5],AttributeAmount1:0,}");
}

// The order of the columns is the file format. It is spelled out where a change could go unseen.
TEST(RowTest, HasItsColumnsInFileOrder) {
    const auto names = [](const engine::RecordType& type) {
        std::vector<std::string> names;
        for (const auto& field : type.Fields()) names.push_back(field.name);
        return names;
    };
    EXPECT_THAT(names(engine::RecordTypeOf<CardUnlock_review_Config>()),
                ElementsAre("Id", "CardSet", "UnlockPvpLevel", "UnlockMainline", "UnlockAdvanced", "StoreId", "Name",
                            "UnlockHeroId", "UnlockHeroLevel"));
    EXPECT_THAT(names(engine::RecordTypeOf<CardData_Config>()),
                ElementsAre("Id", "CardFace", "CardPoint", "CardCount", "CardSet", "CardRank", "CardMonster", "DescId",
                            "Desc", "PalmingTag", "CardSkill1", "SkillName", "CardSkill2", "SkillName2"));
}
