/*
 * Checks which rewards the loot pools offer and how likely they are, using a run of hero 1 and a
 * few pools added to the tables. Util::GetLootPools picks the rows that are open to the run at the
 * moment of the call, RaceCardFilter takes out the cards of foreign troupes, and weights decide
 * the draw. Cases therefore change the run, by adding items, skills, experience or a pass, and
 * then ask again. The last case is of another kind and holds the item numbers against a fixed
 * list.
 */
#include <gmock/gmock.h>

#include <iterator>
#include <map>
#include <set>
#include <sstream>

#include <fmt/format.h>
#include <fmt/ranges.h>

#include "config/Tables.h"
#include "config/tables/CardTables.h"
#include "config/tables/ItemTables.h"
#include "config/tables/SkillTables.h"
#include "engine/core/Log.h"
#include "game/Game.h"
#include "game/road/AwardChooseFormParams.h"
#include "game/road/BattleResultFormData.h"
#include "game/util/Lookups.h"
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
        // Experience, packs or skills saved by an earlier case would change what the pools offer
        // here.
        runtime::LocalDataSaveUtil::DeleteAllData();
        // The items of pool 901 stand for different reasons to be offered or left out: 9501 and
        // 9502 are two faces of one ace, 9503 belongs to a foreign troupe, 9504 may be had once,
        // 9506 is a relic that he has from the start, and 9509 is no boss's skill. Pool 902 holds
        // one card behind four packs, of which 904 has no row in TbCardUnlock.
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
    // Closes the scene while the log and its list are still there. Both are declared after it and
    // would be destroyed first.
    ~LootTest() override { duel.reset(); }

    // Keeps the order of the rows, which the cases compare along with the ids.
    static std::vector<int> Items(const Util::LootRows& rows) {
        std::vector<int> ids;
        for (const auto* row : rows) ids.push_back(row->ItemId);
        return ids;
    }
    static std::vector<int> Suiting(int pool) {
        // The filter removes rows from the vector it is given, hence the named copy.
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
    // 9504 is missing because it lacks IsSell. 9502 has it, but is still left out as the other
    // face of 9501.
    EXPECT_THAT(Items(Util::GetLootPoolsByItemType(901, ItemType::Card)), ElementsAre(9501, 9503)) << "what is sold";

    // After this 9504 has reached its MaxNum of 1, the relic is owned and the skill is learned,
    // which leaves the ace and the potion.
    run.AddItemByItemConfigs({&Tables().TBItem->Get(9504), &Tables().TBItem->Get(9505), &Tables().TBItem->Get(9508)});
    EXPECT_THAT(Suiting(901), ElementsAre(9501, 9507));

    for (int i = 0; i < 20; ++i) {
        // Five are asked for, but two suit him, so both turn up in each draw. 9503 isn't among
        // them, which shows that the draw leaves out foreign troupes by itself.
        const auto drawn = Util::GetItemsByPoolId(901, 5);
        EXPECT_EQ(std::set(drawn.begin(), drawn.end()).size(), 2u) << "each once";
    }
    EXPECT_THAT(Util::GetItemsByPoolId(903, 3), IsEmpty()) << "weights of 0";
    EXPECT_THAT(Util::GetItemsByPoolId(999, 3), IsEmpty());
    EXPECT_EQ(Util::GetMonsterSkillExtendType(999), MonsterSkillExtendType::Forget);
    EXPECT_THAT(Util::GetAllDropQueueInMainline(7), IsEmpty());
    // The unknown pool and the unknown skill above get an empty or a default answer in silence.
    // The missing mainline is the one that writes an error.
    EXPECT_THAT(errors, ElementsAre(HasSubstr("UIBattleResultForm:mainlineConfig is null !!")));
}

TEST_F(LootTest, ABossOffersOnlyWhatCanBeTaken) {
    constexpr int Boss = 1216;
    // The spoils and the choice are made once. BossAward then goes by what he has learned at the
    // time of each call, so the same choice gives different answers below.
    const BattleResultFormData spoils(Boss, true);
    const auto choice = spoils.Choice();
    // The indexes further down need all three, so the case ends here if there are fewer.
    ASSERT_THAT(choice->BossSkillAward, SizeIs(3));
    const auto learn = [&](std::size_t trick) {
        game::Run().BossSkillData->AddSkills(choice->BossSkillAward[trick]->ReferenceId1);
    };
    learn(0);
    EXPECT_THAT(spoils.BossAward(*choice), ElementsAre(choice->BossSkillAward[1], choice->BossSkillAward[2]));
    learn(1);
    // With two of the three learned, the last trick isn't offered on its own. Three other items
    // take its place, a relic first.
    const Util::Items others = spoils.BossAward(*choice);
    ASSERT_THAT(others, SizeIs(3)) << "he can't learn a third one";
    EXPECT_EQ(others.front()->ItemType, ItemType::Remains);
}

TEST_F(LootTest, APackOpensWhenItsRuleSays) {
    DataContainer& run = game::Run();
    const auto open = [&] { return Items(Util::GetLootPools(902)); };
    EXPECT_THAT(open(), ElementsAre(9514)) << "without a rule";
    // The hero reaches level 3, which pack 903 asks for, with 600 experience: 599 leave it closed,
    // and one more opens it.
    run.HeroData->AddExp(1, 599, false);
    EXPECT_THAT(open(), ElementsAre(9514));
    run.HeroData->AddExp(1, 1, false);
    EXPECT_THAT(open(), ElementsAre(9513, 9514));
    // A pass with CurrentAdvanced at 1 is enough for the UnlockAdvanced of 2 that pack 902 asks
    // for.
    run.MainLineData->CurrentAdvanced = 1;
    run.HeroData->AddPass();
    EXPECT_THAT(open(), ElementsAre(9512, 9513, 9514));
    // Packs are named by strings here. Other tables may have opened more of them, so further ids
    // are allowed.
    EXPECT_THAT(run.CardSetUnlockData->GetUnlockIds(), testing::IsSupersetOf({"902", "903"}));
    // Pack 901 waits for a PvP level of 2, and nothing in this case raises that.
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
        // Kept under the card that the item refers to, as the numbers below are card ids and not
        // item ids. The true asks for a weight that takes into account what he has.
        weights[card] = Util::GetWeightWithPseudorandom(*row, true);
    }
    EXPECT_EQ(weights.at(1002), 50) << "he has no sparkler";
    // A weight of 50 divided by 3, one more than the two he has, is 16 without its fraction.
    EXPECT_EQ(weights.at(1005), 16) << "two of his cards are soot cats";
    EXPECT_FALSE(weights.contains(1202)) << "shrimps belong to another troupe";

    const auto* potion = Util::GetLootPoolsByItemType(901, ItemType::Potion).front();
    // The weight of 10 is divided by one more than the potions he has, and the fraction is
    // dropped: 10 / 1, 10 / 2 and 10 / 3 give 10, 5 and 3. With false his belongings don't matter,
    // and it stays at 10.
    for (const int weight : {10, 5, 3}) {
        EXPECT_EQ(Util::GetWeightWithPseudorandom(*potion, true), weight);
        EXPECT_EQ(Util::GetWeightWithPseudorandom(*potion, false), 10);
        run.PotionData->AddPotion(Tables().TBItem->Get(9507).ReferenceId1);
    }

    // An empty list or a sum of 0 leaves nothing to draw and gives -1, so callers have to check
    // the result before they use it as an index. With a single weight above 0 there is one
    // outcome, whatever the random number.
    EXPECT_EQ(Util::GetItemIndexByWeightList({}), -1);
    EXPECT_EQ(Util::GetItemIndexByWeightList({0, 0}), -1);
    EXPECT_EQ(Util::GetItemIndexByWeightList({0, 2, 0}), 1);
}

/// Saves know items, cards, relics and potions by these numbers. A new thing gets new ones, and joins this list; where
/// an old number means something else, players would find other things in their pockets.
TEST_F(LootTest, NumbersThatSavesHoldStay) {
    // A number with a colon is the item id at which a row of consecutive ids begins, and each word
    // after it is the next item, written as name=ReferenceId1. So 1011 is the sparkler with card
    // 1002, and 1012 the imp with card 1003. An item that comes after a gap needs a new number
    // with a colon in front of it.
    constexpr const char* Numbers = R"(
1001: matchstick=1011 top_seed=1111 little_chilli=1021 bottle_post=1221 dead_loyal=1321
1011: sparkler=1002 imp=1003 bellows=1004 soot_cat=1005 kettle=1006 sporeling=1102 pricklet=1103 acorn_guard=1104
    snail=1105 vixen=1106 old_stump=1109 shrimp=1202 crab=1203 croaker=1204 inkfish=1205 puffer=1206 eel=1207 boo=1302
    pauper=1303 night_owl=1304 rattle=1305 empty_coat=1306 pit_digger=1309 damp_squib=1022 candle_stub=1023 bunny=1122
    stinker=1123 melon_muncher=1125 goldfish=1222 sleeve_seal=1223 odd_sock=1323 piggy_bank=1325
1101: pearl=1211 duskwing=1311
1111: stoker=1007 anvil=1008 stove_king=1010 hound=1107 honey_bear=1108 finjack=1208 whale=1209 venom_tongue=1307
    scapeghost=1308 fire_sale=1024 hissy_pot=1026 hoarder=1124 two_peas=1126 dragon_king=1228 bad_egg=1322
    dead_duck=1324 dead_weight=1326
1151: sniffles=1025 old_buffalo=1128 unlucky_star=1027 lord_last=1328 all_hands=1225 big_mouth=1224
1161: beanpole=1121
1201: double_bang=1009 oak_dame=1110
1211: white_streak=1210 bone_lady=1310
1221: queen_bee=1127 phoenixish=1028 doctor_tea=1226 mermaid=1227 crybaby=1327
1511: sparkler=5001 imp=5002 bellows=5003 soot_cat=5004 kettle=5005 sporeling=5006 pricklet=5007 acorn_guard=5008
    snail=5009 vixen=5010 old_stump=5011 shrimp=5012 crab=5013 croaker=5014 inkfish=5015 puffer=5016 eel=5017 boo=5018
    pauper=5019 night_owl=5020 rattle=5021 empty_coat=5022 pit_digger=5023 damp_squib=5037 candle_stub=5038 bunny=5039
    stinker=5040 melon_muncher=5041 goldfish=5042 sleeve_seal=5043 odd_sock=5044 piggy_bank=5045
1611: stoker=5024 anvil=5025 stove_king=5026 hound=5027 honey_bear=5028 finjack=5029 whale=5030 venom_tongue=5031
    scapeghost=5032 fire_sale=5046 hissy_pot=5048 hoarder=5050 two_peas=5051 dragon_king=5055 bad_egg=5056
    dead_duck=5057 dead_weight=5058 sniffles=5047 old_buffalo=5052 unlucky_star=5049 lord_last=5059 all_hands=5053
    big_mouth=5054
1701: double_bang=5033 oak_dame=5034 white_streak=5035 bone_lady=5036 queen_bee=5061 phoenixish=5060 doctor_tea=5062
    mermaid=5063 crybaby=5064
3001: drumstick=11 stubborn-nail=12 one-man-show=13 funeral-wreath=14 long-gloves=15 season-ticket=16 thermos=17
    hot-towel=18 consolation-prize=19 rabbits-foot=20 lucky-seven=21 drip-tray=51 wet-floor-sign=52 bowling-ball=53
    water-sleeves=54 condolence-money=55 window-box=56 kitchen-apron=57 sailor-cap=58
3101: back-row-ticket=31 full-house=32 sticky-fingers=33 pepper-tin=34 coal-scuttle=35 matching-socks=61 washboard=62
    singed-eyebrows=65 baked-potato=66
3121: free-refill=63 heavy-purse=64 farewell-tour=67
3201: iron-shirt=41 bigger-bowl=42
3211: opening-bell=43
3221: oilpaper-umbrella=44
3231: headhunters-net=71 overtime-pay=72 glass-heart=73
4001: heart-warmer=1 firewater=2 paper-glue=3 thunder-sheet=4 fresh-paper=5 hand-cream=32 dried-mushrooms=33
4051: strong-tea=11 gold-dust=12 old-milk=31 banana-skin=34 echo-syrup=35 one-gulp=36 bubble-bath=37
4101: costume-trunk=21 bottled-hole=41
5001: raise-the-stakes=2001 double-or-nothing=2002 switcheroo=2003 cut-the-deck=2004 sure-thing=2005 high-card=2006
    wrong-hat=2007 fresh-deck=2008 top-up=2009 fold-in-half=2010 encore=2011 back-yourself=2012
9001: heckler=2 heavy-curtain=3
9101: ticking-egg=81 warm-egg=82 postal-receipt=83 loyalty-card=84 bailiffs-pen=85)";
    // The constructor adds items from this id on, and they don't belong in the list.
    constexpr int FirstOfTheseTests = 9501;
    // A card goes by the resource name of its monster, anything else by its picture. Whatever is
    // neither card, relic nor potion is looked up among the skills, so a further item type would
    // need a branch of its own here.
    const auto nameOf = [](const config::Item_Config& item) {
        const config::Tables& tables = Tables();
        const int id = item.ReferenceId1;
        if (item.ItemType == ItemType::Card) {
            return Util::GetMonsterByCardDataConfig(&tables.TbCard->Get(id))->ResourceName;
        }
        const std::string picture = item.ItemType == ItemType::Remains  ? tables.TbRemains->Get(id).ResourceName
                                    : item.ItemType == ItemType::Potion ? tables.TBPotion->Get(id).ResourceName
                                                                        : tables.TbSkill->Get(id).Img;
        // Cuts off everything up to the first dot. Without a dot, find returns npos, which wraps
        // to 0 when 1 is added, and the name stays whole.
        return picture.substr(picture.find('.') + 1);
    };
    std::vector<std::string> wanted, found;
    std::istringstream words(Numbers);
    // Splits at white space, so line breaks and indentation in the list don't matter.
    std::copy(std::istream_iterator<std::string>(words), {}, std::back_inserter(wanted));
    // Starting from 0 makes the first item, 1001, open a row with its own number.
    int last = 0;
    for (const auto* item : Tables().TBItem->DataList()) {
        if (item->Id >= FirstOfTheseTests) continue;
        // A gap in the ids starts a new row. This counts on DataList going upwards by id: an item
        // out of order would get a number of its own and show up as a difference.
        if (item->Id != last + 1) found.push_back(fmt::format("{}:", item->Id));
        last = item->Id;
        found.push_back(fmt::format("{}={}", nameOf(*item), item->ReferenceId1));
    }
    // With one word to a line, both sides are long texts, and GoogleTest shows the lines in which
    // they differ.
    EXPECT_EQ(fmt::format("{}", fmt::join(found, "\n")), fmt::format("{}", fmt::join(wanted, "\n")))
        << "what is new joins the list above";
}
