#pragma once

#include "game/duel/machines/DuelState.h"

/// The enemy's machine: he waits for his turn, draws or stops, and passes it back.
namespace game {

class EnemyTurnState : public DuelState, public IForceTurnEnd {
public:
    void ForceTurnEnd(const engine::FsmPtr& fsm) override;
};

class EnemyWaitState : public EnemyTurnState {
public:
    void ForceTurnEnd(const engine::FsmPtr& fsm) override;

protected:
    void OnUpdate(const engine::FsmPtr& fsm, float, float) override;
};

/// His mind: he stops at his stop point, and before a card that would be too much, which he has seen; sometimes he
/// draws blind instead.
class EnemyDrawState : public EnemyTurnState {
protected:
    void Enter(const engine::FsmPtr& fsm) override;

private:
    static engine::Task<> Decide(engine::FsmPtr fsm);
    static engine::Task<> CheckPvpBossSkill();
};

class EnemyWaitNexroundState : public EnemyTurnState {
protected:
    void Enter(const engine::FsmPtr& fsm) override;
    void OnUpdate(const engine::FsmPtr& fsm, float, float) override;
};

class EnemyWaitBattleState : public EnemyTurnState {
protected:
    void Enter(const engine::FsmPtr& fsm) override;
    void OnUpdate(const engine::FsmPtr& fsm, float, float) override;
};

}  // namespace game
