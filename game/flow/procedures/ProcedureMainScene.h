#pragma once

#include "game/flow/procedures/BusinessProcedureBase.h"

namespace game {

/// The main menu, from which runs and duels begin.
class ProcedureMainScene : public BusinessProcedureBase {
public:
    void OnEnter(const engine::FsmPtr& fsm) override;
    void OnUpdate(const engine::FsmPtr& fsm, float elapsed, float realElapsed) override;
    void OnLeave(const engine::FsmPtr& fsm, bool isShutdown) override;

private:
    engine::Task<> Show();
};

}  // namespace game
