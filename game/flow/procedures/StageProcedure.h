#pragma once

#include <vector>

#include "game/base/ISceneManager.h"
#include "game/flow/procedures/BusinessProcedureBase.h"

namespace game {

/// Base of the procedures in whose scenes somebody acts. The managers that hold something for as long as such a scene
/// lasts enter with the procedure, and leave with it in the same order.
class StageProcedure : public BusinessProcedureBase {
public:
    void OnLeave(const engine::FsmPtr& fsm, bool isShutdown) override;

protected:
    virtual void RegisterSceneManagers() = 0;
    void EnterSceneManagers();

    std::vector<ISceneManager*> _sceneManagers;
};

/// A duel is fought there.
class DuelProcedure : public StageProcedure {
protected:
    void RegisterSceneManagers() override;
};

}  // namespace game
