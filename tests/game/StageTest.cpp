/*
 * Puts soldiers, heroes, effects and scenery on a running stage and checks how they move, how long
 * they last and what is left when they go. Most tests bring an actor, start something on it and
 * then run frames until it is done, measuring by the game's clock. Instances return to pools and
 * are handed out again, so several tests check that a new user inherits nothing from the one
 * before. One test plays a whole show with and without a window and compares its course.
 */
#include <gmock/gmock.h>

#include "config/ConfigComponent.h"
#include "config/MakeTables.h"
#include "engine/core/Application.h"
#include "engine/draw/Screen.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Layouts.h"
#include "engine/window/Window.h"
#include "game/battle/behaviours/CommonBattleBehaviour.h"
#include "game/battle/behaviours/FeedbackPlayerBehaviour.h"
#include "game/battle/behaviours/LifeTimeBehaviour.h"
#include "game/battle/behaviours/MoveToPointBehaviour.h"
#include "game/battle/behaviours/SoldierAnimationBehaviour.h"
#include "game/battle/effects/DamageNumberManager.h"
#include "game/battle/effects/EffectManager.h"
#include "game/battle/effects/UIEffectManager.h"
#include "game/battle/stage/CharacterUIComponent.h"
#include "runtime/constants/BusinessConstants.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/saves/GameConfig.h"
#include "support/AppTest.h"
#include "support/StageShow.h"
#include "ui/toolkit/tips/HoverTipTrigger.h"

using namespace engine;
using namespace game;
using runtime::CustomGameEntry;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

std::vector<std::string> Play(bool isSeen, float speed) {
    // Each run has an application of its own, which is gone before the next run begins.
    Application app({});
    app.Clock().SetSpeed(speed);
    if (isSeen) {
        Get<Window>().Open({.picturesOnly = true});
        Get<Screen>().SetSize(320, 180);
    }
    tests::StageShow show;
    show.Play();
    // The limit of 60 seconds keeps a show that hangs from blocking the test. The check after the
    // loop tells a real end from the limit.
    while (!show.IsOver() && app.Clock().Time() < 60) {
        // The picture is thrown away. Capturing now and then is there to see whether drawing
        // changes the course of the show.
        if (isSeen && app.Clock().Frame() % 60 == 0) Get<Screen>().Capture([](const Image&) {});
        app.Frame();
    }
    EXPECT_TRUE(show.IsOver());
    return show.Moments();
}

TEST(StageShowTest, TakesTheSameTimeSeenAndUnseen) {
    for (const float speed : {1.0f, 3.0f}) {
        const std::vector<std::string> unseen = Play(false, speed), seen = Play(true, speed);
        EXPECT_EQ(seen, unseen);
        // Two empty lists would be equal as well, so one known moment must be among them.
        EXPECT_THAT(unseen, testing::Contains(HasSubstr("croaker fell")));
    }
}

class StageTest : public tests::AppTest {
protected:
    tests::StageShow::Actor Bring(const std::string& name, bool isHero = false) {
        const auto actor = show.Bring(name, CampType::Player, 0, isHero);
        // The actor loads over several frames. Waiting is limited to 60.
        app.FrameUntil([&] { return actor.Done(); }, 60);
        return actor.Result();
    }
    /// Milliseconds of game time until it ends.
    int TimeOf(const Task<>& task) {
        // Time moves frame by frame, so the result can lie a little past the true end. The tests
        // allow 18 ms for that.
        const double begun = app.Clock().Time();
        app.FrameUntil([&] { return task.Done(); }, 600);
        return static_cast<int>(std::lround((app.Clock().Time() - begun) * 1000));
    }

    tests::StageShow show;
};

// Global because behaviours are created by their class alone and can't be handed a place to write
// to.
std::string Steps;

// The letter makes A and B separate classes, which matters because an entity holds one behaviour
// of each class.
template <char Name>
struct Stepping : AbstractBehaviourBase {
    void OnFixedStep(float, float) override { Steps += Name; }
};
using A = Stepping<'a'>;
using B = Stepping<'b'>;

TEST_F(StageTest, BehavioursStepInTheOrderInWhichTheyCame) {
    using Ext = CustomEntityLogicBaseExtension;
    const auto soldier = Bring("imp");
    const auto steps = [&] {
        Steps.clear();
        // Runs a single step directly, so the letters written are those of one round.
        soldier->UpdateBehaviour(0.02f, 0);
        return Steps;
    };
    A* first = &Ext::AddCustomBehaviour<A>(*soldier);
    Ext::AddCustomBehaviour<B>(*soldier);
    EXPECT_EQ(steps(), "ab");
    soldier->SetEnableBehaviour<A>(false);
    EXPECT_EQ(steps(), "b");
    EXPECT_EQ(soldier->Find<A>(), first) << "a disabled one is still there";
    // Adding a class that is already there returns the same object, enables it again and leaves it
    // in its place, so the order is still ab.
    EXPECT_EQ(&Ext::AddCustomBehaviour<A>(*soldier), first) << "there is one of each class";
    EXPECT_EQ(steps(), "ab");
    // Removing gives up the place. The same object comes back from the pool but now steps last,
    // hence ba.
    soldier->RemoveBehaviour<A>();
    EXPECT_EQ(&Ext::AddCustomBehaviour<A>(*soldier), first) << "it comes from the pool";
    EXPECT_EQ(steps(), "ba");

    // Fetched before the death, since soldier is empty afterwards. The object itself stays and is
    // used for the next one.
    Object& object = soldier->Owner();
    soldier->IsDie = true;
    soldier->Die();
    EXPECT_FALSE(soldier) << "this show is over";
    const auto next = Bring("crab");
    ASSERT_EQ(&next->Owner(), &object);
    // Both the mark of death and the added behaviour belonged to the former life and must be gone.
    EXPECT_FALSE(next->IsDie);
    EXPECT_FALSE(next->Find<A>());
}

TEST_F(StageTest, ALimitedLifeEndsWithTheStepAfterItsTime) {
    const auto soldier = Bring("imp");
    CustomEntityLogicBaseExtension::AddLifeTimeBehaviour(*soldier, 1);
    int steps = 0;
    for (; soldier && steps < 100; ++steps) {
        // Adding it again starts the second anew. A life of 1 ends with the 52nd step of 0.02,
        // counted from the last call, so the soldier goes after 20 + 52 = 72 steps and not after
        // 52.
        if (steps == 20) CustomEntityLogicBaseExtension::AddLifeTimeBehaviour(*soldier, 1);
        soldier->UpdateBehaviour(0.02f, 0);
    }
    EXPECT_EQ(steps, 20 + 52);
}

TEST_F(StageTest, WhatOutlivesItsEntityLeavesTheNextOneAlone) {
    Get<Window>().Open({.picturesOnly = true});  // figures fall apart only where they are seen
    const auto first = Bring("imp");
    Object& object = first->Owner();
    Ref<Animator> animator = first->figure->Owner().Get<Animator>();
    // Neither the run nor the falling apart is awaited. Both are still going when their soldier
    // dies below.
    Detach(first->Find<MoveToPointBehaviour>()->MoveToWithAnimation({3, 0, 0}, 0.5f, false));
    Detach(first->Find<CommonBattleBehaviour>()->SoldierDieEffect());
    const Object& head = first->figure->Part(Slot::Head)->Owner();
    const Vector3 whole = head.Position();
    Frames(12);
    // Makes sure that the head had really begun to fly off; otherwise the last check would prove
    // nothing.
    EXPECT_NE(head.Position(), whole);
    first->Die();

    // The same instance again, with the figure that it had.
    Application::The().Frame();
    const auto second = Bring("imp");
    ASSERT_EQ(&second->Owner(), &object);
    // Taken after the instance is in use again. From here on, any change would come from the first
    // soldier's tasks.
    const Vector3 place = object.Position(), scattered = head.Position();
    // The old run clears this flag when it ends. Setting it for the second soldier shows whether
    // it still does.
    animator->SetBool("1_Run", true);
    Frames(60);
    EXPECT_EQ(object.Position(), place);
    EXPECT_TRUE(animator->GetBool("1_Run")) << "the first one's run ended the second one's";
    EXPECT_EQ(head.Position(), scattered) << "the first one's death goes on";
}

TEST_F(StageTest, WhoWaitsForAMovementWaitsForItsLength) {
    const auto soldier = Bring("imp");
    const auto* battle = soldier->Find<CommonBattleBehaviour>();
    // A speed of 3 shortens the attack from 420 to 420 / 3 = 140 ms, and a speed of 0 counts as 1.
    // For names with length 0 the wait is over at once.
    const struct {
        const char* name;
        float speed;
        int length;
    } cases[] = {{"2_Attack_Normal", 1, 420}, {"2_Attack_Normal", 0, 420},
                 {"2_Attack_Normal", 3, 140}, {"death", 3, 300},
                 {"impact", 1, 1000},         {"hit", 1, 0},
                 {"un_hologram", 1, 0},       {"9_Dance", 1, 0}};
    for (const auto& one : cases) {
        const int took =
            TimeOf(const_cast<CommonBattleBehaviour*>(battle)->PlayAnimation(one.name, 0, true, one.speed));
        EXPECT_GE(took, one.length) << one.name << " " << one.speed;
        EXPECT_LE(took, one.length + 18) << one.name << " " << one.speed;
    }
    // Some cases play faster, and that speed mustn't stay on the figure.
    EXPECT_EQ(soldier->figure->Owner().Get<Animator>()->Speed(), 1);
}

TEST_F(StageTest, AnEffectLivesAsItsRowSays) {
    // The four rows differ in what ends them: a lifetime, the length of the animation, nothing,
    // and nothing but with a delayed start.
    runtime::GameEntry::Config().Tables = MakeTables(R"(
[TBEntity: AssetName LifeTime DemageTriggerTime]
1 Effect/Blade 1 0.4
2 Effect/Blade - -  AutoReadAnimLifeTime=1
3 Effect/Blade - -
4 Effect/Blade - -  DelayOffset=0.1
)");
    auto& effects = CustomGameEntry::Get<EffectManager>();
    // The time asked for can't shorten a row: 0.2 against 1 still gives 1. It can lengthen one:
    // 0.6 against an animation of 0.34 gives 0.6. Double speed halves the 1 to 0.5. The 9 marks an
    // effect without an end.
    const struct {
        int row;
        float asked, speed, life;
    } cases[] = {{1, 0.2f, 1, 1}, {1, 0, 2, 0.5f}, {2, 0, 1, 0.34f}, {2, 0.6f, 1, 0.6f}, {3, 0, 1, 9}};
    for (const auto& one : cases) {
        // Set by the callback once the effect has loaded, and empty again when the effect is
        // hidden, which is how its end is noticed.
        Shown<EffectEntity> shown;
        effects.SpawnEffect(
            one.row, one.asked, {1, 2, 0}, {}, {}, nullptr, {}, [&](EffectEntity& effect) { shown = &effect; },
            one.speed);
        ASSERT_TRUE(app.FrameUntil([&] { return bool(shown); }, 10));
        EXPECT_EQ(shown->Owner().Position(), (Vector3{1, 2, 0}));
        const double begun = app.Clock().Time();
        app.FrameUntil([&] { return !shown; }, 180);
        const double lived = app.Clock().Time() - begun;
        // An endless effect is watched for 180 frames and then has to be hidden through its row's
        // id.
        if (one.life > 3) {
            EXPECT_TRUE(shown) << "it has no end of its own";
            effects.HideAllEffectByTypeId(one.row);
            EXPECT_FALSE(shown);
        } else {
            EXPECT_NEAR(lived, one.life, 0.06) << one.row << " " << one.speed;
        }
    }
    {
        // The scene is left inside a scope that ends right after. If the manager tied later work
        // to that scope, the delayed effect of row 4 would never appear.
        const Scope procedure;
        const Scope::Use inside(procedure);
        effects.OnLeaveScene();
    }
    Shown<EffectEntity> late;
    effects.SpawnEffect(
        4, 0, {}, {}, {}, nullptr, {}, [&](EffectEntity& effect) { late = &effect; }, 1);
    Frames(12);
    EXPECT_TRUE(late) << "it doesn't end with whoever left the scene";

    const auto hit = [&](int row) {
        // Played at double speed, yet the hit of row 1 is still expected after 0.4 s, that is 400
        // ms.
        return TimeOf(effects.SpawnEffectByEntityTable(row, nullptr, CampType::Player, nullptr, {}, 2));
    };
    EXPECT_NEAR(hit(1), 400, 18) << "when its hit lands, at any speed";
    EXPECT_NEAR(hit(3), 300, 18) << "a row without times";
    EXPECT_EQ(hit(99), 0) << "no such row";
}

TEST_F(StageTest, AnEffectNeedsWhomItIsMeantFor) {
    const auto soldier = Bring("imp");
    bool isSeen = false;
    CustomGameEntry::Get<EffectManager>().SpawnEffect(
        121, 0, {}, {}, {}, soldier.Get(), {}, [&](EffectEntity&) { isSeen = true; }, 1);
    soldier->Die();  // while the effect is loading
    for (int i = 0; i < 20; ++i) {
        app.Frame();
        // Looked at in every frame, because an effect that came and went quickly would be missed
        // by one check at the end.
        ASSERT_FALSE(app.Root().GetInChildren<EffectEntity>()) << i;
    }
    EXPECT_FALSE(isSeen);
}

TEST_F(StageTest, FlightsAndNumbersAreUsedAgain) {
    using runtime::BusinessConstants::EntityAsset::UIEffect::CoinTrail;
    auto& flights = CustomGameEntry::Get<UIEffectManager>();
    const auto spawn = [&] {
        // The task ends when the flight has been made, not when it has landed; the flight itself
        // takes 0.2 s more.
        const auto task = flights.SpawnEffect(CoinTrail, {1, 1, 0}, 0.2f);
        app.FrameUntil([&] { return task.Done(); }, 10);
        return task.Result();
    };
    const auto one = spawn(), two = spawn();
    ASSERT_TRUE(one && two);
    // The first is still in the air, so the second can't be the same object.
    EXPECT_NE(one.Get(), two.Get());
    EXPECT_TRUE(one->IsActiveInTree());
    EXPECT_TRUE(app.FrameUntil([&] { return !one->IsActive() && !two->IsActive(); }, 60));
    // Both are free now, and the pool hands out the one that came first.
    EXPECT_EQ(spawn().Get(), one.Get()) << "the one that has waited longest";

    auto& numbers = CustomGameEntry::Get<DamageNumberManager>();
    const auto shown = [&] {
        std::vector<std::string> texts;
        for (const auto* number : numbers.Owner().GetAllInChildren<DamageNumber>()) texts.push_back(number->Shown());
        return texts;
    };
    // The number is shown behind its prefix, so 4 becomes -4. The second round starts after the
    // first number has gone and should take over its copy.
    for (const int wound : {4, 7}) {
        const auto task =
            numbers.Spawn(static_cast<float>(wound), {}, "-", {1, 0, 0, 1}, nullptr, EDamageNumberType::Heal);
        app.FrameUntil([&] { return task.Done(); }, 10);
        EXPECT_THAT(shown(), ElementsAre("-" + std::to_string(wound)));
        Frames(60);
        EXPECT_THAT(shown(), ElementsAre());
    }
    // Hidden ones are counted too. Without reuse there would be three: the pattern and two copies.
    EXPECT_EQ(numbers.Owner().GetAllInChildren<DamageNumber>(true).size(), 2u) << "the pattern and one copy";
}

TEST_F(StageTest, ABlowThrowsBackAndShakesOnlyWhenItIsHard) {
    const auto soldier = Bring("imp"), hero = Bring("odette", true);
    const auto hit = [&](bool isBuff, bool throwsBack) {
        // Compares the place before the blow with the one after it has ended, so a soldier who
        // came back would count as not moved.
        const float before = soldier->Owner().WorldPosition().x;
        TimeOf(soldier->Find<CommonBattleBehaviour>()->Hit(false, isBuff, throwsBack, 1, 0.05f));
        return soldier->Owner().WorldPosition().x - before;
    };
    EXPECT_NEAR(hit(false, true), -1.05f, 1e-4f) << "he is mirrored: backwards is to the left";
    EXPECT_EQ(hit(true, true), 0);
    EXPECT_EQ(hit(false, false), 0);

    auto* feedback = soldier->Find<FeedbackPlayerBehaviour>();
    EXPECT_GT(TimeOf(feedback->PlaySoldierHitEffect(1)), 0);
    // Removing and adding brings the same object back from the pool. It has no figure yet, so the
    // effect has nothing to play and is done at once.
    soldier->RemoveBehaviour<FeedbackPlayerBehaviour>();
    ASSERT_EQ(&CustomEntityLogicBaseExtension::AddCustomBehaviour<FeedbackPlayerBehaviour>(*soldier), feedback);
    EXPECT_TRUE(feedback->PlaySoldierHitEffect(1).Done()) << "it forgets the figure of its former life";

    // A reference into the saved settings, shared beyond this test, which is why it is set back to
    // false at the end.
    bool& hasLearned = runtime::GameConfig::SettingData::Data().IsTutorIsFinished;
    const auto slowest = [&](float damage) {
        const Task<> blow = hero->Find<CommonBattleBehaviour>()->CharacterHit(damage, 1);
        float speed = 1;
        // The condition is asked again and again while the blow lasts, so it also serves to catch
        // the lowest speed of the clock.
        app.FrameUntil([&] {
            speed = std::min(speed, app.Clock().Speed());
            return blow.Done();
        });
        // Gives the clock time to recover. It must be back at 1, or the next blow would start
        // slowed down.
        Frames(60);
        EXPECT_EQ(app.Clock().Speed(), 1);
        return speed;
    };
    hasLearned = false;
    // Before the tutorial is finished even a damage of 9 doesn't slow the game. Afterwards 4 still
    // doesn't, but 5 does.
    EXPECT_EQ(slowest(9), 1);
    hasLearned = true;
    EXPECT_EQ(slowest(4), 1);
    EXPECT_LT(slowest(5), 0.5f);
    hasLearned = false;
}

TEST_F(StageTest, APlaceKnowsWhereToStandAndHasTwoLooks) {
    auto& layouts = Get<Layouts>();
    // Two points share a name on purpose, and none is called SoldierPoint_Enemy, which has to give
    // the zero vector.
    layouts.Add("Hall", R"(<scene name="Hall">
        <image name="Day" size="1,1"/><image name="Night" size="1,1"/><image name="Ground" size="1,1" pos="3,0"/>
        <object name="Points"><object name="NpcEnterPoint" pos="1,2"/><object name="NpcEnterPoint" pos="5,5"/></object>
        <part type="BattleSceneComponent" BattleBgs="Day" SacrificeBgs="Night" GroudBgs="Ground"/>
    </scene>)");
    Object& hall = layouts.Make("Hall", nullptr);
    auto& place = *hall.Get<BattleSceneComponent>();
    EXPECT_EQ(place.GetPointPosition(PointType::NpcEnterPoint), (Vector3{1, 2, 0})) << "the first one";
    EXPECT_EQ(place.GetPointPosition(PointType::SoldierPoint_Enemy), Vector3());

    // The fade takes half a second and swaps the two looks: day ends at alpha 0, night at 1.
    EXPECT_NEAR(TimeOf(place.FadeToSacrifice()), 500, 18);
    EXPECT_EQ(hall.Find("Day")->Get<Graphic>()->color.a, 0);
    EXPECT_EQ(hall.Find("Night")->Get<Graphic>()->color.a, 1);
    place.MoveBgAnim(0.5f);
    Frames(40);
    // The second move goes on from where the first one ended. Together they shift the ground by 42
    // to the left, from 3 to -39.
    place.MoveBgAnim(0.5f);
    Frames(40);
    EXPECT_NEAR(hall.Find("Ground")->WorldPosition().x, 3 - 42, 1e-3f);
    // With no backgrounds left there is nothing to fade, so the task is done without waiting.
    place.BattleBgs.clear();
    place.SacrificeBgs.clear();
    EXPECT_TRUE(place.FadeToBattle().Done());
}

TEST_F(StageTest, AGamepadOpensTheTipOfAPanel) {
    const auto hero = Bring("marlow", true);
    auto* panel = hero->Owner().GetInChildren<CharacterUIComponent>();
    int opened = 0;
    // Counts how often the tip asks for its entries, which happens when it opens.
    toolkit::HoverTipTrigger::Create(panel->HoverTipTrigger.Get(), [&] {
        ++opened;
        return toolkit::HoverTipEntries();
    });
    auto& form = Object::Create("Form").Add<toolkit::HandleKeysConfigList>();
    form.m_HandleKeysConfigs.resize(1);
    // Links the panel to the form's list of selectable items. Hovering the first of them must then
    // open the panel's tip, once.
    panel->AddHandleKeysRow(2, form);
    ASSERT_TRUE(form.FirstSelect());
    form.FirstSelect()->OnHoverEnter();
    Frames(20);
    EXPECT_EQ(opened, 1);
}

}  // namespace
