// What the player may press, and when.
#include <gmock/gmock.h>

#include "game/Game.h"
#include "game/duel/skills/SkillManager.h"
#include "support/DuelScene.h"

using namespace game;
using engine::Task;
using runtime::CustomGameEntry;
using testing::ElementsAre;

namespace {

constexpr int HeartWarmer = 1, PaperGlue = 3, Thumb = 101, RaiseTheStakes = 2001, Switcheroo = 2003, WrongHat = 2007,
              FoldInHalf = 2010, StoveKing = 1010;  // ten points

class ControlsTest : public testing::Test {
protected:
    /// His turn; nobody plays.
    void Open() {
        duel.Begin();
        Duel().CurrentGameProcessType = CurrentGameProcessType::PlayCard;
        duel.Hero().Data()->SetCurHp(10);
        controls.Interactive();
    }

    engine::Application app{{}};
    tests::DuelScene duel;
    PlayerControls& controls = Duel().Controls;
};

TEST_F(ControlsTest, OneAbilityActsAtATimeAndNothingElseIsPressedMeanwhile) {
    PotionData& potions = *game::Run().PotionData;
    for (const int potion : {PaperGlue, HeartWarmer, HeartWarmer}) potions.AddPotion(potion);
    Open();
    duel.Deal(CampType::Player, {1005});
    auto& chooser = duel.Table().Chooser;

    const Task<> glue = controls.Drink(0);
    ASSERT_TRUE(app.FrameUntil([&] { return chooser.Question() != nullptr; }, 1000));
    EXPECT_THAT(potions.PotionIds(), ElementsAre(0, HeartWarmer, HeartWarmer, 0, 0, 0)) << "it has been opened";
    controls.Interactive();  // his turn may begin meanwhile
    EXPECT_FALSE(controls.IsInteractive());
    EXPECT_FALSE(controls.CanDrink());
    for (const Task<>& second : {controls.Drink(1), controls.UseSkill(Thumb)}) EXPECT_TRUE(second.Done());

    chooser.Press(*chooser.Question()->Cards.front());
    duel.Await(glue);
    EXPECT_TRUE(controls.IsInteractive());
    for (const int slot : {1, 2}) duel.Await(controls.Drink(slot));
    EXPECT_EQ(potions.PotionCount(), 0);
    EXPECT_EQ(duel.Hero().Data()->CurHp(), 50);
    Duel().GameInningData.SetCurPlayerState(GameLogicState::TurnEnd);
    EXPECT_FALSE(controls.CanDrink()) << "what it changes would be gone with the cycle";
}

TEST_F(ControlsTest, ASpilledHandIsSavedIfAllThatIsLeftIsEnough) {
    for (const int skill : {WrongHat, FoldInHalf}) game::Run().BossSkillData->AddSkills(skill);
    game::Hero().Diamond = 0;
    Open();
    PotionData& potions = *game::Run().PotionData;
    const auto thumb = CustomGameEntry::Get<SkillManager>().GetInitSkillBySkillId(&duel.Hero(), Thumb);
    duel.Deal(CampType::Player, {StoveKing, StoveKing, 1004});
    EXPECT_TRUE(controls.HasWayOut()) << "3 too many, and a card can count 3 less";
    duel.Deal(CampType::Player, {1003});
    EXPECT_FALSE(controls.HasWayOut() || controls.CanSaveBy(*thumb)) << "6 too many";
    potions.AddPotion(HeartWarmer);
    EXPECT_FALSE(controls.HasWayOut()) << "his hand is as full as before";
    potions.AddPotion(PaperGlue);
    EXPECT_TRUE(controls.HasWayOut() && controls.CanSaveBy(*thumb)) << "3 and 4 less";

    duel.Deal(CampType::Player, {1005});
    EXPECT_FALSE(controls.HasWayOut()) << "11 too many";
    game::Hero().Diamond = 1;
    EXPECT_TRUE(controls.HasWayOut()) << "half of a ten, too";
    duel.Deal(CampType::Player, {1002});
    EXPECT_FALSE(controls.HasWayOut()) << "13 too many, and only one trick can be paid";
    game::Hero().Diamond = 2;
    EXPECT_TRUE(controls.HasWayOut());

    const Task<> use = controls.UseSkill(Thumb);
    auto& chooser = duel.Table().Chooser;
    ASSERT_TRUE(app.FrameUntil([&] { return chooser.Question() != nullptr; }, 1000));
    chooser.Press(*chooser.Question()->Cards.front());
    duel.Await(use);
    EXPECT_TRUE(controls.HasWayOut());
    potions.RemoveAllPotion();
    EXPECT_FALSE(controls.HasWayOut()) << "once a cycle";
}

TEST_F(ControlsTest, WhatABossHasTaughtHasItsMomentInTheTurn) {
    for (const int skill : {RaiseTheStakes, Switcheroo, WrongHat}) game::Run().BossSkillData->AddSkills(skill);
    Open();
    GameInningData& words = Duel().GameInningData;
    const struct {
        const char* moment;
        int round;
        bool hasDrawn, isOpen;
        std::vector<int> usable;
    } moments[] = {
        {"before the deal", 0, false, true, {Thumb, Switcheroo, WrongHat}},
        {"after the deal", 2, false, true, {Thumb, RaiseTheStakes, Switcheroo, WrongHat}},
        {"he has drawn", 3, true, true, {Thumb, Switcheroo, WrongHat}},
        {"the enemy's turn", 2, false, false, {}},
    };
    for (const auto& [moment, round, hasDrawn, isOpen, expected] : moments) {
        words.CurRoundData.CurRound = round;
        words.IsFirstDraw = hasDrawn;
        controls.Interactive();
        if (!isOpen) controls.Noninteractive();
        std::vector<int> usable;
        for (const int id : {Thumb, RaiseTheStakes, Switcheroo, WrongHat}) {
            const auto skill = CustomGameEntry::Get<SkillManager>().GetInitSkillBySkillId(&duel.Hero(), id);
            if (controls.CanUse(*skill)) usable.push_back(id);
        }
        EXPECT_EQ(usable, expected) << moment;
    }
}

}  // namespace
