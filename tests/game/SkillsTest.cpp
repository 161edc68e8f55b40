/*
 * Runs the skill manager inside a scripted duel, on small skill tables written as text, and checks
 * who acts, in what order, at what cost and for how long afterwards. A test teaches skills to an
 * observer, then raises a trigger or uses a skill by id, and lets frames pass. The fixture listens
 * for the event that a starting skill sends and notes its id and user data. Reading these notes
 * empties them, as a rule, so one step's result doesn't leak into the next.
 */
#include <gmock/gmock.h>

#include "config/ConfigComponent.h"
#include "engine/text/LocalizationComponent.h"
#include "game/Game.h"
#include "game/battle/soldiers/Soldier.h"
#include "game/buff/GameBuffOwner.h"
#include "game/duel/events/TriggerEventArgs.h"
#include "game/duel/events/TriggerManager.h"
#include "game/duel/skills/SkillManager.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "runtime/saves/GameConfig.h"
#include "support/DuelScene.h"
#include "support/Logged.h"
#include "ui/toolkit/popups/UITipsForm.h"

using namespace game;
using config::ResourceType;
using config::SkillTriggerType;
using engine::Task;
using engine::Value;
using runtime::AZorvEventName;
using runtime::CustomGameEntry;
using runtime::GameEntry;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;

namespace {

// Rows that begin with _ are patterns which others take over with like=. A skill built on _more
// raises the owner's SelfPointMax by 1, so the growth of MaxCardPoint tells how many took effect.
// The hundreds group the ids by test: 91 for costs, 92 for cooldowns, 93 for targets, 94 for
// skills that set each other off.
constexpr auto Rows = R"(
[TbSkill: TriggerId]
_more         NameId="More | 更多" DescId="{buff1} | {buff1}" SkillTypeEnums=RolePassiveSkill
              Buffs=[{like=_own_hero Attribute1=SelfPointMax AttributeAmount1=1}]
_use          like=_more SkillTypeEnums=RoleActiveSkill TriggerId=used

9001:first    fight_starts                                              like=_more
9002:second   {TriggerType=OnBattleStart TriggerTarget=Own}   like=_more
9003:third    fight_starts                                              like=_more

9101:gold     used  like=_use CostType=Coin    CostAmount=5
9102:diamond  used  like=_use CostType=Diamond CostAmount=5
9103:blood    used  like=_use CostType=HP      CostAmount=5

9201:rounds   used  like=_use CoolDownType=Round CoolDownAmount=2
9202:cycle    used  like=_use CoolDownType=Cycle CoolDownAmount=1
9203:cycles   used  like=_use CoolDownType=Cycle CoolDownAmount=2
9204:game     used  like=_use CoolDownType=Game  CoolDownAmount=1
9205:potion   used  like=_use CoolDownType=Game  CoolDownAmount=1 SkillTypeEnums=PotionActiveSkill

9301:nothing  used  like=_use Buffs=[]
9302:troops   used  like=_use Buffs=[{like=_own_soldiers Attribute1=Enhance AttributeAmount1=1}]
9303:discard  used  like=_use Effects=[{like=_pick_own EffectType=Drop TargetSelect2=Random}]
9304:spy      used  like=_use Effects=[{EffectType=Peek TargetType2=Enemy TargetRange2=Hand}]

9401:chain    fight_starts  like=_more Buffs=[poison]
9402:answer   {TriggerType=OnGetBuff TriggerBuff=poison}  like=_more

[TBMonsterSkill: NameId DescId TriggerId]
9501:soldiers "More | 更多" "{buff1} | {buff1}" fight_starts  Buffs=[{like=_own_hero Attribute1=SelfPointMax AttributeAmount1=1}]
)";

/// Has skills, and does what a test wants when they act.
class Guest : public GameBuffOwner {
public:
    bool IsSkillObserverActive() const override { return true; }
    // Runs ahead of the start event: when before throws, the skill's id is never noted. The error
    // leaves through the task, so whoever awaits it gets it. With frames at 0 there is no wait.
    Task<> BeforeSkillExecute(SkillBase& skill) override {
        if (before) before();
        for (int i = 0; i < frames; ++i) co_await engine::NextFrame();
    }
    std::function<void()> before;
    int frames = 0;
};

class SkillsTest : public testing::Test {
protected:
    SkillsTest() {
        duel.Begin();
        // Noted when a skill starts, not when it has worked. One that starts and then can't pay is
        // in the list too.
        GameEntry::Event().Subscribe<SkillStartExcuteEventArgs>(
            engine::On([this](const Value&, const std::shared_ptr<SkillStartExcuteEventArgs>& event) {
                acted.push_back(event->Skill->SkillId());
                userData.push_back(event->UserData);
            }));
    }

    // The type must fit the table that holds the ids: 9501 is in TBMonsterSkill and needs
    // MonsterSkill.
    void Learn(const Observer& who, std::vector<int> ids, SkillConfigType type = SkillConfigType::GameSkill) {
        skills.InitSkill(type, ids, &who, false);
    }
    void Use(const Observer& who, int id) {
        // The enemy is told apart by address; anybody else goes the player's way.
        duel.Await(&who == &duel.Enemy() ? skills.EnemyActiveSkill(id) : skills.PlayerActiveSkill(id));
        app.Frame();
    }
    // Takes the list and leaves an empty one, so a second call in a row returns nothing.
    std::vector<int> Acted() { return std::exchange(acted, {}); }
    /// The text that the player is told just now. It goes.
    int Tip() {
        // Stays 0 when the form isn't open or shows none of these texts. The tip is recognised by
        // its localized text, so a new refusal has to be added to the list to be seen here.
        int told = 0;
        if (const auto* tips = runtime::UIExtension::GetUI<toolkit::UITipsForm>(runtime::EUIFormId::UITipsForm)) {
            for (const int text : {20026, 20027, 20028, 20030, 20041}) {
                if (tips->m_TxtM_Content->Text() == GameEntry::Localization().GetString(text)) told = text;
            }
        }
        // Lets the tip disappear. Otherwise the next call could read this one again and take it
        // for an answer to a later use.
        for (int i = 0; i < 90; ++i) app.Frame();
        return told;
    }

    // The order of the members matters: the duel needs the running application, and logged writes
    // into problems, which must exist before it and outlive it.
    engine::Application app{{}};
    tests::DuelScene duel{Rows};
    SkillManager& skills = CustomGameEntry::Get<SkillManager>();
    std::vector<int> acted;
    std::vector<Value> userData;
    std::vector<std::string> problems;
    tests::Logged logged{problems};
};

}  // namespace

TEST_F(SkillsTest, TheOldestActsFirst) {
    // The order must be the same with either value of the setting.
    for (const bool atOnce : {false, true}) {
        CustomGameEntry::GameConfig()._userDieImmediately = atOnce;
        Guest guest;
        Learn(guest, {9002});
        // 9003 is learnt before 9001, so sorting by id would give a different order from the
        // expected one.
        Learn(duel.Hero(), {9003, 9001});
        const int limit = Duel().player->MaxCardPoint();
        duel.Raise(SkillTriggerType::OnBattleStart);
        app.Frame();
        EXPECT_THAT(Acted(), ElementsAre(9002, 9003, 9001));
        // Three skills, each worth 1.
        EXPECT_EQ(Duel().player->MaxCardPoint(), limit + 3);
        // The guest ends with this pass of the loop, so its skills must leave the manager first.
        // The last raise after the loop proves that none stayed behind.
        skills.RemoveSkillBySkillObserver(&guest);
        for (const int id : {9003, 9001}) skills.RemoveSkill(&duel.Hero(), id);
    }
    duel.Raise(SkillTriggerType::OnBattleStart);
    EXPECT_THAT(Acted(), IsEmpty());
}

TEST_F(SkillsTest, WhoCantPayIsRefused) {
    Learn(duel.Hero(), {9101, 9102, 9103});
    Learn(duel.Enemy(), {9101, 9102, 9103});
    auto& run = game::Hero();
    struct Case {
        bool isPlayer;
        int skill;
        int has;
        bool acts;
        int tip;
    };
    // Every cost is 5. With 5 the skill acts and leaves 0, even when it is paid in blood; with 4
    // it is refused and the 4 remain. The player is then told why, 20026 for money and 20027 for
    // health, while a refused enemy causes no tip.
    for (const Case& one :
         {Case{true, 9101, 5, true, 0}, Case{true, 9101, 4, false, 20026}, Case{true, 9102, 5, true, 0},
          Case{true, 9102, 4, false, 20026}, Case{true, 9103, 5, true, 0}, Case{true, 9103, 4, false, 20027},
          Case{false, 9101, 5, true, 0}, Case{false, 9101, 4, false, 0}, Case{false, 9103, 5, true, 0},
          Case{false, 9103, 4, false, 0}}) {
        // Fills all purses alike, so that a cost taken from the wrong one shows up in what is
        // left.
        run.Gold = run.Diamond = duel.Enemy().Gold = one.has;
        duel.Hero().Data()->SetCurHp(one.has);
        duel.Enemy().Data()->SetCurHp(one.has);
        Character& who = one.isPlayer ? static_cast<Character&>(duel.Hero()) : duel.Enemy();
        Use(who, one.skill);
        // Picks the purse that should have paid. Diamonds are always looked up in the player's
        // run.
        const int left = one.skill == 9103   ? who.Data()->CurHp()
                         : one.skill == 9102 ? run.Diamond
                         : one.isPlayer      ? run.Gold
                                             : duel.Enemy().Gold;
        const std::string name = (one.isPlayer ? "player " : "enemy ") + std::to_string(one.skill);
        EXPECT_EQ(Acted() == std::vector{one.skill}, one.acts) << name;
        EXPECT_EQ(left, one.acts ? 0 : one.has) << name;
        EXPECT_EQ(Tip(), one.tip) << name;
    }
    // The last case left the player with 4 diamonds, less than the cost of 5, and the enemy's
    // skill acts all the same.
    Use(duel.Enemy(), 9102);  // has no diamonds, and needs none
    EXPECT_THAT(Acted(), ElementsAre(9102));
    EXPECT_THAT(problems, IsEmpty());  // a refusal is no error
}

TEST_F(SkillsTest, WhatWasSpentMeanwhileBuysNothing) {
    Guest guest;
    Learn(guest, {9001});
    Learn(guest, {9101});
    auto& run = game::Hero();
    run.Gold = 5;
    // The gold goes between the choice of the skill and its payment: 9101 costs 5 and finds 0. It
    // has started by then and is noted, but its buff never comes and MaxCardPoint stays as it was.
    guest.before = [&] { run.Gold = 0; };
    const int limit = Duel().player->MaxCardPoint();
    duel.Raise(SkillTriggerType::OnActiveSkill, &guest);  // names no skill
    EXPECT_EQ(std::exchange(problems, {}).size(), 1u);
    // This event carries the skill's id, which an OnActiveSkill trigger needs. The one raised
    // before had none and logged one problem.
    auto event = TriggerEventArgs::Create(&guest, SkillTriggerType::OnActiveSkill, {}, 9101);
    GameEntry::Event().Fire({}, event);
    // Fire gives nothing to wait for, so a few frames must do.
    for (int i = 0; i < 10; ++i) app.Frame();
    EXPECT_THAT(Acted(), ElementsAre(9101));
    EXPECT_EQ(Duel().player->MaxCardPoint(), limit);
    EXPECT_TRUE(skills.SkillObserverHasSkill(&guest, 9101)->SkillCoolDownIsOver());
}

TEST_F(SkillsTest, CooldownsLastAsLongAsTheySay) {
    GameInningData& data = Duel().GameInningData;
    const std::vector<int> ids = {9201, 9202, 9203, 9204, 9205};
    Learn(duel.Hero(), ids);
    // Round cooldowns count from the round of use, so the round is set before anything is used.
    data.CurRoundData.CurRound = 1;
    for (const int id : ids) Use(duel.Hero(), id);
    EXPECT_EQ(Acted(), ids);
    const auto ready = [&] {
        std::vector<int> ready;
        // Keeps the order of ids, which the expected lists rely on.
        std::ranges::copy_if(ids, std::back_inserter(ready), [&](int id) {
            return skills.SkillObserverHasSkill(&duel.Hero(), id)->SkillCoolDownIsOver();
        });
        return ready;
    };
    // Does by hand what a duel does between cycles. The numbers change before the event is sent,
    // so whoever hears it finds the new cycle.
    const auto endCycle = [&] {
        data.CurRoundData.CurRound = 0;
        ++data.CurCycle;
        duel.Send(AZorvEventName::EVENT_ON_CYCLE_OVER);
    };
    // A potion is ready again at once, although its row has the same cooldown as 9204.
    EXPECT_THAT(ready(), ElementsAre(9205));
    Use(duel.Hero(), 9202);
    EXPECT_EQ(Tip(), 20028);
    // 9201 waits 2 rounds: used in round 1, it is still closed in round 2 and opens in round 3.
    data.CurRoundData.CurRound = 2;
    EXPECT_THAT(ready(), ElementsAre(9205));
    data.CurRoundData.CurRound = 3;
    EXPECT_THAT(ready(), ElementsAre(9201, 9205));
    Use(duel.Hero(), 9201);
    EXPECT_THAT(ready(), ElementsAre(9205));
    // 9201 was used again in round 3 and by rounds alone would wait until 5. The end of the cycle
    // opens it early, together with 9202, which waits one cycle; 9203 needs the second one.
    endCycle();
    EXPECT_THAT(ready(), ElementsAre(9201, 9202, 9205));
    endCycle();
    EXPECT_THAT(ready(), ElementsAre(9201, 9202, 9203, 9205));
    // Used again just before the game ends, 9203 is freed without its two cycles. 9204 stays
    // closed even then.
    Use(duel.Hero(), 9203);
    duel.Send(AZorvEventName::EVENT_ON_GAME_OVER);
    EXPECT_THAT(ready(), ElementsAre(9201, 9202, 9203, 9205));
}

TEST_F(SkillsTest, SomebodyMustBeThereToActOn) {
    Learn(duel.Hero(), {9301, 9302, 9303, 9304});
    const auto can = [&](int id) {
        Use(duel.Hero(), id);
        return std::pair(!Acted().empty(), Tip());
    };
    // With nothing on the table, a skill without buffs and one for absent soldiers fail silently.
    // The two that pick cards tell the player 20041.
    EXPECT_EQ(can(9301), std::pair(false, 0));
    EXPECT_EQ(can(9302), std::pair(false, 0));
    EXPECT_EQ(can(9303), std::pair(false, 20041));
    EXPECT_EQ(can(9304), std::pair(false, 20041));
    duel.Deal(CampType::Player, {1007});
    const auto other = duel.Deal(CampType::Enemy, {1007}).front();
    EXPECT_EQ(can(9302), std::pair(true, 0));
    EXPECT_EQ(can(9303), std::pair(true, 0));
    // There is an enemy card now, but it lies open and there is nothing to peek at, hence another
    // text. Once it is turned over the same skill works.
    EXPECT_EQ(can(9304), std::pair(false, 20030));
    other->IsBack = true;
    EXPECT_EQ(can(9304), std::pair(true, 0));

    // A card's own abilities belong to the hand.
    const auto card = duel.Deal(CampType::Player, {1007}).front();
    Learn(*card, {9001});
    duel.Raise(SkillTriggerType::OnBattleStart);
    // Looks for this one id, so skills that other cards may bring don't disturb the test.
    EXPECT_THAT(Acted(), Contains(9001));
    Cards().GetPokerPileInfo(CampType::Player)->HandToDiscard();
    duel.Raise(SkillTriggerType::OnBattleStart);
    EXPECT_THAT(Acted(), Not(Contains(9001)));
}

TEST_F(SkillsTest, OneThatFailsStopsNothing) {
    for (const bool atOnce : {false, true}) {
        CustomGameEntry::GameConfig()._userDieImmediately = atOnce;
        Guest guest;
        // Thrown before the start event, so 9001 isn't noted. The error must end up in the log,
        // and 9003, next in line, must still act.
        guest.before = [] { throw engine::Error("the trap door jams"); };
        Learn(guest, {9001});
        Learn(duel.Hero(), {9003});
        duel.Raise(SkillTriggerType::OnBattleStart);
        app.Frame();
        EXPECT_THAT(Acted(), ElementsAre(9003));
        EXPECT_THAT(std::exchange(problems, {}), ElementsAre(testing::HasSubstr("the trap door jams")));
        skills.RemoveSkillBySkillObserver(&guest);
        skills.RemoveSkill(&duel.Hero(), 9003);
    }
}

TEST_F(SkillsTest, EachActsOnItsOwnEvent) {
    Learn(duel.Hero(), {9205});
    duel.Await(skills.PotionActiveSkill(9205, "bottle"));
    // The user data given to a potion arrives unchanged in its start event.
    EXPECT_THAT(std::exchange(userData, {}), ElementsAre(Value("bottle")));
    // Throws away the potion's id, so that the list below holds just the two others.
    Acted();

    // The second answers what the first sets off, while that one still acts.
    CustomGameEntry::GameConfig()._userDieImmediately = true;
    Learn(duel.Hero(), {9401, 9402});
    duel.Raise(SkillTriggerType::OnBattleStart, {}, "curtain up");
    app.Frame();
    EXPECT_THAT(Acted(), ElementsAre(9401, 9402));
    // Each skill gets the user data of the event that set it off: 9401 the text raised here, 9402
    // the number that comes with the buff.
    EXPECT_THAT(userData, ElementsAre(Value("curtain up"), Value(4)));
}

TEST_F(SkillsTest, TheyGoWithThoseWhoHaveThem) {
    const auto cards = duel.Deal(CampType::Player, {1007, 1005});
    // Kept as references because the manager is asked about them again after one has died.
    const ObserverRef falls(cards[0]->Soldier()), stays(cards[1]->Soldier());
    for (const ObserverRef& who : {falls, stays}) Learn(*who, {9501}, SkillConfigType::MonsterSkill);
    Learn(duel.Hero(), {9001});
    Learn(*cards[0], {9003});
    // Answers in a fixed order: hero, card, the soldier who falls, the one who stays.
    const auto having = [&] {
        std::vector<bool> having;
        having.push_back(skills.SkillObserverHasSkill(&duel.Hero(), 9001) != nullptr);
        having.push_back(skills.SkillObserverHasSkill(cards[0].get(), 9003) != nullptr);
        for (const ObserverRef& who : {falls, stays}) {
            having.push_back(skills.SkillObserverHasSkill(who, 9501) != nullptr);
        }
        return having;
    };
    EXPECT_THAT(having(), ElementsAre(true, true, true, true));
    // A soldier's skills go with his death, and those of a living one at the end of the cycle.
    // Hero and card keep theirs until the scene is left.
    duel.Await(falls.As<Soldier>()->DoDie(true));
    EXPECT_THAT(having(), ElementsAre(true, true, false, true));
    duel.Send(AZorvEventName::EVENT_ON_CYCLE_OVER);
    EXPECT_THAT(having(), ElementsAre(true, true, false, false));
    skills.OnLeaveScene();
    EXPECT_THAT(having(), ElementsAre(false, false, false, false));
}

TEST_F(SkillsTest, AnotherSceneHearsNothingOfTheLast) {
    CustomGameEntry::GameConfig()._userDieImmediately = true;
    Guest slow, guest;
    // Keeps 9001 busy for 5 frames, so the scene changes while it is still under way.
    slow.frames = 5;
    Learn(slow, {9001});
    auto event = TriggerEventArgs::Create(nullptr, SkillTriggerType::OnBattleStart);
    Detach(skills.TriggerSkill({9}, event, 0));
    // A second trigger from the old scene. It must be dropped with that scene: 9001 is expected
    // once, not twice.
    Detach(skills.TriggerSkill({9}, event, 0));
    skills.OnLeaveScene();
    skills.OnEnterScene();
    Learn(guest, {9003});
    Detach(skills.TriggerSkill({9}, event, 0));
    for (int i = 0; i < 20; ++i) app.Frame();
    // 9003 comes first, so the new scene doesn't wait for what the old one left running.
    EXPECT_THAT(Acted(), ElementsAre(9003, 9001));
}

TEST_F(SkillsTest, WhatIsUsedAsADuelIsLeftIsUnknownInTheNext) {
    Learn(duel.Hero(), {9001, 9101});
    // Both tasks are held and not awaited, so the duel is left before they are done.
    const Task<> use = skills.PlayerActiveSkill(9101);
    const Task<> begins = TriggerManager::Fire(SkillTriggerType::OnBattleStart, nullptr, {});
    duel.Leave();
    duel.Begin();
    // Gives the new duel a skill with the same id. A trigger left over from the old one would find
    // it and be noticed.
    Learn(duel.Hero(), {9001});
    for (int i = 0; i < 20; ++i) app.Frame();
    EXPECT_THAT(Acted(), IsEmpty());
    EXPECT_THAT(problems, IsEmpty());
}

TEST_F(SkillsTest, AnUnknownOneEndsTheList) {
    // The same id twice in one call is learnt twice. The unknown id logs one problem and ends the
    // list, so 9003 behind it is never learnt.
    Learn(duel.Hero(), {9001, 9001, 12345, 9003});
    EXPECT_EQ(std::exchange(problems, {}).size(), 1u);  // the unknown one
    duel.Raise(SkillTriggerType::OnBattleStart);
    app.Frame();
    EXPECT_THAT(Acted(), ElementsAre(9001, 9001));
    Learn(duel.Hero(), {9001});
    EXPECT_EQ(std::exchange(problems, {}).size(), 1u);  // he has learnt it before
}
