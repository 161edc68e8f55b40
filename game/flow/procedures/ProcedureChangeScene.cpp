/*
 * Runs a change of scenes as one task and polls for its end. OnEnter starts Change, which unloads
 * the old scene's resources and then loads the one whose id lies in the state machine's data under
 * NextSceneId. The task leaves its result in m_SceneType and m_LoadSceneComplete, and OnUpdate
 * reads both to pick the next procedure. An error on the way ends in TellDeadEnd, with the flag
 * still false.
 */
#include "game/flow/procedures/ProcedureChangeScene.h"

#include <fmt/format.h>

#include "boot/forms/UIExtension.h"
#include "boot/log/Logger.h"
#include "config/Tables.h"
#include "config/tables/RuleTables.h"
#include "engine/event/EventComponent.h"
#include "engine/scene/SceneComponent.h"
#include "game/Game.h"
#include "game/flow/procedures/CutSceneProcedures.h"
#include "game/flow/procedures/ProcedureBattleScene.h"
#include "game/flow/procedures/ProcedureMainScene.h"
#include "game/flow/procedures/ProcedurePvpScene.h"
#include "runtime/constants/AssetUtility.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/entry/GameProcedures.h"
#include "runtime/sound/SoundManager.h"
#include "runtime/time/AwaitableExtensions.h"

namespace game {

using runtime::GameEntry;

static const runtime::GameProcedures<ProcedureChangeScene> Known;

void ProcedureChangeScene::OnEnter(const engine::FsmPtr& fsm) {
    ProcedureBase::OnEnter(fsm);
    // Still true from an earlier change, the flag would make OnUpdate hand over at once, by the
    // kind of the earlier scene.
    m_LoadSceneComplete = false;
    GameEntry::Event().Subscribe<engine::SceneLoadFailed>(
        engine::On<&ProcedureChangeScene::OnHandleLoadSceneFailure>(this));
    if (auto* launch = boot::UIExtension::ZorvUIInitRootForm()) launch->OnOpenLoadingForm(false);
    engine::Application::The().Clock().SetSpeed(1);
    const engine::Scope::Use inside(WhileCurrent());
    engine::Detach(Change(fsm));
}

engine::Task<> ProcedureChangeScene::Change(engine::FsmPtr fsm) {
    // A handler can't contain co_await, so the text is carried out of it and shown afterwards.
    std::string why;
    try {
        co_await UnloadAllResources();
        co_await OnStartLoadScene(fsm);
    } catch (const std::exception& error) {
        why = error.what();
    }
    if (!why.empty()) co_await TellDeadEnd(why);
}

engine::Task<> ProcedureChangeScene::OnStartLoadScene(engine::FsmPtr fsm) {
    // Whoever starts a change must have set NextSceneId before this procedure is entered.
    const int sceneId = fsm->GetData(NextSceneId).As<int>();
    const auto* row = Tables().TBScene->GetOrDefault(sceneId);
    if (!row) {
        const std::string why = fmt::format("sceneId is not exist id:{}", sceneId);
        boot::Logger::Error(why);
        // Caught in Change, which shows the same text to the player.
        throw engine::Error(why);
    }
    m_SceneType = static_cast<SceneType>(row->SceneType);
    const std::string asset = runtime::AssetUtility::Scene::GetSceneAsset("BusinessAssets", row->AssetName);
    co_await runtime::AwaitableExtensions::LoadSceneAsync(GameEntry::Scene(), asset);
    // A row with music 0 starts nothing, and m_BackgroundMusicId keeps the id from an earlier
    // scene.
    if (row->BackgroundMusicId != 0) {
        m_BackgroundMusicId = row->BackgroundMusicId;
        runtime::CustomGameEntry::SoundManager().PlayMusic(m_BackgroundMusicId);
    }
    // Comes last: from here on OnUpdate may change the state, and by then the scene must be loaded
    // and m_SceneType set.
    m_LoadSceneComplete = true;
}

void ProcedureChangeScene::OnUpdate(const engine::FsmPtr& fsm, float, float) {
    if (!m_LoadSceneComplete) return;
    switch (m_SceneType) {
        case SceneType::MainScene:
            return fsm->ChangeState<ProcedureMainScene>();
        case SceneType::MainLine:
            return fsm->ChangeState<ProcedureBattleScene>();
        case SceneType::TransitionScene:
            return fsm->ChangeState<ProcedureTransitionScene>();
        case SceneType::CharacterTransitinScene:
            return fsm->ChangeState<ProcedureCharacterTransitionScene>();
        case SceneType::Pvp:
            return fsm->ChangeState<ProcedurePvpScene>();
    }
}

void ProcedureChangeScene::OnLeave(const engine::FsmPtr& fsm, bool isShutdown) {
    ProcedureBase::OnLeave(fsm, isShutdown);
    // Has to name the same handler as the Subscribe in OnEnter, so that each entry is matched by
    // one removal.
    GameEntry::Event().Unsubscribe<engine::SceneLoadFailed>(
        engine::On<&ProcedureChangeScene::OnHandleLoadSceneFailure>(this));
}

// Only logs. It touches neither the flag nor the task in Change.
void ProcedureChangeScene::OnHandleLoadSceneFailure(const engine::Value&,
                                                    const std::shared_ptr<engine::SceneLoadFailed>& event) {
    boot::Logger::Error(fmt::format("Load scene {} failure, error message {}.", event->sceneAssetName, event->message));
}

}  // namespace game
