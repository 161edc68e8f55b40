#pragma once

#include <memory>

#include "game/flow/BusinessProcedureBase.h"
#include "game/flow/UiPreloaderUtil.h"

namespace game {

/// Lets the curtain down, loads forms behind it, and asks for the main scene.
class ProcedurePreloadMainSceneRecource : public BusinessProcedureBase {
public:
    void OnEnter(const engine::FsmPtr& fsm) override;
    void OnUpdate(const engine::FsmPtr& fsm, float elapsed, float realElapsed) override;

private:
    engine::Task<> PreloadUI();

    /// That of the current visit.
    std::unique_ptr<UiPreloaderUtil> _uiPreloaderUtil;
};

}  // namespace game
