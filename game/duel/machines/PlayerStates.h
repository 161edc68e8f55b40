#pragma once

#include "game/duel/machines/DuelState.h"

/// The player's machine, in the order of a cycle. `PlayerCycleEndState` closes it.
///
///     CycleStart → Wait → Draw → RoundEnd → Wait → WaitNextRound → Wait → Draw …
///                           ├→ Boom (too many points) → Wait, once they are fewer
///                           └→ WaitBattle (he stands) → Battle → CycleEnd → CycleStart
namespace game {

/// Abilities that begin with the cycle, then the opening deal.
class PlayerCycleStartState : public DuelState {
protected:
    void Enter(const engine::FsmPtr& fsm) override;

private:
    static engine::Task<> Begin(engine::FsmPtr fsm);
};

/// All between the beginning of the cycle and its fight. Whoever falls meanwhile cuts it short: it goes straight to the
/// fight, which finds him.
class PlayerTurnState : public DuelState, public IForceTurnEnd {
public:
    void ForceTurnEnd(const engine::FsmPtr& fsm) override;
};

/// Goes where his word says.
class PlayerWaitState : public PlayerTurnState {
protected:
    void Enter(const engine::FsmPtr& fsm) override;
    void OnUpdate(const engine::FsmPtr& fsm, float, float) override;
};

/// He draws, palms or stands.
class PlayerDrawState : public PlayerTurnState {
protected:
    void Enter(const engine::FsmPtr& fsm) override;
    void OnLeave(const engine::FsmPtr& fsm, bool isShutdown) override;

private:
    static engine::Task<> Draw(engine::FsmPtr fsm);
    static engine::Task<> Stand(engine::FsmPtr fsm);
};

class PlayerRoundEndState : public DuelState {
protected:
    void Enter(const engine::FsmPtr& fsm) override;
};

/// It is the enemy's turn.
class PlayerWaitNextRoundState : public PlayerTurnState {
protected:
    void Enter(const engine::FsmPtr& fsm) override;
    void OnUpdate(const engine::FsmPtr& fsm, float, float) override;
};

/// He has too many points. Abilities may still save him; else he can only stand.
class PlayerBoomState : public PlayerTurnState {
protected:
    void Enter(const engine::FsmPtr& fsm) override;
    void OnUpdate(const engine::FsmPtr& fsm, float, float) override;
    void OnLeave(const engine::FsmPtr& fsm, bool isShutdown) override;
};

/// He stands; the enemy draws alone until he has enough.
class PlayerWaitBattleState : public PlayerTurnState {
protected:
    void Enter(const engine::FsmPtr& fsm) override;

private:
    static engine::Task<> Leave(engine::FsmPtr fsm);
    static engine::Task<> Fight(engine::FsmPtr fsm);
};

class PlayerBattleState : public DuelState {
protected:
    void Enter(const engine::FsmPtr& fsm) override;
};

}  // namespace game
