/*
 * Follows the card limit of one duel from 21 up to 24 and back, sending the duel's events by hand,
 * to show that a bonus ends with its own event: the boss skill's with the cycle, the relic's with
 * the duel.
 */
#include <gmock/gmock.h>

#include "game/Game.h"
#include "game/duel/skills/SkillManager.h"
#include "runtime/constants/EventNames.h"
#include "support/DuelScene.h"

using namespace game;
using config::SkillTriggerType;
using runtime::AZorvEventName;
using runtime::CustomGameEntry;

namespace {

class RulesTest : public testing::Test {
protected:
    engine::Application app{{}};
    tests::DuelScene duel;
};

TEST_F(RulesTest, ARelicAndABossSkillRaiseTheLimitAsLongAsTheySay) {
    game::Run().RemainsData->AddRemains(42);     // limit +1 for this duel
    game::Run().BossSkillData->AddSkills(2001);  // +2 this cycle, for a diamond
    duel.Begin();
    const auto limit = [&] { return Duel().player->MaxCardPoint(); };
    EXPECT_EQ(limit(), 21);
    duel.Raise(SkillTriggerType::OnGameStart);
    EXPECT_EQ(limit(), 22);
    EXPECT_EQ(game::Hero().Diamond, 1);
    duel.Await(CustomGameEntry::Get<SkillManager>().PlayerActiveSkill(2001));
    EXPECT_EQ(limit(), 24);
    EXPECT_EQ(game::Hero().Diamond, 0);
    duel.Send(AZorvEventName::EVENT_ON_CYCLE_OVER);
    // The end of the cycle takes back the skill's two, 24 - 2 = 22; the relic's one still counts.
    EXPECT_EQ(limit(), 22);
    duel.Send(AZorvEventName::EVENT_ON_GAME_OVER);
    EXPECT_EQ(limit(), 21);
}

}  // namespace
