#include "game/duel/CombatStatisticsManager.h"

#include <algorithm>

#include "game/battle/soldiers/Soldier.h"
#include "game/duel/events/TriggerEventArgs.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/GameEntry.h"

namespace game {

using config::SkillTriggerType;
using runtime::GameEntry;

namespace {

using Statistics = CombatStatisticsManager::Statistics;

Statistics Best(const Statistics& all, CampType side, int count) {
    Statistics best;
    std::ranges::copy_if(all, std::back_inserter(best),
                         [&](const auto& entry) { return entry.first->CampType == side; });
    std::ranges::stable_sort(best, std::greater(), &Statistics::value_type::second);
    if (count < static_cast<int>(best.size())) best.resize(static_cast<std::size_t>(count));
    return best;
}

/// Of what buffs do, only wounds that a soldier's buff makes on the other side count.
bool Counts(const SoldierHurtEventData& hurt) {
    return hurt.HurtType == SoldierHurtType::Attack ||
           (hurt.Attacker && hurt.Soldier &&
            hurt.Attacker->TriggerObserverCampType() != hurt.Soldier->TriggerObserverCampType());
}

}  // namespace

Statistics CombatStatisticsManager::GetFirstDamageStatisticsForCount(CampType campType, int count) const {
    return Best(DamageStatistics, campType, count);
}

Statistics CombatStatisticsManager::GetFirstKillStatisticsForCount(CampType campType, int count) const {
    return Best(KillCountStatistics, campType, count);
}

void CombatStatisticsManager::Credit(Statistics& statistics, const ObserverRef& who, int amount) {
    const auto* soldier = who.As<Soldier>();
    if (!soldier || !soldier->Data()) return;
    const auto& card = soldier->Data()->Poker;
    const auto known = std::ranges::find(statistics, card, &Statistics::value_type::first);
    (known == statistics.end() ? statistics.emplace_back(card, 0) : *known).second += amount;
    GameEntry::Messenger().SendEventNotReturn(runtime::AZorvEventName::EVENT_ON_COMBAT_STATISTICS);
}

void CombatStatisticsManager::OnTriggerEvent(const engine::Value&, const std::shared_ptr<TriggerEventArgs>& args) {
    switch (args->TriggerType) {
        case SkillTriggerType::OnGameStart:
            Reset();
            break;
        case SkillTriggerType::OnSoldierKill:
            Credit(KillCountStatistics, args->TriggerObserver, 1);
            break;
        case SkillTriggerType::OnCharBeAttacked:
            if (const auto* blow = args->UserData.Find<SoldierAttackRoleEventData>()) {
                Credit(DamageStatistics, blow->Attacker, blow->HurtValue);
            }
            break;
        case SkillTriggerType::OnSoldierHurt:
            if (const auto* hurt = args->UserData.Find<SoldierHurtEventData>(); hurt && Counts(*hurt)) {
                Credit(DamageStatistics, hurt->Attacker, hurt->HurtValue);
            }
            break;
        default:
            break;
    }
}

void CombatStatisticsManager::Reset() {
    DamageStatistics.clear();
    KillCountStatistics.clear();
}

void CombatStatisticsManager::OnEnterScene() {
    GameEntry::Event().Subscribe<TriggerEventArgs>(engine::On<&CombatStatisticsManager::OnTriggerEvent>(this));
    Reset();
}

void CombatStatisticsManager::OnLeaveScene() {
    GameEntry::Event().Unsubscribe<TriggerEventArgs>(engine::On<&CombatStatisticsManager::OnTriggerEvent>(this));
    Reset();
}

}  // namespace game
