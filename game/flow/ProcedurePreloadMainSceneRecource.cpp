#include "game/flow/ProcedurePreloadMainSceneRecource.h"

#include "game/Game.h"
#include "game/battle/stage/CustomUIManager.h"
#include "game/flow/ProcedureChangeScene.h"
#include "game/flow/SceneManager.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameProcedures.h"

namespace game {

using runtime::CustomGameEntry;

static const runtime::GameProcedures<ProcedurePreloadMainSceneRecource> Known;

void ProcedurePreloadMainSceneRecource::OnEnter(const engine::FsmPtr& fsm) {
    ProcedureBase::OnEnter(fsm);
    const engine::Scope::Use inside(WhileCurrent());
    engine::Detach(PreloadUI());
}

engine::Task<> ProcedurePreloadMainSceneRecource::PreloadUI() {
    _uiPreloaderUtil = std::make_unique<UiPreloaderUtil>();
    co_await CustomGameEntry::Get<CustomUIManager>().OpenUILoadingFormAndDoAnim(boot::FadeAnimType::Fade);
    co_await engine::Delay(200, engine::TimeKind::Real);
    _uiPreloaderUtil->Run(std::make_unique<UiPreloaderUtil::Queue>());
}

void ProcedurePreloadMainSceneRecource::OnUpdate(const engine::FsmPtr& fsm, float, float) {
    if (!_uiPreloaderUtil || !_uiPreloaderUtil->IsPreloadDone) return;
    _uiPreloaderUtil = nullptr;
    fsm->SetData(NextSceneId, 0);
    Scenes().ChangeScene(SceneType::MainScene);
    fsm->ChangeState<ProcedureChangeScene>();
}

}  // namespace game
