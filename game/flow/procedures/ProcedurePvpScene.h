#pragma once

#include "game/flow/procedures/StageProcedure.h"

namespace game {

/// Duels with other players: the whole of such a run, from the choice of a hero on, is played here.
class ProcedurePvpScene : public DuelProcedure {
public:
    void OnEnter(const engine::FsmPtr& fsm) override;
    void OnUpdate(const engine::FsmPtr& fsm, float elapsed, float realElapsed) override;

private:
    static void GoOn();
    static void Begin();
};

}  // namespace game
