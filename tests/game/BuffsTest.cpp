/*
 * Puts buffs on heroes, soldiers and cards in a running duel and checks what they change, whom
 * they reach and when they end. Each test writes its own buff rows as text, begins a duel with
 * them, gives buffs and then raises triggers or sends the events that let time pass. The player's
 * card point limit is the usual gauge: it is 21, and each act of a plain `_limit` buff adds 1.
 * Whatever is logged as a problem is gathered, so that tests can ask for it or for its absence.
 */
#include <gmock/gmock.h>

#include <optional>

#include <fmt/ranges.h>

#include "game/Game.h"
#include "game/battle/behaviours/CommonEffectBehaviour.h"
#include "game/battle/soldiers/SoldierManager.h"
#include "game/buff/BuffManager.h"
#include "game/duel/events/TriggerManager.h"
#include "game/table/CardTable.h"
#include "game/util/TargetSelection.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/saves/GameConfig.h"
#include "support/DuelScene.h"
#include "support/Logged.h"

using namespace game;
using config::Attributes;
using config::SkillTriggerType;
using runtime::AZorvEventName;
using runtime::CustomGameEntry;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

/// Cards whose soldiers can nothing, and what the buffs of these tests have in common. `cut_tied` is a moment that
/// nobody else waits for.
constexpr const char* CommonRows = R"(
[TbMonster: MonsterId RaceId ResourceName]
9001:plain   "Plain | 普通"  cinder  imp
9002:leafy   "Leafy | 叶子"  bramble  imp
[TbCard: CardSet CardFace CardPoint CardRank CardMonster]
9001:two       5  2   2   1  plain
9002:ten       5  10  10  1  plain
9003:leaf_two  5  2   2   1  leafy
[TbBuff]
_limit    like=_received BuffType=ChangePlayerAttribute Attribute1=SelfPointMax AttributeAmount1=1
_stronger like=_received BuffType=ChangeCreatureAttribute Attribute1=Enhance AttributeAmount1=1
)";
// These are ids of TbCard rows, not of the monsters that use the same numbers. Their soldiers
// begin with 2/2, 17/17 and 2/2, and the leafy one is of another race.
constexpr int Two = 9001, Ten = 9002, LeafTwo = 9003;

class BuffsTest : public testing::Test {
protected:
    // The duel ends here, while `logged` and `problems` still exist. Left to the order of the
    // members, it would end after them.
    ~BuffsTest() override { duel.reset(); }

    /// A duel in which these rows of `TbBuff` exist too.
    void Begin(const std::string& rows) {
        // The shared rows end inside TbBuff, so added rows are buffs until they open another table
        // with a heading of their own.
        duel.emplace(CommonRows + rows);
        duel->Begin();
    }
    static BuffManager& Buffs() { return CustomGameEntry::Get<BuffManager>(); }
    /// The result is the newest one that he carries of its kind.
    std::shared_ptr<BuffBase> Give(int id, Observer& target, const ObserverRef& provider) {
        // Waits until the buff has been added and, if it acts at once, has acted, so that callers
        // can compare numbers directly afterwards.
        duel->Await(Buffs().AddBuff(id, &target, provider, nullptr, 0));
        // A buff that rose a level is the same object as before, while a stacked one is new and
        // comes last. Null means that he carries none with this id.
        const auto carried = Buffs().FindBuffByBuffId(&target, id);
        return carried.empty() ? nullptr : carried.back();
    }
    std::shared_ptr<BuffBase> Give(int id, Observer& target) { return Give(id, target, &target); }
    int Limit() { return Duel().player->MaxCardPoint(); }
    static std::string Numbers(const Poker& card) {
        const Soldier* soldier = card.Soldier();
        return soldier ? fmt::format("{}/{}", soldier->ExportAttack(), soldier->ExportHp()) : "gone";
    }
    // Empties the list as well, so each call tells only what was logged since the one before.
    std::vector<std::string> Problems() { return std::exchange(problems, {}); }

    engine::Application app{{}};
    std::optional<tests::DuelScene> duel;
    std::vector<std::string> problems;
    // Keeps writing into `problems`, so it has to be declared after it.
    tests::Logged logged{problems};
};

TEST_F(BuffsTest, ASecondOneStacksAsItsRowSays) {
    Begin(R"(
9000:none      like=_limit StackType=None
9001:duration  like=_limit StackType=Duration
9002:add       like=_limit StackType=Add
9003:stack     like=_limit StackType=Stack
9004:cover     like=_limit StackType=Cover
9005:only      like=_limit StackType=Only
)");
    struct Case {
        int id;
        std::size_t instances;
        int level, limit;
    };
    // What rises a level acts once more; with `Add` it then counts twice.
    const Case cases[] = {{9000, 1, 1, 22}, {9001, 1, 2, 23}, {9002, 1, 2, 24},
                          {9003, 2, 1, 23}, {9004, 1, 1, 22}, {9005, 1, 1, 22}};
    // Stacking must come out the same with and without this setting.
    for (const bool atOnce : {false, true}) {
        CustomGameEntry::GameConfig()._userDieImmediately = atOnce;
        for (const Case& wanted : cases) {
            SCOPED_TRACE(fmt::format("{} {}", wanted.id, atOnce));
            const auto first = Give(wanted.id, duel->Hero());
            // Two examples from here: Add rises to level 2 and acts with 2 more, so 22 becomes 24.
            // Stack puts a second buff of level 1 beside the first, which makes 23.
            EXPECT_EQ(Limit(), 22);
            const auto second = Give(wanted.id, duel->Hero());
            EXPECT_THAT(Buffs().FindAllBuff(&duel->Hero()), SizeIs(wanted.instances));
            EXPECT_EQ(second->CurrentLevel(), wanted.level);
            EXPECT_EQ(Limit(), wanted.limit);
            // Stack adds a new buff and Cover replaces the old one. With the others the first buff
            // stays the one that is carried.
            EXPECT_EQ(first == second, wanted.id != 9003 && wanted.id != 9004);
            Buffs().RemoveAllBuff();
            // Everything is taken back, also what was given over several levels, so the next case
            // begins at 21 again.
            EXPECT_EQ(Limit(), 21);
        }
    }
}

TEST_F(BuffsTest, ItEndsWhenItsTimeIsOverAndTakesBackWhatItGave) {
    Begin(R"(
9000:rounds   like=_limit DurationType=Round DurationAmount=2
9001:cycles   like=_limit DurationType=Cycle DurationAmount=2
9002:games    like=_limit DurationType=Game DurationAmount=2
9003:uses     like=_limit DurationType=Time DurationAmount=3 TriggerId=cut_tied
9004:ever     like=_limit
9005:longer   like=_limit DurationType=Cycle DurationAmount=2 StackType=Duration
9006:higher   like=_limit DurationType=Cycle DurationAmount=1 StackType=Add
)");
    struct Case {
        int id, times;
        std::function<void()> passes;
        std::vector<int> limits;  ///< when it has come, and each time after
    };
    // Keeps the event by value, as the returned function is called long after this one is done.
    const auto send = [&](boot::EventId event) { return [this, event] { duel->Send(event); }; };
    const auto round = send(AZorvEventName::EVENT_ON_ROUND_OVER), cycle = send(AZorvEventName::EVENT_ON_CYCLE_OVER),
               game = send(AZorvEventName::EVENT_ON_GAME_OVER);
    // CompareEqual is the moment that `cut_tied` waits for.
    const auto use = [&] { duel->Raise(SkillTriggerType::CompareEqual); };
    // The uses begin at 21, because that buff waits for its trigger. Two uses give 22 and 23, and
    // the third ends it and takes everything back. With `higher`, three levels give 1 + 2 + 3, so
    // 27. A cycle takes a level away but none of the points, until the last level goes and the
    // limit falls to 21.
    const Case cases[] = {
        {9000, 1, round, {22, 22, 21}},     {9001, 1, cycle, {22, 22, 21}},
        {9002, 1, game, {22, 22, 21}},      {9003, 1, use, {21, 22, 23, 21}},
        {9004, 1, cycle, {22, 22, 22, 22}}, {9005, 2, cycle, {23, 23, 23, 23, 21}},  // two cycles for each level
        {9006, 3, cycle, {27, 27, 27, 21}},  // 1, 2 and 3 more; then a level each cycle
    };
    for (const Case& wanted : cases) {
        SCOPED_TRACE(wanted.id);
        for (int i = 0; i < wanted.times; ++i) Give(wanted.id, duel->Hero());
        std::vector<int> limits{Limit()};
        // The length of the expected list decides how often time passes.
        while (limits.size() < wanted.limits.size()) {
            wanted.passes();
            limits.push_back(Limit());
        }
        EXPECT_EQ(limits, wanted.limits);
        Buffs().RemoveAllBuff();
    }
}

TEST_F(BuffsTest, AmountsFollowTheirTexts) {
    struct Case {
        std::string columns;
        int amount;
        // A part of what must be logged. Left empty, nothing at all may be logged.
        std::string problem = "";
        int times = 1;
    };
    // On a soldier with 17 attack and HP, who stands with one more of his troupe and one of another. His side's luck is
    // 150 %, the enemy's front soldier has 2 HP.
    const Case cases[] = {
        {"AttributeAmount1=5", 5},
        {"AttributeAmount1=5 StackType=Add", 15, "", 3},
        {"AttributeAmount1=5 StackType=Duration", 5, "", 3},
        {"AttributeAmount1=2 Attribute2=CreatureAttack AttributeAmount2=3", 5},
        {"AttributeAmount1=\"1,CreatureHP,+,0.5\"", 17},
        {"AttributeAmount1=\"1,CreatureHP,-,0.5\"", 16},
        {"AttributeAmount1=\"1,CreatureHP,*,0.5\"", 9},
        {"AttributeAmount1=\"1,CreatureHP,*,-0.5\"", -9},
        {"AttributeAmount1=\"1,CreatureHP,/,2\"", 9},
        {"AttributeAmount1=\"1,CreatureHP,%,2\"", 0},
        {"AttributeAmount1=\"1,CardPoint,+,0\"", 10},
        {"AttributeAmount1=\"1,AbsPointDiff,+,0\"", 12},
        {"AttributeAmount1=\"1,CreatureHP,/,0\"", 0, "division by 0"},
        {"AttributeAmount1=\"1,CreatureHP,+\"", 0, "valueList.Count != 4"},
        {"AttributeAmount1=\"1,CreatureHP,+,1,1\"", 0, "valueList.Count != 4"},
        {"AttributeAmount1=\"1,CreatureHP,+,one\"", 0, "no number"},
        {"AttributeAmount1=\"1,,+,1\"", 0, "string.IsNullOrEmpty(attrName)"},
        {"AttributeAmount1=\"3,CreatureHP,+,1\"", 0, "target == null"},
        {"AttributeAmount1=2 Amount1RatioType=Const Amount1Ratio=3", 6},
        {"AttributeAmount1=2 Amount1RatioType=RaceCount Amount1Ratio=Robert", 4},
        {"AttributeAmount1=2 Amount1RatioType=RaceCount Amount1Ratio=Robert StackType=Add", 8, "", 2},
        {"AttributeAmount1=2 Amount1RatioType=RaceCount Amount1Ratio=Myth", 0},
        {"AttributeAmount1=2 Amount1RatioType=RaceCount Amount1Ratio=None", 2, "raceType == default"},
        {"AttributeAmount1=2 Amount1RatioType=CreatureCount", 2},
        {"AttributeAmount1=5 Amount1RatioType=LuckyRatio", 7},
        {"AttributeAmount1=5 Amount1RatioType=HealRatio", 5},
        {"AttributeAmount1=2000000000 Amount1RatioType=Const Amount1Ratio=2000000000", 1000000},
    };
    std::string rows;
    for (std::size_t i = 0; i < std::size(cases); ++i) {
        // The columns of a case come last, behind those taken over from `_stronger`. Attack stands
        // in for its attribute, and the id tells the case's place in the list.
        rows += fmt::format("{} like=_stronger Attribute1=CreatureAttack {}\n", 9000 + i, cases[i].columns);
    }
    Begin(rows);
    // Adding and subtracting drop a fraction, so 17 + 0.5 is 17. Multiplying and dividing round a
    // half away from zero: 8.5 becomes 9 and -8.5 becomes -9. The luck ratio drops it too, as 5 *
    // 1.5 gives 7.
    Duel().player->LuckyRatio = 1.5f;
    // The ten comes first, as its soldier is the one with 17. The hand is worth 14 points and the
    // enemy's 2, which is the 12 that AbsPointDiff expects. Two of the three soldiers are of one
    // race, so an amount of 2 per head gives 4.
    const Pokers own = duel->Deal(CampType::Player, {Ten, Two, LeafTwo});
    duel->Deal(CampType::Enemy, {Two});
    Soldier& soldier = *own.front()->Soldier();
    for (std::size_t i = 0; i < std::size(cases); ++i) {
        const Case& wanted = cases[i];
        SCOPED_TRACE(wanted.columns);
        // Drops what the deal or the case before has logged.
        Problems();
        std::shared_ptr<BuffBase> buff;
        for (int time = 0; time < wanted.times; ++time) buff = Give(9000 + static_cast<int>(i), soldier);
        // This is the amount at the present level, not the sum of all acts: 5 with Add given three
        // times is 15, not 5 + 10 + 15. A text that can't be read counts as 0, and huge products
        // stop at a million.
        EXPECT_EQ(buff->FloatAttributes.Get(Attributes::CreatureAttack), wanted.amount);
        const std::string said = fmt::format("{}", fmt::join(Problems(), "\n"));
        // Needed beside the next check, because every text contains an empty one.
        EXPECT_EQ(said.empty(), wanted.problem.empty());
        EXPECT_THAT(said, HasSubstr(wanted.problem));
        Buffs().RemoveBuff(&soldier, buff);
    }
    // Each case has taken back exactly what it gave, negative and capped amounts included.
    EXPECT_EQ(Numbers(*own.front()), "17/17");
}

TEST_F(BuffsTest, WhatItHasAddedUpIsKnownUntilItEnds) {
    // Each raise gives 1 to the limit, which is taken back later, and 2 to the maximum hit points,
    // which stays.
    Begin("9000:grows like=_limit TriggerId=cut_tied FixedAttributeChange=SelfHPMax FixedChange=2\n");
    const auto buff = Give(9000, duel->Hero());
    for (int i = 0; i < 3; ++i) duel->Raise(SkillTriggerType::CompareEqual);
    const auto sum = [&](BuffAttributeType type) { return Buffs().GetAttributesByObserver(&duel->Hero(), type); };
    EXPECT_EQ(sum(BuffAttributeType::Float), (AttributeAmounts{{Attributes::SelfPointMax, 3}}));
    EXPECT_EQ(sum(BuffAttributeType::Fiexed), (AttributeAmounts{{Attributes::SelfHPMax, 6}}));
    // 80 at first, and three times 2.
    EXPECT_EQ(duel->Hero().Data()->ExportMaxHp(), 86);
    EXPECT_TRUE(Buffs().RemoveBuff(&duel->Hero(), buff));
    // A buff that has already ended can be removed again without harm. The answer is just false.
    EXPECT_FALSE(Buffs().RemoveBuff(&duel->Hero(), buff));
    EXPECT_TRUE(sum(BuffAttributeType::Float).Empty());
    EXPECT_EQ(Limit(), 21);
    EXPECT_EQ(duel->Hero().Data()->ExportMaxHp(), 86) << "fixed changes stay";
}

TEST_F(BuffsTest, RowsNameWhoGetsItAndOnWhomItActs) {
    struct Case {
        std::string columns, from, who;
    };
    // Two cards a side; the player's newer soldier stands in front. Capital letters are cards, e and f the enemy's.
    const Case owners[] = {
        {"TargetType1=Own TargetRange1=Creature TargetSelect1=All", "a", "b a"},
        {"TargetType1=Own TargetRange1=Creature TargetSelect1=All", "e", "e f"},
        {"TargetType1=Enemy TargetRange1=Creature TargetSelect1=All", "a", "e f"},
        {"TargetType1=All TargetRange1=Creature TargetSelect1=All", "e", "b a e f"},
        {"TargetType1=Both TargetRange1=Creature TargetSelect1=All", "a", ""},
        {"TargetType1=None TargetRange1=Creature TargetSelect1=All", "a", ""},
        {"TargetType1=Own TargetRange1=Creature TargetSelect1=All Target1Race=Forest", "a", "b"},
        {"TargetType1=Own TargetRange1=Creature TargetSelect1=Front", "A", "b"},
        {"TargetType1=Own TargetRange1=Creature TargetSelect1=AllEx", "a", "b"},
        {"TargetType1=Own TargetRange1=Hand TargetSelect1=All", "hero", "A B"},
        {"TargetType1=All TargetRange1=Hand TargetSelect1=First", "enemy", "A"},
        {"TargetType1=Own TargetRange1=Hand TargetSelect1=SelfCreatureCard", "b", "B"},
        {"TargetType1=Enemy TargetRange1=Player TargetSelect1=All", "e", "hero"},
        {"TargetType1=All TargetRange1=Player TargetSelect1=All", "enemy", "hero enemy"},
        {"TargetSelect1=Self", "f", "f"},
        {"TargetSelect1=BuffOwner", "B", "B"},
        {"TargetRange1=GameBuffOwner TargetSelect1=Random", "e", "run"},
        {"TargetType1=Own TargetRange1=Remove TargetSelect1=All", "a", ""},
    };
    // Given by the first to the second
    const Case effecters[] = {
        {"TargetSelect2=BuffOwner", "a e", "e"},
        {"TargetSelect2=Self", "a e", "a"},
        {"TargetSelect2=All TargetType2=Own TargetRange2=Player", "a e", "hero"},
        {"TargetSelect2=First TargetType2=Enemy TargetRange2=Creature", "a b", "e"},
        {"TargetSelect2=All TargetType2=Own TargetRange2=Player", "hero run", "hero"},
    };
    // Ids are given out in order over both lists. The checks below count through them in the same
    // way, so the order of the loops matters.
    std::string rows;
    int id = 9000;
    for (const Case& wanted : owners) rows += fmt::format("{} TriggerId=always {}\n", id++, wanted.columns);
    for (const Case& wanted : effecters) rows += fmt::format("{} TriggerId=always {}\n", id++, wanted.columns);
    Begin(rows);
    // The later card's soldier stands in front, which is why the player's side reads "b a".
    const Pokers own = duel->Deal(CampType::Player, {Two, LeafTwo}), others = duel->Deal(CampType::Enemy, {Two, Two});
    const std::vector<std::pair<std::string, Observer*>> names{
        {"A", own[0].get()},      {"B", own[1].get()},         {"a", own[0]->Soldier()},
        {"b", own[1]->Soldier()}, {"e", others[0]->Soldier()}, {"f", others[1]->Soldier()},
        {"hero", &duel->Hero()},  {"enemy", &duel->Enemy()},   {"run", &Buffs().TheGameBuffOwner()}};
    // The name has to be in the list, since the result is used without a check.
    const auto find = [&](const std::string& name) {
        return std::ranges::find(names, name, &std::pair<std::string, Observer*>::first)->second;
    };
    // Joins the names in the order in which they were found, so the order of the targets is tested
    // too. Somebody unexpected shows as "?".
    const auto write = [&](const ObserverSet& all) {
        std::string text;
        for (const ObserverRef& who : all) {
            const auto found = std::ranges::find(names, who.Get(), &std::pair<std::string, Observer*>::second);
            text += (text.empty() ? "" : " ") + (found == names.end() ? "?" : found->first);
        }
        return text;
    };
    id = 9000;
    for (const Case& wanted : owners) {
        // Only asks who would get the buff. Nobody is given one here.
        EXPECT_EQ(write(Buffs().GetBuffObserversByBuffId(find(wanted.from), id++)), wanted.who)
            << wanted.columns << " from " << wanted.from;
    }
    for (const Case& wanted : effecters) {
        // "a e" means given by a and carried by e. Own and Enemy are seen from the giver: the Own
        // player is the hero, although e belongs to the enemy.
        const auto space = wanted.from.find(' ');
        Observer* owner = find(wanted.from.substr(space + 1));
        const auto buff = Give(id++, *owner, find(wanted.from.substr(0, space)));
        EXPECT_EQ(write(Buffs().GetBuffEffectersByBuff(*buff)), wanted.who) << wanted.columns << " " << wanted.from;
        Buffs().RemoveBuff(owner, buff);
        // The pointer still holds the buff, but once removed it acts on nobody.
        EXPECT_THAT(Buffs().GetBuffEffectersByBuff(*buff), IsEmpty());
    }
    EXPECT_THAT(problems, IsEmpty());
}

TEST_F(BuffsTest, CardsLoseWhatTheyGotWhereverTheyLie) {
    Begin(R"(
9000:counts  BuffType=ChangeCard TriggerId=cut_tied TargetType2=Own TargetRange2=Hand TargetSelect2=All
             Attribute1=CardPoint AttributeAmount1=2 FixedAttributeChange=HitCombo FixedChange=1
)");
    // The hero carries it, but the cards that are in his hand at each raise are changed.
    const auto buff = Give(9000, duel->Hero());
    Pokers cards = duel->Deal(CampType::Player, {Two, Ten});
    duel->Raise(SkillTriggerType::CompareEqual);
    // The first card has its 2 points more and leaves the hand, so the second raise misses it. The
    // ten gets both raises, and the new card only the second: 4, 14 and 4.
    Cards().GetPokerPileInfo(CampType::Player)->HandToDiscard({cards[0]});
    cards.push_back(duel->Deal(CampType::Player, {Two}).front());
    duel->Raise(SkillTriggerType::CompareEqual);
    const auto points = [&] {
        std::vector<int> all;
        for (const auto& card : cards) all.push_back(card->ExportCardPoint());
        return all;
    };
    EXPECT_THAT(points(), ElementsAre(4, 14, 4));
    // The ten's soldier went from 17 to 21 along with the 4 points of its card.
    EXPECT_EQ(Numbers(*cards[1]), "21/21") << "points are attack and hit points too";
    Buffs().RemoveBuff(&duel->Hero(), buff);
    // The discarded card gives its points back too, so the buff has to remember whom it changed
    // and can't just look into the hand.
    EXPECT_THAT(points(), ElementsAre(2, 10, 2));
    EXPECT_EQ(Numbers(*cards[1]), "17/17");
    EXPECT_EQ(cards[1]->PokerHitCombo(), 2) << "fixed changes stay";
}

TEST_F(BuffsTest, CardsAreTakenOutOfPlay) {
    Begin("9000:gone like=_received BuffType=CardDestory TargetType2=All TargetRange2=Hand TargetSelect2=All\n");
    const Pokers own = duel->Deal(CampType::Player, {Two, Ten, Two}), others = duel->Deal(CampType::Enemy, {Ten});
    // One that destroys itself, as it was marked to
    others[0]->SetPokerIsConsume(true);
    // The mark is itself a buff on the card, which waits for the card to be dropped.
    EXPECT_THAT(Buffs().FindAllBuff(others[0].get()), SizeIs(1));
    duel->Raise(SkillTriggerType::OnPokerDrop, others[0].get(), ObserverRef(others[0].get()));
    EXPECT_TRUE(others[0]->HasDestroyed());
    EXPECT_THAT(Buffs().FindAllBuff(others[0].get()), IsEmpty());

    Give(9000, duel->Hero());
    EXPECT_THAT(Cards().GetHandPokersByCampType(CampType::Player), IsEmpty());
    // The enemy's only card was destroyed above, so just the three of the player are left to be
    // taken.
    EXPECT_EQ(Cards().GetPokerPileInfo(CampType::Player)->RemovePile->GetCount(), 3);
    EXPECT_EQ(Numbers(*own[1]), "17/17") << "soldiers stay";
}

TEST_F(BuffsTest, SoldiersAndHeroesChange) {
    Begin(R"(
_all          like=_received TargetSelect2=All TargetType2=Own TargetRange2=Creature
9000:stronger like=_all BuffType=ChangeCreatureAttribute Attribute1=Enhance AttributeAmount1=2
9001:unit     like=_received BuffType=ChangeUnit Unit=finjack Attribute1=DamageReduce AttributeAmount1=3
9002:hurts    like=_received BuffType=ChangePlayerAttribute Attribute1=PlayerDamage AttributeAmount1=5
)");
    const Pokers cards = duel->Deal(CampType::Player, {Two, Ten});
    // Set by hand, so he counts as dead but remains on the table with numbers that can be read.
    cards[0]->Soldier()->IsDie = true;
    const auto stronger = Give(9000, duel->Hero());
    EXPECT_EQ(Numbers(*cards[1]), "19/19");
    Buffs().RemoveBuff(&duel->Hero(), stronger);
    EXPECT_EQ(Numbers(*cards[1]), "17/17");
    EXPECT_EQ(Numbers(*cards[0]), "2/2") << "the dead don't change";

    const auto unit = Give(9001, duel->Hero());
    EXPECT_EQ(duel->Hero().Data()->GetCharacterResourcePath(), "finjack");
    // The changed unit and its damage reduction belong together, and neither goes back when the
    // buff is removed.
    EXPECT_EQ(Duel().player->CurrentDamageReduce(), 3);
    Buffs().RemoveBuff(&duel->Hero(), unit);
    EXPECT_EQ(Duel().player->CurrentDamageReduce(), 3) << "he stays what he has become";

    // Read right before the wound, so that the check doesn't depend on how many hit points the
    // enemy starts with.
    const int hp = duel->Enemy().Data()->CurHp();
    const auto hurts = Give(9002, duel->Enemy());
    EXPECT_EQ(duel->Enemy().Data()->CurHp(), hp - 5);
    Buffs().RemoveBuff(&duel->Enemy(), hurts);
    EXPECT_EQ(duel->Enemy().Data()->CurHp(), hp - 5) << "a wound happens once";
}

/// Also those that still wait for their moment.
TEST_F(BuffsTest, ASoldierShowsWhatHeCarries) {
    Begin(R"(
9000:waits    like=_stronger TriggerId=cut_tied IsShowIcon=1 Icon=icon.poison
9001:secret   like=_stronger TriggerId=cut_tied
)");
    Soldier& soldier = *duel->Deal(CampType::Player, {Two}).front()->Soldier();
    // Counts the icons that can be seen, not the objects: one that is switched off, or lies below
    // something switched off, is left out.
    const auto icons = [&] {
        return std::ranges::count_if(soldier.Owner().GetAllInChildren<BuffItem>(),
                                     [](const BuffItem* item) { return item->Owner().IsActiveInTree(); });
    };
    // This row doesn't ask for an icon, so carrying it shows nothing.
    Give(9001, soldier);
    EXPECT_EQ(icons(), 0);
    const auto buff = Give(9000, soldier);
    EXPECT_EQ(icons(), 1);
    Buffs().RemoveBuff(&soldier, buff);
    EXPECT_EQ(icons(), 0);
}

TEST_F(BuffsTest, ThoseOnWhomItActsPassItsBuffsOn) {
    // By chance on one enemy, who is worth his own hit points, and makes his own side stronger. The second use is the
    // last: it ends the buff before anything is passed on.
    Begin(R"(
9001:passed  like=_stronger TargetSelect1=Self
9000:passes  BuffType=AddBuff TriggerId=cut_tied TargetType2=Enemy TargetRange2=Creature TargetSelect2=Random TargetAmount2=1
             DurationType=Time DurationAmount=2 Buffs=[passed] Attribute1=CreatureAttack AttributeAmount1="2,CreatureHP,+,0"
)");
    // 2 and 17 hit points, so the amount tells which of the two was chosen.
    const Pokers enemies = duel->Deal(CampType::Enemy, {Two, Ten});
    const auto buff = Give(9000, duel->Hero());
    duel->Raise(SkillTriggerType::CompareEqual);
    // Asserted, since the next line takes the first of them.
    ASSERT_THAT(buff->BuffLastExcuteEffecters, SizeIs(1));
    // Chance picks the enemy, so what follows is expected of whichever one it was.
    const bool isFirst = buff->BuffLastExcuteEffecters.front() == ObserverRef(enemies[0]->Soldier());
    EXPECT_EQ(buff->FloatAttributes.Get(Attributes::CreatureAttack), isFirst ? 2 : 17);
    // The first round sees what the first use passed on, and its raise is the second use, which
    // ends the buff. The second round shows that this use passed on nothing, and that one more
    // raise brings nothing back.
    for (int use = 1; use <= 2; ++use) {
        EXPECT_EQ(Numbers(*enemies[0]), isFirst ? "3/3" : "2/2");
        EXPECT_EQ(Numbers(*enemies[1]), isFirst ? "17/17" : "18/18");
        duel->Raise(SkillTriggerType::CompareEqual);
        EXPECT_FALSE(Buffs().CheckBuffExist(buff.get()));
    }
}

TEST_F(BuffsTest, OlderOnesActFirstAndAFailureStopsNobody) {
    // Two triggers wait for the same event and the buffs alternate between them. Acting trigger by
    // trigger would give 9000, 9002, 9001, 9003 instead.
    Begin(R"(
[TbTrigger: TriggerType DescId]
9000:tied_too  CompareEqual 40001
[TbBuff]
9000:first   BuffType=None TriggerId=tied_too TargetSelect2=BuffOwner
9001:second  BuffType=ChangeCard TriggerId=cut_tied TargetSelect2=BuffOwner Attribute1=CardPoint AttributeAmount1=1
9002:third   like=_limit TriggerId=tied_too
9003:fourth  like=_limit TriggerId=cut_tied
)");
    // Fails as soon as a card's points are to be shown, which happens in the middle of the second
    // buff's act.
    struct BrokenScreen : TablePictures {
        void Point(const Card&, int, bool) override { throw engine::Error("no view"); }
    };
    duel->Table().SetPictures(std::make_shared<BrokenScreen>());
    const auto card = duel->Deal(CampType::Player, {Two}).front();
    Give(9000, duel->Enemy());
    Give(9001, *card);
    Give(9002, duel->Hero());
    Give(9003, duel->Hero());
    // The view ties the card to the broken pictures and has to live until the raise is over.
    const Card view(card, false);
    std::vector<int> acted;
    runtime::GameEntry::Event().Subscribe<BuffStartExcuteEventArgs>(
        engine::On([&](const engine::Value&, const std::shared_ptr<BuffStartExcuteEventArgs>& event) {
            acted.push_back(event->Buff->BuffId());
        }));
    Problems();
    duel->Raise(SkillTriggerType::CompareEqual);
    EXPECT_THAT(acted, ElementsAre(9000, 9001, 9002, 9003));
    // The failure is logged once and goes no further. Both limit buffs after it still act, which
    // makes 23.
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("no view")));
    EXPECT_EQ(Limit(), 23);
}

TEST_F(BuffsTest, ItOutlivesWhoGaveItAndWhoCarriesIt) {
    Begin(R"(
9000:weaker  like=_stronger TriggerId=cut_tied TargetType2=Own TargetRange2=Creature TargetSelect2=All AttributeAmount1=-1
9001:limit   like=_limit TargetType2=Own TargetRange2=Player TargetSelect2=All DurationType=Cycle DurationAmount=1
9002:own     like=_stronger StackType=Only
)");
    const Pokers own = duel->Deal(CampType::Player, {Two, Ten, Two});
    // Takes a soldier off the table alive, without the steps of a death.
    const auto send = [&](Soldier* soldier) {
        CustomGameEntry::Get<SoldierManager>().RemoveSoldierEntityByPoker(soldier->Data()->Poker.get());
    };
    // Given by one who has left: his side still counts.
    Give(9000, duel->Enemy(), own[0]->Soldier());
    send(own[0]->Soldier());
    duel->Raise(SkillTriggerType::CompareEqual);
    // From 17 to 16, though the giver was gone before the buff acted for the first time.
    EXPECT_EQ(Numbers(*own[1]), "16/16");

    // Carried by one who dies: it still acts on his hero, until its time is over.
    Soldier& dying = *own[2]->Soldier();
    // Taken while he lives, so that his buffs can still be asked for after his death.
    const ObserverRef dead(&dying);
    Give(9001, dying);
    duel->Await(dying.DoDie(false));
    EXPECT_THAT(Buffs().FindAllBuff(dead), SizeIs(1));
    // The buff acts on the player, not on its carrier, so the death changes nothing until the
    // cycle is over.
    EXPECT_EQ(Limit(), 22);
    duel->Send(AZorvEventName::EVENT_ON_CYCLE_OVER);
    EXPECT_THAT(Buffs().FindAllBuff(dead), IsEmpty());
    EXPECT_EQ(Limit(), 21);

    // What acts only on him goes with him, at the cycle's end when he leaves alive. The next soldier of his card begins
    // anew.
    for (const bool dies : {true, false}) {
        Soldier& leaving = *own[1]->Soldier();
        const ObserverRef gone(&leaving);
        EXPECT_TRUE(Give(9002, leaving));
        // In the first round he still has the 1 less from above, so 16 becomes 17. In the second
        // he is a new soldier who begins at 17 and goes to 18.
        EXPECT_EQ(Numbers(*own[1]), dies ? "17/17" : "18/18");
        if (dies) {
            duel->Await(leaving.DoDie(false));
        } else {
            // One who leaves alive keeps his buffs until the cycle ends, so the event is needed
            // here but not after a death.
            send(&leaving);
            duel->Send(AZorvEventName::EVENT_ON_CYCLE_OVER);
        }
        EXPECT_THAT(Buffs().FindAllBuff(gone), IsEmpty());
        duel->Await(CustomGameEntry::Get<SoldierManager>().SpawnEntity(own[1], {}));
        // The new soldier has neither the 1 more nor the 1 less of the one before him.
        EXPECT_EQ(Numbers(*own[1]), "17/17");
        EXPECT_THAT(Buffs().FindAllBuff(own[1]->Soldier()), IsEmpty());
    }
}

TEST_F(BuffsTest, EndedWhileItActsItLeavesNothingBehind) {
    Begin("9000:glows like=_limit\n");
    duel->Hero().AddBehaviour<CommonEffectBehaviour>({}, {});  // the change comes when the glow has landed
    const ObserverRef hero(&duel->Hero());
    // Not awaited, so the test can step in while the buff is on its way.
    const engine::Task<> comes = Buffs().AddBuff(9000, hero, hero, nullptr, 0);
    // Stops at the moment when the buff has begun to act but the limit is still the old one.
    app.FrameUntil([] { return Buffs().IsExecuting(); }, 60);
    EXPECT_EQ(Limit(), 21);
    Buffs().RemoveAllBuff();
    // Lets the interrupted act run to its end. Without this, a late change would go unnoticed.
    duel->Await(comes);
    EXPECT_EQ(Limit(), 21);
}

TEST_F(BuffsTest, RevivalEndsWhatDeathEnds) {
    Begin("9000:mortal like=_limit IsDeadRemove=1\n9001:eternal like=_limit\n");
    // The mortal one is given twice and both count, so the limit is 24. Revival removes the two
    // together and leaves only the eternal one's point.
    for (const int id : {9000, 9001, 9000}) Give(id, duel->Hero());
    EXPECT_EQ(Limit(), 24);
    duel->Await(duel->Hero().DoRevive());
    EXPECT_EQ(Limit(), 22);
    EXPECT_THAT(Buffs().FindAllBuff(&duel->Hero()), SizeIs(1));
    // He returns with half of his 80 hit points.
    EXPECT_EQ(duel->Hero().Data()->CurHp(), 40);
}

TEST_F(BuffsTest, TwoWhoHurtBackComeToAnEnd) {
    Begin(R"(
[TbTrigger: TriggerType TriggerTarget DescId]
9000:self_hurt  OnCharHurt Self 40001
[TbBuff]
9000:hits_back  BuffType=ChangePlayerAttribute TriggerId=self_hurt TargetType2=Enemy TargetRange2=Player TargetSelect2=All
                FixedAttributeChange=PlayerDamage FixedChange=1
)");
    Give(9000, duel->Hero());
    Give(9000, duel->Enemy());
    // Each hit of 1 is answered by one of 1, so this is also the number of times the enemy can be
    // hurt.
    const int hp = duel->Enemy().Data()->CurHp();
    duel->Await(duel->Hero().OnHit(1, {}, false, 1, false, false));
    EXPECT_TRUE(duel->Enemy().CheckDead());
    // The first hit costs 1, and each of the enemy's wounds another, the deadly one included.
    // After it the enemy can't be hurt any more, which is what ends the exchange.
    EXPECT_EQ(duel->Hero().Data()->CurHp(), 80 - 1 - hp);
    EXPECT_THAT(problems, IsEmpty());
}

TEST_F(BuffsTest, WhatOutlastsADuelComesBackSilently) {
    Begin(R"(
9000:blessing  like=_limit DurationType=Game DurationAmount=3 Attribute2=PlayerDamage AttributeAmount2=7
9001:short     like=_limit DurationType=Game DurationAmount=1
)");
    // The state as it was saved. Its amounts differ from the row, 4 where the row has 1, so the
    // limit shows which of them is used.
    const BuffBase::Kept kept{2, 1, {{Attributes::SelfPointMax, 4}, {Attributes::PlayerDamage, 7}}, "kept"};
    const ObserverRef hero(&duel->Hero());
    const auto buff = Buffs().AddGameCrossBuff(9000, hero, hero, nullptr, kept);
    EXPECT_EQ(buff, Buffs().AddGameCrossBuff(9000, hero, hero, nullptr, kept)) << "once is enough";
    // The second call finds the buff that is already there, so the list holds it once.
    EXPECT_THAT(Buffs().GetCrossGameBuffs(), ElementsAre(buff));
    duel->Raise(SkillTriggerType::CompareEqual);
    EXPECT_EQ(Limit(), 21) << "nobody was told";
    // Run twice, but the limit rises by 4 only once, to 25 and not 29.
    for (int i = 0; i < 2; ++i) duel->Await(buff->CrossGameExcute(hero));
    EXPECT_EQ(Limit(), 25);
    EXPECT_EQ(duel->Hero().Data()->CurHp(), 80) << "old wounds don't hurt again";
    duel->Send(AZorvEventName::EVENT_ON_GAME_OVER);
    EXPECT_EQ(buff->CurrentLevel(), 1);
    // Ends with the second game although the row allows three, so the time that is left comes from
    // the saved state.
    duel->Send(AZorvEventName::EVENT_ON_GAME_OVER);
    EXPECT_EQ(Limit(), 21);
    EXPECT_THAT(Buffs().GetCrossGameBuffs(), IsEmpty());

    // Without anyone to carry it there is no buff, only a line in the log.
    EXPECT_EQ(Buffs().AddGameCrossBuff(9000, {}, {}, nullptr, kept), nullptr);
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("AddGameCrossBuff buffObserver is null Buffid:9000")));
    // This one was given in the usual way and not brought over from another duel, so the call is
    // reported.
    duel->Await(Give(9001, duel->Enemy())->CrossGameExcute(hero));
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("buffId: 9001")));
    Buffs().RemoveAllBuff();
    EXPECT_EQ(Limit(), 21);
}

}  // namespace
