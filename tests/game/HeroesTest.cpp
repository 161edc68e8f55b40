/*
 * Plays duels and checks what happens to the two heroes: blows, changed maxima, gold, skills from
 * relics and potions, falling, walking, and the glasses that show how two hands compare. Each case
 * calls duel.Begin() before it touches a character. Work that takes game time is a Task; it is
 * awaited through the duel, or detached and driven on with Frames when something else has to
 * happen meanwhile. The fixture writes down trigger events as they arrive, so that cases can also
 * check which ones came and in what order.
 */
#include <gmock/gmock.h>

#include <fmt/format.h>

#include "config/Tables.h"
#include "config/tables/ItemTables.h"
#include "engine/entity/EntityComponent.h"
#include "engine/event/EventComponent.h"
#include "game/Game.h"
#include "game/battle/heroes/Phantoms.h"
#include "game/battle/round/GameBattleLogic.h"
#include "game/battle/soldiers/SoldierManager.h"
#include "game/duel/events/TriggerEventArgs.h"
#include "game/duel/skills/SkillManager.h"
#include "game/flow/SceneManager.h"
#include "runtime/constants/AssetUtility.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/time/AwaitableExtensions.h"
#include "support/AppTest.h"
#include "support/DuelScene.h"

using namespace game;
using config::Attributes;
using config::SkillTriggerType;
using engine::Task;
using runtime::CustomGameEntry;
using runtime::GameEntry;
using testing::ElementsAre;
using testing::FloatNear;
using testing::IsEmpty;

namespace {

constexpr int Imp = 1003, Soot = 1005, Anvil = 1008;

class HeroesTest : public tests::AppTest {
protected:
    // Events are kept as names, in the order they arrive, until a case empties the list.
    HeroesTest() {
        GameEntry::Event().Subscribe<TriggerEventArgs>(
            engine::On([this](const engine::Value&, const std::shared_ptr<TriggerEventArgs>& event) {
                heard.push_back(engine::NameOf(event->TriggerType));
            }));
    }

    /// Seconds of game time until it ends.
    double TimeOf(const Task<>& task) {
        // Reads the clock of the app before and after. A task that isn't done within 1200 frames
        // fails the check, so an animation that got stuck can't hold up the whole run.
        const double begun = app.Clock().Time();
        EXPECT_TRUE(app.FrameUntil([&] { return task.Done(); }, 1200));
        return app.Clock().Time() - begun;
    }

    tests::DuelScene duel;
    std::vector<std::string> heard;
};

TEST_F(HeroesTest, ABlowIsWhatArmourAndEffectRatioLeaveOfIt) {
    duel.Begin();
    LogicEntityBase& side = *Duel().player;
    CharacterData& data = *duel.Hero().Data();
    struct Blow {
        int attack, armour;
        float ratio;
        int damage;
    };
    // Armour is taken off first, what is left can't go below 0, then the ratio applies and the
    // fraction is dropped: (7 - 2) * 1.5 = 7.5 costs 7 hit points. Negative armour adds to the
    // blow, 7 + 2 = 9.
    for (const Blow& blow : {Blow{5, 0, 1, 5}, {5, 8, 1, 0}, {7, 2, 1.5f, 7}, {7, -2, 1, 9}, {7, 0, 0, 0}}) {
        SCOPED_TRACE(blow.attack);
        side.FixedDamageReduce = blow.armour;
        side.PlayerEffectRatio = blow.ratio;
        data.SetCurHp(80);
        duel.Await(duel.Hero().OnHit(blow.attack, {}, false, 1, false, false));
        EXPECT_EQ(data.CurHp(), 80 - blow.damage);
        EXPECT_THAT(std::exchange(heard, {}), ElementsAre("OnCharHurt")) << "also when nothing is left of it";
    }
    // The last blow left the ratio at 0. The list was emptied after it, so the three events below
    // come from this one blow with an attacker.
    side.PlayerEffectRatio = 1;
    duel.Await(duel.Hero().OnHit(1, &duel.Enemy(), true, 1, false, false));
    EXPECT_THAT(heard, ElementsAre("OnAttackCharacter", "OnCharHurt", "OnCharBeAttacked"));
}

TEST_F(HeroesTest, ALowerMaximumHidesHitPointsThatComeBackWithIt) {
    duel.Begin();
    CharacterData& data = *duel.Hero().Data();
    data.SetCurHp(75);
    // Changes add up in one sum, and the floor of 1 applies to the result and not to the sum: 80 -
    // 20 - 99 + 119 is 80 again. Had the floor been stored, the last step would give 120. The 75
    // hit points return as well, though 60 and then 1 were shown in between.
    const auto change = [&](int amount) {
        duel.Await(duel.Hero().RefreshBuffAttribute(nullptr, {{Attributes::SelfHPMax, amount}}, false));
        return std::pair(data.CurHp(), data.ExportMaxHp());
    };
    EXPECT_EQ(change(-20), std::pair(60, 60));
    EXPECT_EQ(change(-99), std::pair(1, 1)) << "somebody who stands has a hit point";
    EXPECT_EQ(change(119), std::pair(75, 80));
}

/// Buffs move gold between the heroes. A side that loses it loses more when its effect ratio is the higher one.
TEST_F(HeroesTest, GoldGoesFromOneToTheOther) {
    duel.Begin();
    struct Case {
        CampType whose;
        int amount;
        float player, enemy;  // effect ratios
        const char* change;   // the player's gold and hit points, the enemy's
    };
    // A positive amount goes to the hero named first, a negative one away from him. What the
    // loser's purse can't cover is taken from his hit points: of 10, the enemy pays 4 in gold and
    // 6 in hit points. With a ratio of 1.5 for the loser against 1, the 3 become 4.5, and 4 change
    // hands.
    for (const Case& one : {Case{CampType::Player, 3, 1, 1, "+3 +0, -3 +0"},
                            {CampType::Player, 10, 1, 1, "+10 +0, -4 -6"},
                            {CampType::Player, 3, 1, 1.5f, "+4 +0, -4 +0"},
                            {CampType::Player, 3, 1.5f, 1, "+3 +0, -3 +0"},
                            {CampType::Player, -3, 1, 1, "-3 +0, +3 +0"},
                            {CampType::Player, -3, 2, 1, "-6 +0, +6 +0"},
                            {CampType::Enemy, 3, 1, 1, "-3 +0, +3 +0"},
                            {CampType::Enemy, 12, 1, 1, "-10 -2, +12 +0"},
                            {CampType::Enemy, -3, 1, 1, "+3 +0, -3 +0"}}) {
        SCOPED_TRACE(fmt::format("{} {}, {} : {}", engine::NameOf(one.whose), one.amount, one.player, one.enemy));
        // Fills the purse and keeps a reference to it, so that gold further down reads what the
        // buff has made of it.
        int& gold = game::Hero().Gold = 10;
        duel.Enemy().Gold = 4;
        CharacterData &player = *duel.Hero().Data(), &enemy = *duel.Enemy().Data();
        const int own = player.CurHp(), other = enemy.CurHp();
        Duel().player->PlayerEffectRatio = one.player;
        Duel().enemy->PlayerEffectRatio = one.enemy;
        Character& whose = *Heroes().GetPlayerRole(one.whose);
        duel.Await(whose.RefreshBuffAttribute(nullptr, {{Attributes::SelfPlayerCoin, one.amount}}, true));
        EXPECT_EQ(fmt::format("{:+} {:+}, {:+} {:+}", gold - 10, player.CurHp() - own, duel.Enemy().Gold - 4,
                              enemy.CurHp() - other),
                  one.change);
        // Hit points go back to where they were, so no case starts with heroes worn down by the
        // one before.
        player.SetCurHp(own);
        enemy.SetCurHp(other);
    }
    // The last case left him 1 gold. A loss through a buff may eat into hit points, but a cost
    // that he can't cover is refused, and the answer is there without a frame passing.
    const Task<bool> skill = duel.Enemy().ConsumeGold(99, ResourceChangeType::EnemySkillCost, 0);
    EXPECT_FALSE(skill.Result()) << "he can't use what he can't pay";
}

TEST_F(HeroesTest, WhatHeGainsAndLosesInADuelBringsItsSkills) {
    duel.Begin();
    const auto knows = [&](int skill) {
        return CustomGameEntry::Get<SkillManager>().SkillObserverHasSkill(&duel.Hero(), skill) != nullptr;
    };
    auto& relics = *game::Run().RemainsData;
    const config::Remains_Config& relic = *relics.RemainsConfigs().front();
    const int skill = relic.GetSkillIds().front();
    // The second round shows that a relic added again brings its skill back, and that one removal
    // is enough to lose it once more.
    for (int i = 0; i < 2; ++i) {
        EXPECT_TRUE(knows(skill));
        relics.RemoveRemains(relic.Id);
        EXPECT_FALSE(knows(skill)) << "he had it twice";
        relics.AddRemains(relic.Id);
    }
    constexpr int firewater = 2;
    const int sip = Tables().TBPotion->Get(firewater).GetSkillIds().front();
    EXPECT_FALSE(knows(sip));
    // No frame runs between adding and asking, so the skill has to be there as soon as AddPotion
    // returns.
    for (int i = 0; i < 2; ++i) game::Run().PotionData->AddPotion(firewater);
    EXPECT_TRUE(knows(sip));
    CustomGameEntry::Get<SkillManager>().RemoveSkill(&duel.Hero(), sip);
    EXPECT_FALSE(knows(sip)) << "two of a kind share it";
}

TEST_F(HeroesTest, AnotherPlayersRelicsFightForHim) {
    PvpEnemyPersistenceData opponent;
    auto run = std::make_shared<PersistenceData>();
    run->RemainsPersistenceData.Remains = game::Run().RemainsData->Remains;
    opponent.GameData = run;
    // The opponent has to be in the run before Begin sets up the enemy. The cast limits the
    // assignment to the part that PvpEnemyData has in common with the saved form.
    game::Run().PvpEnemyData = std::make_shared<PvpEnemyData>();
    static_cast<PvpEnemyPersistenceData&>(*game::Run().PvpEnemyData) = opponent;
    duel.Begin();
    // The opponent was given the player's own list of relics, so the skill of the player's first
    // relic is the one to look for on the enemy.
    const int skill = game::Run().RemainsData->RemainsConfigs().front()->GetSkillIds().front();
    EXPECT_TRUE(CustomGameEntry::Get<SkillManager>().SkillObserverHasSkill(&duel.Enemy(), skill));
}

TEST_F(HeroesTest, WhoFallsIsGoneEvenWhenTheDuelEndsMeanwhile) {
    duel.Begin();
    // Dying starts as work of the duel and is left running, and five frames later the duel ends in
    // the middle of it. The enemy is still there at that moment, and has to be gone later although
    // nobody awaits his end.
    Duel().WithinDuel([&] { Detach(duel.Enemy().DoDie()); });
    Frames(5);
    Duel().GameEnd();
    EXPECT_TRUE(Heroes().CharacterEnemyEntityLogic());
    Frames(120);
    EXPECT_FALSE(Heroes().CharacterEnemyEntityLogic());
}

/// Who falls by an ability while his line strikes the hero has no last words.
TEST_F(HeroesTest, SoldiersFallSilentlyWhileTheyStrikeAHero) {
    duel.Begin();
    using Part = GameBattleLogicData::GameBattleStateType;
    for (const Part part : {Part::BattleAttackEnd, Part::BattleAttackRole}) {
        const auto card = duel.Deal(CampType::Player, {Soot}).front();
        CustomGameEntry::Get<GameBattleLogic>().GameBattleLogicData.gameBattleStateType = part;
        duel.Await(card->Soldier()->ChangeAttribute({{Attributes::CreatureDamage, 99}}, {}, &duel.Enemy()));
        // Drops what the dealing and the damage set off, so that the count below covers the sweep
        // alone.
        heard.clear();
        const Task<bool> sweep = CustomGameEntry::Get<SoldierManager>().SoldierCheckDie();
        duel.Await(sweep);
        EXPECT_TRUE(sweep.Result());
        EXPECT_FALSE(card->Soldier());
        // The comparison on the right gives 1 or 0, which is the number of announcements wanted:
        // one in BattleAttackEnd, none in BattleAttackRole.
        EXPECT_EQ(std::ranges::count(heard, "OnSoldierDead"), part == Part::BattleAttackEnd);
    }
}

TEST_F(HeroesTest, TheyHaveTheirPlacesAndOthersComeBy) {
    duel.Await(runtime::AwaitableExtensions::LoadSceneAsync(
        GameEntry::Scene(), runtime::AssetUtility::Scene::GetSceneAsset("BusinessAssets", "BattleScene")));
    duel.Begin();
    const auto x = [](const Character& who) { return who.Owner().WorldPosition().x; };
    EXPECT_THAT(x(duel.Hero()), FloatNear(-7.55f, 0.01f));
    EXPECT_THAT(x(duel.Enemy()), FloatNear(7.55f, 0.01f));
    // Done twice, because a visitor who has left must not stand in the way of the next one.
    for (int i = 0; i < 2; ++i) {
        constexpr int bossDang = 2;
        duel.Await(Heroes().SpawnNpcEntityByEnemyId(bossDang, {11, 0, 0}, {4, 0, 0}, 1.5f));
        Frames(60);
        // Ends the case when nobody came, as the next line goes through the pointer.
        ASSERT_TRUE(Heroes().CharacterNpcEntityLogic()) << i;
        EXPECT_THAT(x(*Heroes().CharacterNpcEntityLogic()), FloatNear(4, 0.01f));
        duel.Await(Heroes().ShowNpcAnim(false));
        EXPECT_FALSE(Heroes().CharacterNpcEntityLogic());
    }
    EXPECT_NEAR(TimeOf(Heroes().PlayerMoveToNext()), 2, 0.05);
    EXPECT_THAT(x(duel.Hero()), FloatNear(10.1f, 0.01f));
}

// The great glasses

TEST_F(HeroesTest, GlassesClashAndTheLosersBreaks) {
    struct Case {
        std::vector<int> own, enemys;
        double seconds;
        const char* counts;
    };
    std::vector<std::string> counts;
    PhantomFigure::CountPoints = [&](CampType side, int points, float) {
        counts.push_back(fmt::format("{} {}", engine::NameOf(side), points));
    };
    // What both sides have in common cancels out and the stronger one shows the rest: Anvil and
    // Imp against Anvil leave 3 for the player and 0 for the enemy. The enemy is counted first
    // whoever wins. Three Anvils against one count nothing, and it is over sooner, after 1.6
    // seconds instead of 2.1.
    for (const Case& one : {Case{{Anvil, Imp}, {Anvil}, 2.1, "Enemy 0, Player 3"},
                            {{Anvil}, {Anvil, Imp}, 2.1, "Enemy 3, Player 0"},
                            {{Anvil}, {Anvil}, 2.1, "Enemy 0, Player 0"},
                            {{Anvil, Anvil, Soot}, {Anvil, Anvil, Soot}, 2.6, "Enemy 0, Player 0"},
                            {{Anvil, Anvil, Anvil}, {Anvil}, 1.6, ""}}) {
        SCOPED_TRACE(one.counts);
        duel.Begin();
        duel.Await(Phantoms::Birth());
        duel.Deal(CampType::Player, one.own);
        duel.Deal(CampType::Enemy, one.enemys);
        EXPECT_NEAR(TimeOf(Phantoms::Compare()), one.seconds, 0.06);
        EXPECT_EQ(fmt::format("{}", fmt::join(std::exchange(counts, {}), ", ")), one.counts);
        // Hides what this duel left on the table before the next one begins.
        GameEntry::Entity().HideAllLoadedEntities();
    }
    // The function refers to the local list of counts, while CountPoints is static and would
    // outlive it.
    PhantomFigure::CountPoints = nullptr;
}

TEST_F(HeroesTest, AGlassGrowsUntilItBreaks) {
    duel.Begin();
    duel.Await(Phantoms::Birth());
    PhantomFigure& glass = *duel.Hero().PhantomFigure();
    const engine::Object& size = *glass.Owner().Find("pos/scale");
    // The scale is 1.5 plus the progress, which is held between 0 and 1: 0.4 gives 1.9, and 1.3
    // stops at 2.5.
    for (const auto& [progress, scale] : {std::pair(-0.2f, 1.5f), {0.4f, 1.9f}, {1.3f, 2.5f}}) {
        // This slow growth is overtaken after five frames. If it went on beside the newer one, it
        // would pull the glass towards 2.2 during the frames that follow.
        Detach(glass.PlayPointProgressAnim(0.7f, 2));
        Frames(5);
        duel.Await(glass.PlayPointProgressAnim(progress, 0.3f));
        Frames(150);
        EXPECT_FLOAT_EQ(size.Scale().x, scale) << "the latest call holds";
    }
    duel.Await(glass.PlayBoomAnim());
    // A broken glass no longer follows. Progress 0 would mean a scale of 1.5, yet it stays at 2.5
    // and hidden.
    duel.Await(glass.PlayPointProgressAnim(0, 0.3f));
    EXPECT_FLOAT_EQ(size.Scale().x, 2.5f);
    EXPECT_FALSE(glass.Owner().IsActive());

    // It is born anew while the end of its hero still plays.
    duel.Await(glass.PlayBirthAnim());
    // The dying is left running while the glass is born again. When its end comes, it must not
    // hide the new glass.
    Detach(glass.CharacterDieAnim());
    Frames(5);
    duel.Await(glass.PlayBirthAnim());
    Frames(60);
    EXPECT_TRUE(glass.Owner().IsActive());

    // Five frames let the comparison get under way before the hero dies and takes his glass along.
    // Failed is asked as well, since Done alone wouldn't tell a proper end from an error.
    const Task<> clash = Phantoms::Compare();
    Frames(5);
    duel.Hero().Die();
    Frames(200);
    EXPECT_TRUE(clash.Done() && !clash.Failed()) << "whoever waits for a glass goes on when it is gone";
}

}  // namespace
