#pragma once

#include <memory>

#include "game/flow/UiPreloaderUtil.h"
#include "game/flow/procedures/BusinessProcedureBase.h"

namespace game {

/// Base of the procedures on the way to a scene: the curtain comes down, and forms are loaded behind it.
class PreloadProcedure : public BusinessProcedureBase {
public:
    void OnEnter(const engine::FsmPtr& fsm) override;
    void OnUpdate(const engine::FsmPtr& fsm, float elapsed, float realElapsed) override;

protected:
    virtual engine::Task<> LetCurtainDown() = 0;
    /// All is loaded, and the next scene comes.
    virtual void Loaded(const engine::FsmPtr& fsm) {}

private:
    engine::Task<> PreloadUI();

    /// That of the current visit.
    std::unique_ptr<UiPreloaderUtil> _uiPreloaderUtil;
};

/// To a fight. The scene was named by whoever came here.
class ProcedurePreloadBattleSceneResource : public PreloadProcedure {
protected:
    engine::Task<> LetCurtainDown() override;
};

/// To the main menu, whose scene it asks for.
class ProcedurePreloadMainSceneRecource : public PreloadProcedure {
protected:
    engine::Task<> LetCurtainDown() override;
    void Loaded(const engine::FsmPtr& fsm) override;
};

}  // namespace game
