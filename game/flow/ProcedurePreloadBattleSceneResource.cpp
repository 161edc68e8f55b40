#include "game/flow/ProcedurePreloadBattleSceneResource.h"

#include "game/battle/stage/CustomUIManager.h"
#include "game/flow/ProcedureChangeScene.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameProcedures.h"

namespace game {

using runtime::CustomGameEntry;

static const runtime::GameProcedures<ProcedurePreloadBattleSceneResource> Known;

void ProcedurePreloadBattleSceneResource::OnEnter(const engine::FsmPtr& fsm) {
    ProcedureBase::OnEnter(fsm);
    const engine::Scope::Use inside(WhileCurrent());
    engine::Detach(PreloadUI());
}

engine::Task<> ProcedurePreloadBattleSceneResource::PreloadUI() {
    _uiPreloaderUtil = std::make_unique<UiPreloaderUtil>();
    co_await CustomGameEntry::Get<CustomUIManager>().OpenUILoadingFormAndDoAnim(boot::FadeAnimType::Move);
    _uiPreloaderUtil->Run(std::make_unique<UiPreloaderUtil::Queue>());
}

void ProcedurePreloadBattleSceneResource::OnUpdate(const engine::FsmPtr& fsm, float, float) {
    if (!_uiPreloaderUtil || !_uiPreloaderUtil->IsPreloadDone) return;
    _uiPreloaderUtil = nullptr;
    fsm->ChangeState<ProcedureChangeScene>();
}

}  // namespace game
