#pragma once

#include <memory>
#include <utility>
#include <vector>

#include "engine/scene/Component.h"
#include "game/base/ISceneManager.h"
#include "game/duel/cards/Poker.h"

namespace game {

class TriggerEventArgs;

/// What each card has done in this duel as a soldier: `CustomGameEntry::Get<CombatStatisticsManager>()`. It listens to
/// the moments of the duel, and tells the screen of each change.
class CombatStatisticsManager : public engine::FrameworkComponent, public ISceneManager {
public:
    /// Cards and their numbers, in the order in which they got their first.
    using Statistics = std::vector<std::pair<std::shared_ptr<Poker>, int>>;

    /// Damage to soldiers and heroes; kills.
    Statistics DamageStatistics, KillCountStatistics;

    // Those cards of one side that have the most, the best first
    Statistics GetFirstDamageStatisticsForCount(CampType campType, int count) const;
    Statistics GetFirstKillStatisticsForCount(CampType campType, int count) const;
    void Reset();

    void OnEnterScene() override;
    void OnLeaveScene() override;

private:
    void OnTriggerEvent(const engine::Value& sender, const std::shared_ptr<TriggerEventArgs>& args);
    /// Nothing happens unless it was a soldier.
    static void Credit(Statistics& statistics, const ObserverRef& who, int amount);
};

}  // namespace game
