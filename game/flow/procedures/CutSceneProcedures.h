#pragma once

#include "game/flow/procedures/StageProcedure.h"

namespace game {

/// Base of the procedures in whose scenes something is only shown. They go straight on to any other scene.
class CutSceneProcedure : public StageProcedure {
public:
    void OnEnter(const engine::FsmPtr& fsm) override;
    void OnUpdate(const engine::FsmPtr& fsm, float elapsed, float realElapsed) override;
    void OnLeave(const engine::FsmPtr& fsm, bool isShutdown) override;
};

/// Between two stops.
class ProcedureTransitionScene : public CutSceneProcedure {
public:
    void OnEnter(const engine::FsmPtr& fsm) override;

protected:
    void RegisterSceneManagers() override {}
};

/// The opening of a run.
class ProcedureCharacterTransitionScene : public CutSceneProcedure {
public:
    void OnEnter(const engine::FsmPtr& fsm) override;

protected:
    void RegisterSceneManagers() override;
};

}  // namespace game
