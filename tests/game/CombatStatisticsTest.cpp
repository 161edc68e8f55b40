#include "game/duel/CombatStatisticsManager.h"

#include <gmock/gmock.h>

#include "game/battle/soldiers/Soldier.h"
#include "game/duel/events/TriggerEventArgs.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/saves/GameConfig.h"
#include "support/DuelScene.h"

using namespace game;
using config::SkillTriggerType;
using runtime::CustomGameEntry;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class CombatStatisticsTest : public testing::Test {
protected:
    engine::Application app{{}};
    tests::DuelScene duel;
};

TEST_F(CombatStatisticsTest, CardsGetCreditForWhatTheirSoldiersDo) {
    duel.Begin();
    const Pokers own = duel.Deal(CampType::Player, {1007, 1005, 1008});
    const Pokers others = duel.Deal(CampType::Enemy, {1007, 1005});
    auto& statistics = CustomGameEntry::Get<CombatStatisticsManager>();
    int announced = 0;
    runtime::GameEntry::Messenger().RegisterEventNotReturn(runtime::AZorvEventName::EVENT_ON_COMBAT_STATISTICS,
                                                           engine::On([&] { ++announced; }));
    const auto best = [&](CampType side, int count, bool kills) {
        std::vector<std::pair<int, int>> best;
        const auto list = kills ? statistics.GetFirstKillStatisticsForCount(side, count)
                                : statistics.GetFirstDamageStatisticsForCount(side, count);
        for (const auto& [card, number] : list) best.emplace_back(card->CardId(), number);
        return best;
    };
    const auto soldier = [](const std::shared_ptr<Poker>& card) { return ObserverRef(card->Soldier()); };
    const ObserverRef seven = soldier(own[0]), five = soldier(own[1]), eight = soldier(own[2]);
    const ObserverRef enemy = soldier(others[0]), hero(&duel.Hero());
    using Pair = std::pair<int, int>;

    for (const bool atOnce : {false, true}) {
        CustomGameEntry::GameConfig()._userDieImmediately = atOnce;
        duel.Raise(SkillTriggerType::OnGameStart);
        app.Frame();
        EXPECT_THAT(best(CampType::Player, 9, false), IsEmpty());
        announced = 0;
        struct Hurt {
            SoldierHurtType type;
            int value;
            ObserverRef attacker, soldier;
        };
        for (const Hurt& hurt :
             {Hurt{SoldierHurtType::Attack, 4, seven, enemy}, Hurt{SoldierHurtType::Buff, 5, five, enemy},
              Hurt{SoldierHurtType::Buff, 90, five, seven},  // his own side
              Hurt{SoldierHurtType::Buff, 90, hero, enemy}, Hurt{SoldierHurtType::Buff, 90, {}, enemy},
              Hurt{SoldierHurtType::Attack, 2, eight, enemy}, Hurt{SoldierHurtType::Attack, 7, enemy, five}}) {
            duel.Raise(SkillTriggerType::OnSoldierHurt, hurt.soldier,
                       std::make_shared<SoldierHurtEventData>(hurt.type, hurt.value, hurt.attacker, hurt.soldier));
        }
        duel.Raise(SkillTriggerType::OnCharBeAttacked, &duel.Enemy(),
                   std::make_shared<SoldierAttackRoleEventData>(3, seven));
        for (const ObserverRef& killer : {eight, eight, five, enemy, hero}) {
            duel.Raise(SkillTriggerType::OnSoldierKill, killer);
        }
        app.Frame();
        EXPECT_THAT(best(CampType::Player, 9, false), ElementsAre(Pair(1007, 7), Pair(1005, 5), Pair(1008, 2)));
        EXPECT_THAT(best(CampType::Player, 1, false), ElementsAre(Pair(1007, 7)));
        EXPECT_THAT(best(CampType::Enemy, 9, false), ElementsAre(Pair(1007, 7)));
        EXPECT_THAT(best(CampType::Player, 2, true), ElementsAre(Pair(1008, 2), Pair(1005, 1)));
        EXPECT_EQ(announced, 9);
    }
}

}  // namespace
