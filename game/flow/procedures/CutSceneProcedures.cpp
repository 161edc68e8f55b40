#include "game/flow/procedures/CutSceneProcedures.h"

#include "game/Game.h"
#include "game/battle/heroes/PlayerEntityManager.h"
#include "game/battle/stage/CustomUIManager.h"
#include "game/flow/SceneManager.h"
#include "game/flow/scenes/CharacterTransitionScene.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameProcedures.h"
#include "runtime/forms/UIExtension.h"
#include "runtime/scene/CameraComponent.h"

namespace game {

using runtime::CustomGameEntry;
using runtime::EUIFormId;
using runtime::UIExtension;

static const runtime::GameProcedures<ProcedureTransitionScene, ProcedureCharacterTransitionScene> Known;

void CutSceneProcedure::OnEnter(const engine::FsmPtr& fsm) {
    ProcedureBase::OnEnter(fsm);
    EnterSceneManagers();
    CloseAllForms();
    CustomGameEntry::Get<runtime::CameraComponent>().SeeCutScene(true);
}

void CutSceneProcedure::OnUpdate(const engine::FsmPtr& fsm, float, float) {
    FollowAnySceneRequest(fsm, boot::FadeAnimType::Move);
    FollowLoginOut(fsm);
}

void CutSceneProcedure::OnLeave(const engine::FsmPtr& fsm, bool isShutdown) {
    StageProcedure::OnLeave(fsm, isShutdown);
    CustomGameEntry::Get<runtime::CameraComponent>().SeeCutScene(false);
}

void ProcedureTransitionScene::OnEnter(const engine::FsmPtr& fsm) {
    CutSceneProcedure::OnEnter(fsm);
    const engine::Scope::Use inside(WhileCurrent());
    Detach(CustomGameEntry::Get<CustomUIManager>().CloseUILoadingFormAndDoAnim(boot::FadeAnimType::Fade));
}

void ProcedureCharacterTransitionScene::OnEnter(const engine::FsmPtr& fsm) {
    CutSceneProcedure::OnEnter(fsm);
    const engine::Scope::Use inside(WhileCurrent());
    Detach(CustomGameEntry::Get<CustomUIManager>().CloseUILoadingFormAndDoAnim(boot::FadeAnimType::Move));
    UIExtension::OpenUI(EUIFormId::UIShowEffectForm);
    const engine::Scene* scene = Scenes().CurrentScene();
    const engine::Ref opening(scene ? scene->Owner().GetInChildren<CharacterTransitionScene>() : nullptr);
    UIExtension::OpenUI(EUIFormId::UITransitionSceneSkipForm, runtime::FormData(opening));
}

void ProcedureCharacterTransitionScene::RegisterSceneManagers() {
    _sceneManagers = {&Heroes()};
}

}  // namespace game
