/*
 * Holds events against trigger rows and checks which of them let an ability act. A row's sign and
 * amount go through CheckOperator; CheckTriggerAttributeOperator finds the value to compare, in
 * the duel or in the event, as seen from the side it is given; Trigger::CheckTrigger asks in
 * addition whose event it is and how many have gone by. The last tests follow the managers: from a
 * key back to its observer, and from a raised moment to the order in which buffs and skills act.
 * Scenes with extra rows must be built before the ids in them are used, and the duel has begun
 * before cards are dealt.
 */
#include <gmock/gmock.h>

#include "game/Game.h"
#include "game/base/Trigger.h"
#include "game/battle/soldiers/Soldier.h"
#include "game/buff/BuffManager.h"
#include "game/duel/events/TriggerConditions.h"
#include "game/duel/events/TriggerEventArgs.h"
#include "game/duel/events/TriggerManager.h"
#include "game/duel/skills/SkillManager.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/saves/GameConfig.h"
#include "support/DuelScene.h"

using namespace game;
using config::Attributes;
using config::SkillTriggerType;
using engine::Value;
using runtime::CustomGameEntry;
using runtime::GameEntry;
using testing::ElementsAre;

namespace {

constexpr int Seven = 1007, Five = 1005, Ten = 1010;  // cards by their points

class TriggersTest : public testing::Test {
protected:
    // Takes the type first, unlike Create, because many events here are about nobody and carry
    // nothing.
    static std::shared_ptr<TriggerEventArgs> Event(SkillTriggerType type, ObserverRef about = {}, Value userData = {}) {
        return TriggerEventArgs::Create(about, type, std::move(userData));
    }
    engine::Application app{{}};
};

}  // namespace

TEST_F(TriggersTest, ComparisonsFollowTheirSign) {
    struct Case {
        const char* sign;
        int amount;
        std::vector<int> pass;
    };
    const std::vector<int> asked = {-4, 0, 1, 2, 3, 4};
    // The sign "%" asks for multiples: with 2 it passes -4, 0, 2 and 4. With 0 just 0 passes, so
    // the amount can't simply be divided by. All numbers are multiples of -1. An empty or unknown
    // sign asks for nothing and lets everything through.
    const std::vector<Case> cases = {{"e", 2, {2}}, {"g", 2, {3, 4}}, {"l", 2, {-4, 0, 1}}, {"%", 2, {-4, 0, 2, 4}},
                                     {"%", 0, {0}}, {"%", -1, asked}, {"", 2, asked},       {"?", 2, asked}};
    for (const Case& one : cases) {
        config::Trigger_Config row;
        row.Operator = one.sign;
        row.Amount = one.amount;
        std::vector<int> passed;
        // The order of asked is kept, so the lists of the cases have to be written in that order
        // too.
        std::ranges::copy_if(asked, std::back_inserter(passed), [&](int value) { return CheckOperator(value, row); });
        EXPECT_EQ(passed, one.pass) << one.sign << one.amount;
    }
}

// Each attribute is asked for twice, once as the player and once as the enemy. The values are set
// apart from one another wherever a mix-up of the sides should show, such as 44 against 9 for
// health.
TEST_F(TriggersTest, TheDuelIsSeenFromTheSideOfTheAbility) {
    tests::DuelScene duel;
    duel.Begin();
    const auto mine = duel.Deal(CampType::Player, {Seven, Five});
    duel.Deal(CampType::Enemy, {Ten});
    auto& run = game::Hero();
    run.Gold = 30;
    duel.Enemy().Gold = 12;
    duel.Hero().Data()->SetCurHp(44);
    duel.Enemy().Data()->SetCurHp(9);
    // Totals of the run belong to the player, so the enemy is expected to see 0 for them.
    run.CumSpend = 1, run.CumKill = 2, run.CumRound = 3, run.CumCoin = 4;
    // The cycle starts before the fields of the side are filled in, so nothing it does at its
    // start can overwrite them.
    Duel().CycleStart();
    auto& side = *Duel().player;
    side.FixedMaxCardPoint = 3;
    // Ratios are compared as percents, 115 here. The float lies a little below 1.15, so the
    // expected value also fails if the exact product is cut down to 114.
    side.LuckyRatio = 1.15f;
    side.FixedFuel = 6;
    side.AddCoinGame = 7, side.ConsumeCoinGame = 8;
    side.SetCurrentPalmingTimes(2);

    // Four events for the table below: one brings a card, one is about the soldier of the Five,
    // one carries the number 5 and is about nobody, and one has nothing but its type.
    const auto drawn = Event(SkillTriggerType::OnSwapCard, mine[0].get(), ObserverRef(mine[0].get()));
    const auto soldier = Event(SkillTriggerType::OnSoldierAttak, mine[1]->Soldier());
    const auto gold = Event(SkillTriggerType::OnAttackCharacter, nullptr, 5);
    const auto plain = Event(SkillTriggerType::OnBattleStart);
    struct Case {
        Attributes attribute;
        int player, enemy;
        std::shared_ptr<TriggerEventArgs> event;
    };
    // CardPoint comes out of the event and is therefore the same for both sides: 7 from the card,
    // 5 from the soldier, 0 without either. The sums come from the hands, 7 + 5 = 12 against 10,
    // and change places between Self and Opponent; their distance is 2 from both. CumCoinTimeGain
    // takes the 5 that the event carries.
    const std::vector<Case> cases = {
        {Attributes::None, 0, 0, plain},
        {Attributes::PlayerHP, 44, 9, plain},
        {Attributes::CardPoint, 7, 7, drawn},
        {Attributes::CardPoint, 5, 5, soldier},
        {Attributes::CardPoint, 0, 0, plain},
        {Attributes::SelfPointSum, 12, 10, plain},
        {Attributes::OpponentPointSum, 10, 12, plain},
        {Attributes::SelfHandCount, 2, 1, plain},
        {Attributes::OpponentHandCount, 1, 2, plain},
        {Attributes::SelfPlayerCoin, 30, 12, plain},
        {Attributes::OpponentCoin, 12, 30, plain},
        {Attributes::LuckyRatio, 115, 100, plain},
        {Attributes::SwapNumMax, 3, 3, plain},
        {Attributes::CumSpend, 1, 0, plain},
        {Attributes::CumKill, 2, 0, plain},
        {Attributes::CumRound, 3, 0, plain},
        {Attributes::CumCoin, 4, 0, plain},
        {Attributes::AbsPointDiff, 2, 2, plain},
        {Attributes::MaxPointChangeValue, 3, 0, plain},
        {Attributes::CumCoinTimeGain, 5, 5, gold},
        {Attributes::CumCoinTimeReduce, 0, 0, plain},
        {Attributes::CumCoinGameGain, 7, 0, plain},
        {Attributes::CumCoinGameReduce, 8, 0, plain},
        {Attributes::Fuel, 6, 0, plain},
        {Attributes::SwapNum, 2, 0, plain},
    };
    for (const Case& one : cases) {
        config::Trigger_Config row;
        row.TriggerAttribute = one.attribute;
        row.Operator = "e";
        for (const auto& [from, value] : {std::pair(CampType::Player, one.player), {CampType::Enemy, one.enemy}}) {
            row.Amount = value;
            EXPECT_TRUE(CheckTriggerAttributeOperator(row, *one.event, nullptr, from))
                << engine::NameOf(one.attribute) << " of " << engine::NameOf(from);
            // One more than the right value has to fail. Otherwise an attribute that passes
            // without being compared would look correct.
            row.Amount = value + 1;
            EXPECT_FALSE(CheckTriggerAttributeOperator(row, *one.event, nullptr, from));
        }
        // An empty row asked for no side passes with none of these events.
        EXPECT_FALSE(CheckTriggerAttributeOperator({}, *one.event, nullptr, CampType::None));
    }
}

// These attributes are answered with yes or no by the sum of a hand, where 21 is the most it can
// hold.
TEST_F(TriggersTest, HandsAreEvenOddFullOrSpilled) {
    tests::DuelScene duel;
    duel.Begin();
    struct Case {
        std::vector<int> hand;
        std::vector<Attributes> stand;
    };
    using enum Attributes;
    // Answers are gathered in this order, which the expected lists have to follow.
    const std::vector<Attributes> asked = {SelfPointReachMax, SelfPointEven, SelfPointOdd, SelfPointBust,
                                           OpponentPointBust};
    // The sums are 5, 10, 21 and 22. So 21 is both full and odd, and 22 is spilled yet still
    // counts as even.
    const std::vector<Case> cases = {{{Five}, {SelfPointOdd}},
                                     {{Five, Five}, {SelfPointEven}},
                                     {{Seven, Seven, Seven}, {SelfPointReachMax, SelfPointOdd}},
                                     {{Seven, Five, Ten}, {SelfPointEven, SelfPointBust}}};
    const auto standing = [&](CampType side) {
        std::vector<Attributes> stand;
        std::ranges::copy_if(asked, std::back_inserter(stand), [&](Attributes attribute) {
            config::Trigger_Config row;
            row.TriggerAttribute = attribute;
            row.Operator = "e";  // is not asked
            // No hand here adds up to 99, so a row that passes shows that its amount was not
            // compared.
            row.Amount = 99;
            return CheckTriggerAttributeOperator(row, *Event(SkillTriggerType::OnBattleStart), nullptr, side);
        });
        return stand;
    };
    auto& hand = *Cards().GetPokerPileInfo(CampType::Player)->HandPile;
    for (const Case& one : cases) {
        // Each case takes the place of the hand before it; the last one, worth 22, stays for the
        // check after the loop.
        hand.InitPokers(PokerPile::CreateNewPokersNotAdd(one.hand, false, CampType::Player));
        EXPECT_EQ(standing(CampType::Player), one.stand) << one.hand.size();
    }
    // The enemy was dealt nothing: a sum of 0 is even, and its opponent is the player, whose hand
    // of 22 is still spilled.
    EXPECT_THAT(standing(CampType::Enemy), ElementsAre(SelfPointEven, OpponentPointBust));
}

TEST_F(TriggersTest, EventsBringWhatTheRowNames) {
    tests::DuelScene duel;
    duel.Begin();
    const auto card = duel.Deal(CampType::Player, {Seven}).front();
    const ObserverRef seven(card.get()), hero(&duel.Hero()), enemy(&duel.Enemy());
    // A 0 in one of these columns means that the row doesn't ask for it, except for the buff of
    // OnGetBuff, as the last case shows.
    const auto row = [](int triggerCard, int point, int buff) {
        config::Trigger_Config row;
        row.TriggerCard = triggerCard;
        row.TriggerPoint = point;
        row.TriggerBuff = buff;
        return row;
    };
    using enum SkillTriggerType;
    struct Case {
        std::shared_ptr<TriggerEventArgs> event;
        config::Trigger_Config row;
        bool passes;
    };
    // The moments differ in what they look at. A draw compares the card or its points, and one
    // match will do: a Seven passes a row that names the Five and 7 points. OnSwapCard passes with
    // 5 points asked although a Seven was swapped. WinCard and OnCoinGain turn down what the enemy
    // did, while DrawCard lets it through.
    const std::vector<Case> cases = {
        {Event(OnPokerDraw, hero, seven), row(0, 0, 0), true},
        {Event(OnPokerDraw, hero, seven), row(0, 7, 0), true},
        {Event(OnPokerDraw, hero, seven), row(Seven, 0, 0), true},
        {Event(OnPokerDraw, hero, seven), row(Five, 7, 0), true},  // either is enough
        {Event(OnPokerDraw, hero, seven), row(0, 5, 0), false},
        {Event(OnDrawedOut, seven, seven), row(Five, 0, 0), false},
        {Event(OnPokerDrop, seven, 7), row(0, 7, 0), false},  // that is no card
        {Event(OnSwapCard, seven, seven), row(0, 5, 0), true},
        {Event(WinCard, hero, hero), row(0, 0, 0), true},
        {Event(WinCard, enemy, enemy), row(0, 0, 0), false},
        {Event(OnCoinGain, enemy, 3), row(0, 0, 0), false},
        {Event(DrawCard, enemy, enemy), row(0, 0, 0), true},
        {Event(OnGetBuff, hero, 4), row(0, 0, 4), true},
        {Event(OnGetBuff, hero, 5), row(0, 0, 4), false},
        {Event(OnGetBuff, hero, 4), row(0, 0, 0), false},  // an ability has to name the buff
    };
    for (const Case& one : cases) {
        EXPECT_EQ(CheckTriggerAttributeOperator(one.row, *one.event, nullptr, CampType::Player), one.passes)
            << &one - cases.data();
    }
}

// The first half tests whom an event has to be about, with a new trigger for each question. The
// second keeps one trigger through seven rounds, since the count lives in the trigger. A
// TriggerCount of 0 means no counting.
TEST_F(TriggersTest, TheyAnswerWhoseEventItIsAndEachNthTime) {
    tests::DuelScene duel(R"(
[TbTrigger: TriggerType TriggerTarget TriggerCount]
9001:anybodys  OnSoldierAttak None  0
9002:own       OnSoldierAttak Own   0
9003:enemys    OnSoldierAttak Enemy 0
9004:self      OnSoldierAttak Self  0
9005:third     OnSoldierAttak Own   3
)");
    duel.Begin();
    const auto cards = duel.Deal(CampType::Player, {Seven, Five});
    duel.Deal(CampType::Enemy, {Ten});
    const ObserverRef self(cards[0]->Soldier()), friendly(cards[1]->Soldier()), enemy(&duel.Enemy());
    // The owner dies at the end of this line, so the reference is to somebody who was there once.
    // That is not the same as an empty reference, as the cases below show.
    const ObserverRef gone(std::make_unique<GameBuffOwner>().get());

    struct Case {
        int id;
        std::vector<bool> fires;  ///< for self, a friend, the enemy, somebody who is gone, nobody
    };
    // An event about nobody suits each of the four targets, Enemy and Self included. One about
    // somebody who is gone suits just the row with None, as it can't be told any more whose side
    // that was.
    for (const Case& one :
         {Case{9001, {true, true, true, true, true}}, Case{9002, {true, true, false, false, true}},
          Case{9003, {false, false, true, false, true}}, Case{9004, {true, false, false, false, true}}}) {
        std::vector<bool> fires;
        for (const ObserverRef& about : {self, friendly, enemy, gone, ObserverRef()}) {
            Trigger trigger(one.id, TriggerContentType::MonsterSKill, self);
            fires.push_back(trigger.CheckTrigger(*Event(SkillTriggerType::OnSoldierAttak, about), one.id, nullptr));
        }
        EXPECT_EQ(fires, one.fires) << one.id;
    }

    Trigger third(9005, TriggerContentType::MonsterSKill, self);
    std::vector<int> fired;
    for (int time = 1; time <= 7; ++time) {
        // Neither this event nor the next may be counted. This one is about the wrong side.
        EXPECT_FALSE(third.CheckTrigger(*Event(SkillTriggerType::OnSoldierAttak, enemy), 9005, nullptr));
        // Row 9001 would answer to anybody, so it is the id, not being that of the trigger, that
        // turns this down.
        EXPECT_FALSE(third.CheckTrigger(*Event(SkillTriggerType::OnSoldierAttak, self), 9001, nullptr));
        // The count goes 1, 2, then fires at 3 and starts again, so the next is 6, and round 7 is
        // the first of a new three. Had the two calls above been counted, it would fire sooner.
        if (third.CheckTrigger(*Event(SkillTriggerType::OnSoldierAttak, self), 9005, nullptr)) fired.push_back(time);
    }
    EXPECT_THAT(fired, ElementsAre(3, 6));

    // An id without a row gives a trigger that doesn't fire, and neither making nor asking it
    // throws.
    Trigger unknown(9999, TriggerContentType::SKill, self);
    EXPECT_FALSE(unknown.CheckTrigger(*Event(SkillTriggerType::None), 9999, nullptr));
}

// A key has three parts joined by "+": camp, kind and id. Finding somebody by key has to give the
// very object, so addresses are compared.
TEST_F(TriggersTest, KeysLeadBackToThoseWhoAreThere) {
    tests::DuelScene duel;
    duel.Begin();
    const auto card = duel.Deal(CampType::Enemy, {Seven}).front();
    const auto& deck = Cards().GetAllBattlePokersByCamp(CampType::Enemy);
    const Observer& hero = duel.Hero();
    const Observer& enemy = duel.Enemy();
    EXPECT_EQ(card->TriggerObserverUniqueID(), "Enemy+Poker+");  // no deck has it
    struct Case {
        std::string key;
        const Observer* who;
    };
    // Any name will do for the enemy's character, while the player's has to be right. A dealt card
    // that no deck holds has an empty id and isn't found, nor is a kind such as GameBuffOwner.
    // Keys with two or four parts, or an empty one, lead to nobody instead of failing.
    for (const Case& one : {Case{hero.TriggerObserverUniqueID(), &hero}, Case{enemy.TriggerObserverUniqueID(), &enemy},
                            Case{"Enemy+Character+whoever", &enemy}, Case{"Player+Character+whoever", nullptr},
                            Case{deck[3]->TriggerObserverUniqueID(), deck[3].get()}, Case{"Enemy+Poker+", nullptr},
                            Case{"Player+GameBuffOwner+GameBuffOwner", nullptr}, Case{"Enemy+Character", nullptr},
                            Case{"Enemy+Character+1+2", nullptr}, Case{"", nullptr}}) {
        EXPECT_EQ(TriggerManager::GetTriggerObserverByUniqueID(one.key), one.who) << one.key;
    }
}

// One buff and one skill wait for the same trigger, and the test writes down who acts when. The
// order depends on _userDieImmediately, which is switched halfway.
TEST_F(TriggersTest, BuffsActFirstInTurnAndSkillsFirstAtOnce) {
    tests::DuelScene duel(R"(
[TbBuff]
9001:drum   like=_own_hero like=_heal TriggerId=fight_starts FixedChange=1 DurationAmount=9
[TbSkill: TriggerId]
9001:bell   fight_starts  SkillTypeEnums=RolePassiveSkill Effects=[{EffectType=Bet}]
)");
    duel.Begin();
    // The skill is given before the buff, so the lead of the buff in the first check isn't owed to
    // who came first.
    CustomGameEntry::Get<SkillManager>().InitSkill(SkillConfigType::GameSkill, {9001}, &duel.Hero(), false);
    duel.Await(CustomGameEntry::Get<BuffManager>().AddBuff(9001, &duel.Hero(), &duel.Hero(), nullptr, 0));
    std::vector<std::string> heard;
    // The event type can't be deduced from the arguments, which is why the calls below spell out
    // operator(). Only literals are passed as what, so keeping the bare pointer is fine.
    const auto hear = [&]<class T>(const char* what) {
        GameEntry::Event().Subscribe<T>(engine::On([&heard, what] { heard.push_back(what); }));
    };
    hear.operator()<SkillStartExcuteEventArgs>("skill");
    hear.operator()<BuffStartExcuteEventArgs>("buff");
    // The moment itself is written down too, which shows whether it was told to everybody and
    // whether that came before the actions.
    GameEntry::Event().Subscribe<TriggerEventArgs>(
        engine::On([&](const Value&, const std::shared_ptr<TriggerEventArgs>& event) {
            heard.push_back(engine::NameOf(event->TriggerType));
        }));
    const auto raise = [&](SkillTriggerType moment) {
        duel.Raise(moment);
        // A frame goes by before the list is taken, so what is told with the next frame is in it
        // as well. Taking the list leaves an empty one for the next moment.
        app.Frame();
        return std::exchange(heard, {});
    };
    EXPECT_THAT(raise(SkillTriggerType::OnBattleStart), ElementsAre("OnBattleStart", "buff", "skill"));
    CustomGameEntry::GameConfig()._userDieImmediately = true;
    // With the switch on, the skill goes first and OnBattleStart itself is no longer heard by the
    // subscribers.
    EXPECT_THAT(raise(SkillTriggerType::OnBattleStart), ElementsAre("skill", "buff"));
    // Only some moments are then told to everybody.
    EXPECT_THAT(raise(SkillTriggerType::OnDrawedOut), ElementsAre("OnDrawedOut"));
    EXPECT_THAT(raise(SkillTriggerType::OnPokerDraw), ElementsAre());
}
