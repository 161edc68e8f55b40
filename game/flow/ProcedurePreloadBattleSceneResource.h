#pragma once

#include <memory>

#include "game/flow/BusinessProcedureBase.h"
#include "game/flow/UiPreloaderUtil.h"

namespace game {

/// On the way to a fight: lets the curtain down and loads forms behind it. The scene was named by whoever came here.
class ProcedurePreloadBattleSceneResource : public BusinessProcedureBase {
public:
    void OnEnter(const engine::FsmPtr& fsm) override;
    void OnUpdate(const engine::FsmPtr& fsm, float elapsed, float realElapsed) override;

private:
    engine::Task<> PreloadUI();

    /// That of the current visit.
    std::unique_ptr<UiPreloaderUtil> _uiPreloaderUtil;
};

}  // namespace game
