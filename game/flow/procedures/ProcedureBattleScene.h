#pragma once

#include "game/flow/procedures/StageProcedure.h"

namespace game {

/// A fight of a run. The duel is got ready here; its form begins it.
class ProcedureBattleScene : public DuelProcedure {
public:
    void OnEnter(const engine::FsmPtr& fsm) override;
    void OnUpdate(const engine::FsmPtr& fsm, float elapsed, float realElapsed) override;

private:
    engine::Task<> Show();
};

}  // namespace game
