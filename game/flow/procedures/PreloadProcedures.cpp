#include "game/flow/procedures/PreloadProcedures.h"

#include "game/Game.h"
#include "game/battle/stage/CustomUIManager.h"
#include "game/flow/SceneManager.h"
#include "game/flow/procedures/ProcedureChangeScene.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameProcedures.h"

namespace game {

using engine::Task;
using runtime::CustomGameEntry;

static const runtime::GameProcedures<ProcedurePreloadBattleSceneResource, ProcedurePreloadMainSceneRecource> Known;

void PreloadProcedure::OnEnter(const engine::FsmPtr& fsm) {
    ProcedureBase::OnEnter(fsm);
    const engine::Scope::Use inside(WhileCurrent());
    Detach(PreloadUI());
}

Task<> PreloadProcedure::PreloadUI() {
    _uiPreloaderUtil = std::make_unique<UiPreloaderUtil>();
    co_await LetCurtainDown();
    _uiPreloaderUtil->Run(std::make_unique<UiPreloaderUtil::Queue>());
}

void PreloadProcedure::OnUpdate(const engine::FsmPtr& fsm, float, float) {
    if (!_uiPreloaderUtil || !_uiPreloaderUtil->IsPreloadDone) return;
    _uiPreloaderUtil = nullptr;
    Loaded(fsm);
    fsm->ChangeState<ProcedureChangeScene>();
}

Task<> ProcedurePreloadBattleSceneResource::LetCurtainDown() {
    return CustomGameEntry::Get<CustomUIManager>().OpenUILoadingFormAndDoAnim(boot::FadeAnimType::Move);
}

Task<> ProcedurePreloadMainSceneRecource::LetCurtainDown() {
    co_await CustomGameEntry::Get<CustomUIManager>().OpenUILoadingFormAndDoAnim(boot::FadeAnimType::Fade);
    co_await engine::Delay(200, engine::TimeKind::Real);
}

void ProcedurePreloadMainSceneRecource::Loaded(const engine::FsmPtr& fsm) {
    fsm->SetData(NextSceneId, 0);
    Scenes().ChangeScene(SceneType::MainScene);
}

}  // namespace game
