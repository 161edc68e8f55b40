/*
 * Gets a fight ready while the curtain is down, then checks in each update for a request to go to
 * another scene. Show sets up the duel and its managers before the battle form opens, because that
 * form begins the duel.
 */
#include "game/flow/procedures/ProcedureBattleScene.h"

#include "game/Game.h"
#include "game/battle/stage/CustomUIManager.h"
#include "game/duel/GameLogic.h"
#include "game/flow/SceneManager.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameProcedures.h"
#include "runtime/forms/UIExtension.h"

namespace game {

using runtime::CustomGameEntry;
using runtime::EUIFormId;
using runtime::UIExtension;

static const runtime::GameProcedures<ProcedureBattleScene> Known;

void ProcedureBattleScene::OnEnter(const engine::FsmPtr& fsm) {
    ProcedureBase::OnEnter(fsm);
    const engine::Scope::Use inside(WhileCurrent());
    engine::Detach(Show());
}

engine::Task<> ProcedureBattleScene::Show() {
    Duel().Init();
    EnterSceneManagers();
    Scenes().SetBattleSceneComponent();
    // Awaited, unlike the effect form below, so that the curtain doesn't lift on a fight without
    // its form.
    co_await UIExtension::OpenUIAsync<boot::UIBaseForm>(EUIFormId::UIBattleForm);
    UIExtension::OpenUI(EUIFormId::UIShowEffectForm);
    co_await CustomGameEntry::Get<CustomUIManager>().CloseUILoadingFormAndDoAnim(boot::FadeAnimType::Move);
}

void ProcedureBattleScene::OnUpdate(const engine::FsmPtr& fsm, float, float) {
    FollowSceneRequest(fsm, boot::FadeAnimType::Fade);
}

}  // namespace game
