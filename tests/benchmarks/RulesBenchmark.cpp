// What a moment of a duel costs, with 12 soldiers, 60 more cards and 40 buffs a side. All of it is resolved at once, so
// that no frame is in it.
#include <benchmark/benchmark.h>

#include <fmt/format.h>

#include "engine/core/Log.h"
#include "game/Game.h"
#include "game/battle/soldiers/Soldier.h"
#include "game/buff/BuffManager.h"
#include "game/duel/events/TriggerManager.h"
#include "game/duel/skills/SkillManager.h"
#include "runtime/saves/GameConfig.h"
#include "support/DuelScene.h"

using namespace game;
using config::SkillTriggerType;
using runtime::CustomGameEntry;

namespace {

constexpr int Idle = 9001, Cheers = 9001, Watches = 10000, Answers = 11000;

std::string Rows() {
    std::string rows = R"(
[TbBuff]
9001:idle      like=_own_hero like=_heal TriggerId=cycle_ends FixedChange=1
[TbSkill: TriggerId]
_passive       SkillTypeEnums=RolePassiveSkill
9001:cheers    fight_starts  like=_passive Buffs=[{like=_own_soldiers like=_mend FixedChange=1}]
)";
    for (int i = 0; i < 100; ++i) {
        for (const auto& [id, side] : {std::pair(Watches, "Enemy"), {Answers, "Own"}}) {
            rows += fmt::format("{0}:skill{0} {{TriggerType=OnSoldierAttak TriggerTarget={1}}} like=_passive", id + i,
                                side);
            rows += " Buffs=[{like=_own_hero like=_heal FixedChange=1}]\n";
        }
    }
    return rows;
}

struct Scene {
    /// The player's hero has that many skills from this one on.
    Scene(int firstSkill, int count) : duel(Rows()) {
        engine::Log::SetLevel(engine::LogLevel::Error);
        duel.Begin();
        for (const CampType side : {CampType::Player, CampType::Enemy}) {
            duel.Deal(side, std::vector(12, 1005));
            auto& pile = *Cards().GetPokerPileInfo(side)->DrawPile;
            pile.AddPokers(PokerPile::CreateNewPokersNotAdd(std::vector(60, 1005), false, side));
            for (int i = 0; i < 40; ++i) {
                const auto& carrier = Cards().GetHandPokersByCampType(side)[i % 12];
                duel.Await(CustomGameEntry::Get<BuffManager>().AddBuff(Idle, carrier.get(), &duel.Hero(), nullptr, 0));
            }
        }
        soldier = Cards().GetHandPokersByCampType(CampType::Player)[5]->Soldier();
        std::vector<int> skills;
        for (int i = 0; i < count; ++i) skills.push_back(firstSkill + i);
        CustomGameEntry::Get<SkillManager>().InitSkill(SkillConfigType::GameSkill, skills, &duel.Hero(), false);
        CustomGameEntry::GameConfig()._userDieImmediately = true;
    }
    /// Raises it again and again. What is told to the screen is taken away in between.
    void Measure(benchmark::State& state, SkillTriggerType moment) {
        while (state.KeepRunningBatch(100)) {
            for (int i = 0; i < 100; ++i) Detach(TriggerManager::FireAndWait(moment, soldier));
            state.PauseTiming();
            app.Frame();
            state.ResumeTiming();
        }
    }

    engine::Application app{{.headless = true}};
    tests::DuelScene duel;
    ObserverRef soldier;
};

}  // namespace

/// So many abilities wait for the moment, but it isn't about their side.
static void EventWithListeners(benchmark::State& state) {
    Scene(Watches, static_cast<int>(state.range(0))).Measure(state, SkillTriggerType::OnSoldierAttak);
}
BENCHMARK(EventWithListeners)->ArgName("listeners")->Arg(0)->Arg(10)->Arg(100);

/// So many answer it, each with a buff that heals the hero.
static void EventWithAnswers(benchmark::State& state) {
    Scene(Answers, static_cast<int>(state.range(0))).Measure(state, SkillTriggerType::OnSoldierAttak);
}
BENCHMARK(EventWithAnswers)->ArgName("answers")->Arg(1)->Arg(10);

/// One ability gives each of twelve soldiers a buff, which acts and goes.
static void BuffOnTwelveSoldiers(benchmark::State& state) {
    Scene(Cheers, 1).Measure(state, SkillTriggerType::OnBattleStart);
}
BENCHMARK(BuffOnTwelveSoldiers);
