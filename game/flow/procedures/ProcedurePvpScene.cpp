/*
 * Sets up a duel scene against other players and decides where in the run the player comes in. The
 * scene component, the duel and the managers are ready before either GoOn or Begin opens a form.
 * GoOn picks up a run that is under way or waits for an opponent, and Begin starts a new one with
 * the choice of a skin.
 */
#include "game/flow/procedures/ProcedurePvpScene.h"

#include "game/Game.h"
#include "game/battle/stage/CustomUIManager.h"
#include "game/data/DataContainer.h"
#include "game/data/PvpEnemyServerDataManager.h"
#include "game/duel/GameLogic.h"
#include "game/duel/cards/PokerManager.h"
#include "game/flow/SceneManager.h"
#include "game/util/UtilsExtension.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameProcedures.h"
#include "runtime/forms/UIExtension.h"

namespace game {

using runtime::CustomGameEntry;
using runtime::EUIFormId;
using runtime::UIExtension;

static const runtime::GameProcedures<ProcedurePvpScene> Known;

void ProcedurePvpScene::OnEnter(const engine::FsmPtr& fsm) {
    ProcedureBase::OnEnter(fsm);
    Scenes().SetBattleSceneComponent();
    Duel().Init();
    EnterSceneManagers();
    if (PvpEnemyServerDataManager::GetIsInPvpAlready() || PvpEnemyServerDataManager::WaitsForOpponent()) {
        GoOn();
    } else {
        Begin();
    }
    const engine::Scope::Use inside(WhileCurrent());
    // Not awaited, so the effect form opens while the curtain may still be moving.
    Detach(CustomGameEntry::Get<CustomUIManager>().CloseUILoadingFormAndDoAnim(boot::FadeAnimType::Move));
    UIExtension::OpenUI(EUIFormId::UIShowEffectForm);
}

void ProcedurePvpScene::GoOn() {
    auto& run = Run();
    run.InitPersistenceData(true);
    Cards().InitPlayerPokerPile();
    // The shop is asked about first, so a run saved there returns to it whatever its opponent's id
    // is. Otherwise an id of 0 means that no opponent is set, and the selection is finished before
    // any battle form opens.
    if (run.MainLineData->GetCurrentPvpProcess() == PvpProcess::Shop) {
        UtilsExtension::OpenShop();
    } else if (run.EnemyUUID() == 0) {
        Scenes().FinishPvpSelect();
    } else {
        UIExtension::OpenUI(EUIFormId::UIBattleForm);
    }
}

void ProcedurePvpScene::Begin() {
    auto& run = Run();
    // Data of an earlier run is set up first and then reset; without any, fresh data is made.
    if (PvpEnemyServerDataManager::IsPvpLocalDataExist()) {
        run.InitPersistenceData(true);
        run.ResetGameData(true);
    } else {
        run.IntiPvpPersistenceData();
    }
    Cards().InitPlayerPokerPile();  // no card of the other run is left in it
    UIExtension::OpenUI(EUIFormId::UIPvpSkinSelectForm);
}

void ProcedurePvpScene::OnUpdate(const engine::FsmPtr& fsm, float, float) {
    FollowSceneRequest(fsm, boot::FadeAnimType::Fade);
}

}  // namespace game
