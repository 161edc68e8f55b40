/*
 * Ties a set of managers to the time a procedure is current. A derived procedure calls
 * EnterSceneManagers when it is ready; that has the list filled and then enters each manager.
 * OnLeave goes through the same list.
 */
#include "game/flow/procedures/StageProcedure.h"

#include "game/Game.h"
#include "game/battle/effects/DamageNumberManager.h"
#include "game/battle/effects/EffectManager.h"
#include "game/battle/heroes/PlayerEntityManager.h"
#include "game/battle/round/GameBattleLogic.h"
#include "game/battle/soldiers/SoldierManager.h"
#include "game/buff/BuffManager.h"
#include "game/duel/CombatStatisticsManager.h"
#include "game/duel/events/GameTaskManager.h"
#include "game/duel/events/TriggerManager.h"
#include "game/duel/skills/SkillManager.h"
#include "runtime/entry/CustomGameEntry.h"

namespace game {

using runtime::CustomGameEntry;

void StageProcedure::EnterSceneManagers() {
    RegisterSceneManagers();
    for (ISceneManager* manager : _sceneManagers) manager->OnEnterScene();
}

// If EnterSceneManagers was never called the list is empty, and no manager is told to leave.
void StageProcedure::OnLeave(const engine::FsmPtr& fsm, bool isShutdown) {
    BusinessProcedureBase::OnLeave(fsm, isShutdown);
    for (ISceneManager* manager : _sceneManagers) manager->OnLeaveScene();
}

// Assigns the whole list instead of adding to it, so a second entry doesn't make a manager enter
// twice. The list's order is the order of entering. The pointers don't own the managers, which
// must live until OnLeave has run.
void DuelProcedure::RegisterSceneManagers() {
    _sceneManagers = {&Heroes(),
                      &CustomGameEntry::Get<GameTaskManager>(),
                      &CustomGameEntry::Get<TriggerManager>(),
                      &CustomGameEntry::Get<SkillManager>(),
                      &CustomGameEntry::Get<BuffManager>(),
                      &CustomGameEntry::Get<SoldierManager>(),
                      &CustomGameEntry::Get<DamageNumberManager>(),
                      &CustomGameEntry::Get<EffectManager>(),
                      &CustomGameEntry::Get<CombatStatisticsManager>(),
                      &CustomGameEntry::Get<GameBattleLogic>()};
}

}  // namespace game
