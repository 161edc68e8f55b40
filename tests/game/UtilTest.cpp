/*
 * Tests the small helpers of the game one by one: lists, enums, records, numbers and texts,
 * colours, config lookups, forms and animations. What helpers complain about in the log is caught
 * by the fixture, and many tests check it together with the result, because a helper often reports
 * a problem and returns a fallback instead of throwing. Tests that need rows bring their own
 * tables through UseTables before the first lookup; those that open forms call AddFormGroups
 * first.
 */
#include <gmock/gmock.h>

#include <limits>

#include "boot/forms/UIExtension.h"
#include "config/ConfigComponent.h"
#include "config/MakeTables.h"
#include "config/tables/ItemTables.h"
#include "config/tables/RuleTables.h"
#include "engine/core/Application.h"
#include "engine/motion/Clip.h"
#include "engine/text/LocalizationComponent.h"
#include "engine/ui/DrawOrder.h"
#include "engine/ui/Label.h"
#include "engine/ui/Remote.h"
#include "engine/ui/UIComponent.h"
#include "game/Game.h"
#include "game/base/CampType.h"
#include "game/battle/round/BattleReportUtil.h"
#include "game/data/DataContainer.h"
#include "game/util/ConfigBranches.h"
#include "game/util/Lookups.h"
#include "game/util/Records.h"
#include "game/util/Texts.h"
#include "game/util/Util.h"
#include "game/util/UtilsExtension.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "runtime/time/TimeUtils.h"
#include "support/Logged.h"

using namespace game;
using engine::Color;
using engine::Object;
using runtime::GameEntry;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

class UtilTest : public testing::Test {
protected:
    // Puts tables made from the source in place of the current ones. The texts are parsed last,
    // when both the new tables and the language are set.
    void UseTables(std::string_view source) {
        auto& config = engine::Get<config::ConfigComponent>();
        config.Tables = MakeTables(source);
        GameEntry::Localization().Language = engine::Language::English;
        config.LocalizationParseData();
    }
    void AddFormGroups() { GameEntry::ResetUIFormHelper(); }
    // Hands over what was logged and starts afresh, so each check sees just what came since the
    // one before.
    std::vector<std::string> Problems() { return std::exchange(problems, {}); }

    engine::Application app{{}};
    // Has to be declared before logged, which holds a reference to it: members are built in this
    // order and destroyed in the reverse one.
    std::vector<std::string> problems;
    tests::Logged logged{problems};
};

using Ints = std::vector<int>;

}  // namespace

TEST_F(UtilTest, ListsAreMergedAndThinned) {
    // The first appearance of a value keeps its place: 3 and 1 from the first list, then 2.
    EXPECT_THAT(Util::MergedAndDistinctList<int>({3, 1, 3}, {2, 1}), ElementsAre(3, 1, 2));

    std::vector<std::string> list{"a", "b", "c", "d"};
    Ints places{1, 9, 3, -1};
    // The places are sorted from high to low in the caller's own list, so that removing one
    // element doesn't shift those still to go. "d" at 3 goes before "b" at 1, while 9 and -1 are
    // outside the list and are passed over.
    EXPECT_THAT(Util::RemoveElementByListIndex(list, places), ElementsAre("d", "b"));
    EXPECT_THAT(list, ElementsAre("a", "c"));
    EXPECT_THAT(places, ElementsAre(9, 3, 1, -1));

    Ints numbers{1, 2, 1, 3};
    // A value takes away one element, not all that are equal: of the two 1s the second stays. The
    // 4 isn't there and changes nothing.
    EXPECT_THAT(Util::RemoveElementByListValue(numbers, {1, 3, 4}), ElementsAre(2, 1));

    // Where both have the key the values are added, 1 + 2 = 3 for "x".
    const auto sums = Util::GetNewUnionDict({{"x", 1.0f}}, {{"x", 2.0f}, {"y", 3.0f}});
    EXPECT_EQ(Util::DictionaryToString(sums), R"({"x":3.0,"y":3.0})");
    EXPECT_THAT(Util::MergedAndDistinctHashSet<std::set<int>>({1, 2}, {2, 3}), ElementsAre(1, 2, 3));
    EXPECT_EQ(Util::Clamp(7, 1, 5), 5);
    // With the bounds the wrong way round the lower one wins. std::clamp would be undefined for
    // such bounds.
    EXPECT_EQ(Util::Clamp(7, 9, 5), 9);
}

TEST_F(UtilTest, MembersOfEnumsAreFoundByNameAndValue) {
    EXPECT_EQ(Util::GetEnumName(CampType::Player), "Player");
    EXPECT_EQ(Util::GetEnumName(static_cast<CampType>(9)), "");
    EXPECT_EQ(Util::GetEnumValue<CampType>("Player"), CampType::Player);
    EXPECT_THAT(problems, IsEmpty());
    // Case matters. A name that isn't found gives None and a line in the log.
    EXPECT_EQ(Util::GetEnumValue<CampType>("player"), CampType::None);
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("Enum.TryParse failed, name: player")));
}

// Made to be awkward to read by numbers: 10 is declared before 2, numbers are missing on either
// side, one name begins like another but holds text, and Power has no number.
struct Ability {
    RECORD(Ability);
    FIELD(int, Skill10, 10);
    FIELD(int, Skill2, 2);
    FIELD(std::string, SkillDesc2, "second");
    FIELD(int, Level2, 5);
    FIELD(int, Level3, 6);
    FIELD(float, Power);
};

TEST_F(UtilTest, FieldsAreReadByTheirNumbers) {
    const Ability ability;
    // Sorted by number, not by declaration or as text, either of which would put 10 before 2.
    // SkillDesc2 doesn't belong here, since "Desc2" after the prefix is no number.
    EXPECT_THAT(Util::GetContinuousProperty<int>(ability, "Skill"), ElementsAre(2, 10));
    EXPECT_THAT(Util::GetContinuousProperty<int>(ability, ""), IsEmpty());
    using Two = std::tuple<std::optional<int>, std::optional<int>>;
    // Fields are joined by their number: 2 has both, 3 just a level and 10 just a skill. The
    // missing half is an empty optional, so the row isn't lost.
    const auto pairs = Util::GetContinuousProperty<int, int>(ability, "Skill", "Level");
    EXPECT_THAT(pairs, ElementsAre(Two{2, 5}, Two{std::nullopt, 6}, Two{10, std::nullopt}));
    // The prefixes may come in any order, each with its own type; the numbers 2, 3 and 10 make
    // three rows.
    const auto triples = Util::GetContinuousProperty<int, std::string, int>(ability, "Level", "SkillDesc", "Skill");
    ASSERT_EQ(triples.size(), 3u);
    EXPECT_EQ(triples[0], std::tuple(5, "second", 2));
    EXPECT_THROW(Util::GetContinuousProperty<int>(ability, "SkillDesc"), engine::Error) << "a text";
}

TEST_F(UtilTest, CopiesShareOnlyWhatCantBeCopied) {
    struct Figure {
        // The copy is one higher than the original, which proves that it came from Clone and not
        // from a plain copy.
        std::shared_ptr<Figure> Clone() const { return std::make_shared<Figure>(Figure{height + 1}); }
        int height = 0;
    };
    const std::map<int, std::shared_ptr<Figure>> figures{{1, std::make_shared<Figure>()}, {2, nullptr}};
    const auto copies = Util::Clone(figures);
    EXPECT_EQ(copies.at(1)->height, 1);
    EXPECT_EQ(copies.at(2), nullptr);

    const auto ability = std::make_shared<Ability>();
    ability->Skill2 = 7;
    // A record can be copied field by field: a new object with the changed value in it.
    const auto other = Util::DeepCopyItem(ability);
    EXPECT_NE(other, ability);
    EXPECT_EQ(other->Skill2, 7);
    EXPECT_THAT(problems, IsEmpty());

    const auto word = std::make_shared<std::string>("word");
    // A string has no Clone and is no record, so the same pointer comes back, with a line in the
    // log.
    EXPECT_EQ(Util::DeepCopyItem(word), word);
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("Failed to deep copy object of type ")));

    const std::map<int, engine::Ref<Object>> places{{1, &Object::Create("place")}, {2, nullptr}};
    // Objects of the engine stay shared as well. There is one complaint for two entries, as the
    // null one has nothing to copy.
    EXPECT_EQ(Util::Clone(places), places);
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("object of type Object cannot be deep copied automatically")));
    EXPECT_FALSE(Util::NoNull(std::vector{places.at(1), places.at(2)}));
    EXPECT_TRUE(Util::None(places.at(2)) && Util::Some(places.at(1)));
}

TEST_F(UtilTest, NumbersBecomeWords) {
    // Shortening starts above 10000, so 10000 itself is written out, and the rest is cut off, not
    // rounded: 25000 gives 2万. Negative amounts are written out, even one too large for an int.
    for (const auto& [amount, text] :
         {std::pair(2.5e8f, "2亿"), {25000, "2万"}, {10000, "10000"}, {9999.5f, "9999.5"}, {-3e9f, "-3000000000"}}) {
        EXPECT_EQ(Util::FormatInt(amount), text);
    }
    // Pins the wording as the game has it: the zero at the end of 10 is spoken, the one inside 305
    // is left out, and a negative number has no words.
    for (const auto& [number, text] : {std::pair(0, "零"),
                                       {-3, ""},
                                       {10, "一十零"},
                                       {305, "三百五"},
                                       {12345, "一万二千三百四十五"},
                                       {2147483647, "二十一亿四千七百四十八万三千六百四十七"}}) {
        EXPECT_EQ(Util::NumberToChinese(number), text);
    }
    // 0.125 and 0.375 are exact in binary and so lie right in the middle. Both go to the even
    // digit, down to 0.12 and up to 0.38.
    for (const auto& [number, rounded] : {std::pair(0.125f, 0.12f), {0.375f, 0.38f}, {-1.239f, -1.24f}, {3, 3}}) {
        EXPECT_EQ(Util::KeepTwoDecimalFloat(number), rounded);
    }
}

TEST_F(UtilTest, FractionsAreAChanceOfOneMore) {
    int sum = 0;
    for (int i = 0; i < 1000; ++i) sum += Util::GetAmountByFloat(2.25f);
    // 2.25 gives 2, or 3 with a chance of a quarter, so a thousand draws add up to about 2250.
    // Their spread is near 14, which makes a miss by more than 100 practically impossible.
    EXPECT_NEAR(sum, 2250, 100);
    constexpr float Endless = std::numeric_limits<float>::infinity();
    // Whole amounts get nothing by chance, and -2.5 loses its fraction. Infinity and NaN need
    // cases of their own, since converting them straight to int is undefined in C++.
    for (const auto& [amount, whole] : {std::pair(4.0f, 4),
                                        {-2.5f, -2},
                                        {Endless, std::numeric_limits<int>::max()},
                                        {-Endless, std::numeric_limits<int>::min()},
                                        {std::numeric_limits<float>::quiet_NaN(), 0}}) {
        EXPECT_EQ(Util::GetAmountByFloat(amount), whole) << amount;
    }
}

TEST_F(UtilTest, TextsAreTakenApartAndMarked) {
    // Whatever isn't a digit separates numbers, a minus and a Chinese comma included, so "-3" is
    // read as 3. A number too large for an int stops at the largest one.
    for (const auto& [text, numbers] : {std::pair("", Ints{}),
                                        {"no digits", Ints{}},
                                        {"12ab-3，04", Ints{12, 3, 4}},
                                        {"99999999999 1", Ints{std::numeric_limits<int>::max(), 1}}}) {
        EXPECT_EQ(Util::StringToIntArray(text), numbers) << text;
    }
    EXPECT_EQ(Util::ShowTextByCondition(5, true, "2FFA38", "FF402C"), "<#2FFA38>5</color>");
    EXPECT_EQ(Util::ShowTextByCondition("five", false, "2FFA38", "FF402C"), "<#FF402C>five</color>");

    GameEntry::Localization().Language = engine::Language::ChineseSimplified;
    // In Chinese a blank becomes a narrow space, and the text is kept on one line. English is left
    // alone, as it has to break at its blanks.
    EXPECT_EQ(Util::GetStringByLocalization("两 张"), "<nobr>两<space=2>张</nobr>");
    GameEntry::Localization().Language = engine::Language::English;
    EXPECT_EQ(Util::GetStringByLocalization("two cards"), "two cards");

    // Just a whole JSON object passes; an array, a broken text and an empty one don't.
    for (const auto& [text, isObject] :
         {std::pair("{}", true), {R"({"a":1})", true}, {"[1]", false}, {"{", false}, {"", false}}) {
        EXPECT_EQ(Util::IsServerNormalDataStr(text), isObject) << text;
    }
}

TEST_F(UtilTest, JsonGetsLinesForTheLog) {
    // Each bracket and comma ends a line, and the depth gives the tabs. An empty object still gets
    // a line of its own, holding nothing but tabs.
    EXPECT_EQ(Util::JsonStringFormat(R"({"a":1,"b":[2,3],"c":{}})"),
              "{\n\t\"a\":1,\n\t\"b\":[\n\t\t2,\n\t\t3\n\t],\n\t\"c\":{\n\t\t\n\t}\n\t\n}\n");
    // The depth doesn't go below zero, so stray closing brackets stand at the left edge.
    EXPECT_EQ(Util::JsonStringFormat("]}"), "\n]\n\n}\n") << "brackets that nothing opened";
    std::string longest = "[1,2]";
    // Five characters and 7995 more make 8000, which are still formatted; one further and the text
    // comes back as it was. The character takes three bytes in UTF-8, so this also shows that
    // bytes aren't what is counted.
    for (int i = 0; i < 7995; ++i) longest += "牌";
    EXPECT_NE(Util::JsonStringFormat(longest), longest);
    longest += "牌";
    EXPECT_EQ(Util::JsonStringFormat(longest), longest);
}

TEST_F(UtilTest, StopWordsAreWholeTexts) {
    // Before the words are loaded nothing is stopped. Afterwards a text has to be a stop word as a
    // whole; one that merely contains it passes.
    EXPECT_FALSE(Util::CheckStopWords("cheatbot"));
    Util::SetStopWordsDic();
    for (const auto& [text, isStopped] :
         {std::pair("cheatbot", true), {"外挂", true}, {"loser", true}, {"my cheatbot", false}, {"", false}}) {
        EXPECT_EQ(Util::CheckStopWords(text), isStopped) << text;
    }
}

TEST_F(UtilTest, TimeStampsAreDatesInBeijing) {
    // Times are eight hours ahead of UTC, so 0 is eight in the morning. The second value is the
    // last second of the year 9999 there; one more can't be written as a date, is logged once, and
    // the present time stands in for it.
    const TimeStampConverter start(0), last(253402271999), later(253402272000);
    EXPECT_EQ(start.Time(), (runtime::DateTime{1970, 1, 1, 8}));
    EXPECT_EQ(last.Time(), (runtime::DateTime{9999, 12, 31, 23, 59, 59}));
    EXPECT_EQ(Problems().size(), 1u);
    EXPECT_EQ(later.Year(), runtime::TimeUtils::NowLocalTime().year);
}

TEST_F(UtilTest, CallbacksWaitForTheirFrame) {
    std::vector<std::string> calls;
    // A wait of 0 calls back before the function returns; a wait of 2 does so during the second
    // frame. The empty callback must be bearable when its frame comes.
    Util::DelayExecuteWithFrame(2, engine::On([&] { calls.push_back("later"); }));
    Util::DelayExecuteWithFrame(0, engine::On([&] { calls.push_back("now"); }));
    Util::DelayExecuteWithFrame(1, {});
    EXPECT_THAT(calls, ElementsAre("now"));
    app.Frame();
    EXPECT_THAT(calls, ElementsAre("now"));
    app.Frame();
    EXPECT_THAT(calls, ElementsAre("now", "later"));
}

TEST_F(UtilTest, RowsHaveNamesAndColours) {
    // The rows lead from one to another: card 1 names the monster imp, potion 3 has rank 2, and
    // the items point to a potion, a card, a skill and to a relic that isn't in the tables.
    UseTables(R"(
[TbLanguage_Config]
20010 "Potion | 药水"
[TbMonster: MonsterId]
7:imp "Imp | 捣蛋鬼"
[TBMonsterSkill: NameId]
4 "Hot Air | 使劲吹"
[TbCard: CardSet CardRank CardMonster]
1 1 5 imp
2 1 2 -
[TBPotion: Rank]
3 2
[TBItem: ItemType ReferenceId1]
1 Potion 3
2 Card   1
3 Skill  4
4 Remains 99
[TBEntity: AssetName]
8 Arrow
[TbBuff: BulletEffect]
1 8
2 -
)");
    const config::Tables& tables = Tables();
    EXPECT_EQ(Util::MonsterNameByCardId(1), "Imp");
    EXPECT_EQ(Util::MonsterNameByCardId(99), "");
    EXPECT_EQ(Util::MonsterSkillNameById(4), "Hot Air");
    EXPECT_THAT(Problems(), IsEmpty());
    config::CardData_Config card;
    card.Id = 12;
    // In a row made by hand the monster is a number in a text. "imp" can't be read as one, and 70
    // can but has no row; the two are reported differently, and both give an empty name.
    for (const auto& [creature, problem] : {std::pair("imp", "MonsterData_Config:monsterId imp is invalid"),
                                            {"70", "MonsterData_Config:card id 12 monsterId 70 is not exist"}}) {
        card.CardMonster = creature;
        EXPECT_EQ(Util::MonsterNameByCardDataConfig(&card), "");
        EXPECT_THAT(Problems(), ElementsAre(HasSubstr(problem)));
    }

    // An item takes the colour of what it stands for: item 1 of potion 3 with rank 2, item 2 of
    // card 1 with rank 5. A skill counts as rank 1. No item is bearable and gives the default
    // colour, while a reference to a missing relic throws.
    const auto colorOf = [&](int item) { return Util::GetQualityColorByItem(tables.TBItem->GetOrDefault(item)); };
    EXPECT_EQ(colorOf(1), Util::GetQualityColorByRank(2));
    EXPECT_EQ(colorOf(2), Util::GetQualityColorByRank(5));
    EXPECT_EQ(colorOf(3), Util::GetQualityColorByRank(1));
    EXPECT_EQ(colorOf(9), Color{}) << "no item";
    EXPECT_THROW(colorOf(4), engine::Error) << "no such relic";

    using enum config::ItemType;
    for (const auto& [type, name] : {std::pair(Potion, "Potion"), {Remains, "Remains"}, {Skill, "??"}}) {
        EXPECT_EQ(UtilsExtension::GetTypeName(type), name);
    }

    const auto* shoots = tables.TbBuff->GetOrDefault(1);
    const auto* plain = tables.TbBuff->GetOrDefault(2);
    // A bullet in the row goes before the kind: the first buff flies as Arrow, though asked for as
    // Coin. Without one the kind decides, and some kinds have nothing to show. No buff gives no
    // path.
    for (const auto& [buff, kind, file] : {std::tuple(shoots, EBuffCustomType::Coin, "/EntityPrefabs/Arrow.prefab"),
                                           {plain, EBuffCustomType::Damage, "/UIEffect/SoldierExcuteDamage.prefab"},
                                           {plain, EBuffCustomType::AttackDown, ""},
                                           {nullptr, EBuffCustomType::Damage, ""}}) {
        const std::string path = Util::GetSoldierFlyEffectAssetName(buff, kind);
        // Any path ends with an empty text, so the second half is needed to make sure that nothing
        // was expected and nothing came.
        EXPECT_TRUE(path.ends_with(file) && path.empty() == std::string(file).empty()) << path;
    }
}

TEST_F(UtilTest, ColoursFollowRanksRampsAndNames) {
    constexpr Color White, Yellow{1, 0.92156863f, 0.015686275f};
    // Ranks outside 1 to 6 fall back to white.
    for (const auto& [rank, color] :
         {std::pair(0, White), {1, Color{0.8f, 0.8f, 0.8f}}, {6, Color{1, 0.2509804f, 0.172549f}}, {7, White}}) {
        EXPECT_EQ(Util::GetQualityColorByRank(rank), color) << rank;
    }
    // The ramp goes by way of yellow at a half, and values beyond its ends stay at green or red.
    for (const auto& [t, color] : {std::pair(-1.0f, Color{0, 1, 0}),
                                   {0, Color{0, 1, 0}},
                                   {0.5f, Yellow},
                                   {1, Color{1, 0, 0}},
                                   {7, Color{1, 0, 0}}}) {
        EXPECT_EQ(Util::ColorLerpFromGreenToRed(t), color) << t;
    }
    // No text means white, but a text that is no colour gives one that can't be seen at all.
    for (const auto& [text, color] : {std::pair("", White), {"344A28", Color::Hex(0x344A28)}, {"no", {0, 0, 0, 0}}}) {
        EXPECT_EQ(Util::GetColorByString(text), color) << text;
    }
    EXPECT_EQ(Util::GetEnumColor("CardFront2"), Color::Hex(0x344A28));
    EXPECT_THAT(Problems(), IsEmpty());
    // An unknown name gets a fallback colour and a line in the log; so does a camp without a
    // colour of its own, which makes two.
    EXPECT_EQ(Util::GetEnumColor("CardFront9"), Color::Hex(0x501D26));
    EXPECT_EQ(Util::GetDescriptionColor(CampType::Npc), White);
    EXPECT_EQ(Problems().size(), 2u);
}

TEST_F(UtilTest, ReportsAreReadOnce) {
    // The list is static and outlives a test, so it is emptied before anything is expected of it.
    BattleReportUtil::ClearReport();
    EXPECT_EQ(BattleReportUtil::GetReportStr(), "战报:\n");
    BattleReportUtil::AddBattleReport("Imp strikes");
    BattleReportUtil::AddBattleReport("Bellows falls");
    EXPECT_EQ(BattleReportUtil::LogAndClearReport(), "战报:\nImp strikes\nBellows falls\n");
    EXPECT_THAT(BattleReportUtil::reportList, IsEmpty());
}

TEST_F(UtilTest, TablesOfThisBuildAreInUse) {
    UseTables(R"(
[TbHero: IfPvp]
1 0
2 1
[TbHeroDataReview: IfPvp]
3 0
[TbCardUnlock: UnlockHeroLevel]
"5" 2
[TbCardUnlockReview: UnlockHeroLevel]
"6" 2
)");
    const auto& heroes = Hero_ConfigBranch::Instance();
    // The review tables are filled as well, to show that they are left aside: hero 3 and unlock
    // "6" stand just there and aren't found. Heroes for PvP stay in the full list.
    EXPECT_THAT(IdsOf(heroes.GetAllHeroList()), ElementsAre(1, 2));
    EXPECT_EQ(heroes.GetOrDefault(2)->IfPvp, 1);
    EXPECT_EQ(heroes.GetOrDefault(3), nullptr);
    EXPECT_EQ(CardUnlock_ConfigBranch::Instance().GetOrDefault("5")->UnlockHeroLevel, 2);
    EXPECT_EQ(CardUnlock_ConfigBranch::Get("6"), nullptr);
}

TEST_F(UtilTest, ObjectsAreFoundAboveOthers) {
    struct Mark : engine::Component {};
    Object &top = Object::Create("top"), &middle = Object::Create("middle", &top),
           &low = Object::Create("low", &middle);
    Mark& mark = top.Add<Mark>();
    low.Add<Mark>();
    // The search starts above the object: low has a Mark of its own, yet the one of top is found,
    // two steps up.
    EXPECT_EQ(UtilsExtension::GetFromParent<Mark>(low), &mark);
    EXPECT_FALSE(UtilsExtension::ExistParent<Mark>(top)) << "only its own";
}

TEST_F(UtilTest, PlayersHearWhatCodesMean) {
    AddFormGroups();
    UseTables(R"(
[TbCode: Code]
999 "Wrong password. | 密码错误"
)");
    Util::ToastByCode(999, true);
    // The form appears with the next frame, not within the call.
    app.Frame();
    EXPECT_EQ(engine::Remote::Read("UITipsForm"), "Wrong password.");
    EXPECT_THAT(Problems(), IsEmpty());
    // A code without a row is logged instead of shown.
    Util::ToastByCode(5);
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("找不到codeid, code:5")));
}

TEST_F(UtilTest, NodesOpenTheirShop) {
    AddFormGroups();
    UseTables(R"(
[TBShop: SoldItem]
1 1
2 2)");
    // With no node chosen there is no shop: -1 comes back, and the waiting version is done at
    // once.
    EXPECT_EQ(UtilsExtension::OpenShop(), -1);
    EXPECT_TRUE(UtilsExtension::OpenShopAsync().Done());
    config::Mainline_Config node;
    game::Way().SelectedMainlineConfig = &node;
    for (const auto& [shop, form] :
         {std::pair(1, runtime::EUIFormId::UIShopForm), {2, runtime::EUIFormId::UICardRemoveOrComposeForm}}) {
        // The chosen node is held by pointer, so changing its type here is enough. What the shop
        // sells decides which form opens.
        node.TypeId = shop;
        EXPECT_GT(UtilsExtension::OpenShop(), 0);
        EXPECT_TRUE(GameEntry::UI().IsLoadingUIForm(runtime::UIExtension::GetAssetNameByUiFormId(form))) << shop;
    }
}

TEST_F(UtilTest, TextsStandInTheWorld) {
    Object& text = Util::Create3dText("Title", "Ahoy", {1, 2, 0}, 0.5f, Color{1, 0, 0, 1});
    // The object is named after the text it shows, not after "Title".
    EXPECT_EQ(text.Name(), "text_Ahoy");
    EXPECT_EQ(text.Position(), engine::Vector3(1, 2, 0));
    EXPECT_EQ(text.Scale().x, 0.5f);
    EXPECT_THAT(engine::DrawOrder(true).Shown(), ElementsAre(text.GetInChildren<engine::Label>()));
}

TEST_F(UtilTest, AnUprightScreenHasRoomOnAWideOne) {
    float scale = 0;
    // The scale comes back through the argument. The full height of 1080 is used, and the width
    // follows from the shape of the upright screen.
    const engine::Vector2 size = Util::GetAdaptiveSize(scale);
    EXPECT_FLOAT_EQ(size.y, 1080);
    EXPECT_NEAR(size.x, 607.2f, 0.1f);
    EXPECT_NEAR(scale, 0.81f, 0.001f);
}

TEST_F(UtilTest, ClipsAreWaitedFor) {
    auto& animator = Object::Create("figure").Add<engine::Animator>(engine::AnimationController::Parse("figure.xml", R"(
<animations name="Figure" idle="rest">
    <clip name="rest" length="10" loops="yes"/>
    <clip name="birth" length="1"/>
</animations>)"));
    // Counts the frames until the wait is over, with an end at 1000 in case it never is. Timeouts
    // are given in seconds, and a frame here is a sixtieth of one.
    const auto framesOf = [&](const char* clip, float timeout) {
        const auto wait = UtilsExtension::WaitForAnimationToFinish(&animator, clip, 0.95f, timeout);
        int frames = 0;
        for (; !wait.Done() && frames < 1000; ++frames) app.Frame();
        return frames;
    };
    app.Frame();
    // 0.95 of a clip of one second is 57 frames.
    EXPECT_NEAR(framesOf("birth", 5), 57, 2);
    EXPECT_NEAR(framesOf("birth", 5), 57, 2) << "the end of the first one doesn't count";
    EXPECT_THAT(Problems(), IsEmpty());
    // Half a second is 30 frames, well before the clip has reached its 57, so the timeout ends the
    // wait and is logged.
    EXPECT_NEAR(framesOf("birth", 0.5f), 32, 2);
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("Animation timeout.")));
    // Another clip plays first, so that the wait below starts from one it isn't asking for.
    animator.Play("rest");
    app.Frame();
    EXPECT_NEAR(framesOf("no such clip", 0.5f), 92, 3) << "a second for its begin, and half of one for its end";
    EXPECT_EQ(Problems().size(), 2u);

    // The clip lasts ten seconds and would keep the wait going for long, so it is the end of the
    // figure that ends it.
    const auto wait = UtilsExtension::WaitForAnimationToFinish(&animator, "rest", 0.95f, 5);
    app.Frame();
    EXPECT_FALSE(wait.Done());
    animator.Owner().Destroy();
    app.Frame();
    EXPECT_TRUE(wait.Done()) << "who is gone moves no more";
}
