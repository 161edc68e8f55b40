#include "game/flow/ProcedurePvpScene.h"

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
    CustomGameEntry::Get<SceneManager>().SetBattleSceneComponent();
    CustomGameEntry::Get<GameLogic>().Init();
    EnterSceneManagers();
    if (PvpEnemyServerDataManager::GetIsInPvpAlready()) {
        GoOn();
    } else {
        Begin();
    }
    const engine::Scope::Use inside(WhileCurrent());
    Detach(CustomGameEntry::Get<CustomUIManager>().CloseUILoadingFormAndDoAnim(boot::FadeAnimType::Move));
    UIExtension::OpenUI(EUIFormId::UIShowEffectForm);
}

void ProcedurePvpScene::GoOn() {
    auto& run = CustomGameEntry::Get<DataContainer>();
    run.InitPersistenceData(true);
    CustomGameEntry::Get<PokerManager>().InitPlayerPokerPile();
    if (run.MainLineData->GetCurrentPvpProcess() == PvpProcess::Shop) {
        UtilsExtension::OpenShop();
    } else {
        UIExtension::OpenUI(EUIFormId::UIBattleForm);
    }
}

void ProcedurePvpScene::Begin() {
    auto& run = CustomGameEntry::Get<DataContainer>();
    if (PvpEnemyServerDataManager::IsPvpLocalDataExist()) {
        run.InitPersistenceData(true);
        run.ResetGameData(true);
    } else {
        run.IntiPvpPersistenceData();
    }
    UIExtension::OpenUI(EUIFormId::UIPvpSkinSelectForm);
}

void ProcedurePvpScene::OnUpdate(const engine::FsmPtr& fsm, float, float) {
    FollowSceneRequest(fsm, boot::FadeAnimType::Fade);
}

}  // namespace game
