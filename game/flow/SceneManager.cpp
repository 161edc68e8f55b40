#include "game/flow/SceneManager.h"

#include "boot/log/Logger.h"
#include "config/Tables.h"
#include "config/tables/MainlineTables.h"
#include "config/tables/RuleTables.h"
#include "engine/core/Application.h"
#include "engine/event/EventComponent.h"
#include "engine/fsm/ProcedureComponent.h"
#include "game/Game.h"
#include "game/battle/round/GameBattleLogic.h"
#include "game/data/DataContainer.h"
#include "game/data/run/SeededRandomManager.h"
#include "game/duel/GameLogic.h"
#include "game/flow/UIRouteChoiceUtil.h"
#include "game/flow/forms/RouteChoiceData.h"
#include "game/flow/procedures/BusinessProcedureBase.h"
#include "game/flow/scenes/SceneVolume.h"
#include "game/util/UtilsExtension.h"
#include "runtime/constants/BusinessConstants.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "runtime/saves/GameConfig.h"

namespace game {

using config::MainlineType;
using runtime::CustomGameEntry;
using runtime::EUIFormId;
using runtime::GameEntry;
using runtime::UIExtension;
using SettingData = runtime::GameConfig::SettingData;

void SceneManager::Created() {
    GameEntry::Event().Subscribe<engine::SceneLoaded>(engine::On<&SceneManager::OnLoadSceneSuccess>(this));
    runtime::BusinessConstants::TheLookups().innerPvp = [] {
        const auto* scenes = engine::Find<SceneManager>();
        return scenes && scenes->InnerPvp();
    };
}

void SceneManager::OnLoadSceneSuccess() {
    IsLoadingScene = false;
}

// Scenes -----------------------------------------------------------------------------------------------------------

BusinessProcedureBase* SceneManager::CurrentProcedure() const {
    auto* procedure = dynamic_cast<BusinessProcedureBase*>(GameEntry::Procedure().CurrentProcedure());
    if (!procedure) boot::Logger::Error("There is no way to another scene from here");
    return procedure;
}

int SceneManager::SceneIdOf(SceneType sceneType) const {
    switch (sceneType) {
        case SceneType::MainLine: {
            constexpr int FirstPlace = 3, FirstBoss = 7, Places = 3;
            if (BattleEventDataCfg) return FirstPlace;
            const MainLineData& way = Way();
            if (way.WorldLevel < 1 || way.WorldLevel > Places) return 0;
            return (way.IsLastWorldStep() ? FirstBoss : FirstPlace) + way.WorldLevel - 1;
        }
        case SceneType::TransitionScene:
            return 1;
        case SceneType::CharacterTransitinScene:
            return 2;
        case SceneType::Pvp:
            return 6;
        default:
            return 0;
    }
}

void SceneManager::ChangeScene(SceneType sceneType, const std::vector<std::string>& enemyBuffs) {
    BusinessProcedureBase* procedure = CurrentProcedure();
    if (!procedure) return;
    if (sceneType != SceneType::MainLine) BattleEventDataCfg = nullptr;
    if (sceneType == SceneType::MainScene) EndRunFlows();
    CurrentSceneId = SceneIdOf(sceneType);
    SceneDataConfig = &Tables().TBScene->Get(CurrentSceneId);
    EnemyBuffs = enemyBuffs;
    IsLoadingScene = true;
    CurrentSceneType = sceneType;
    procedure->ChangeSceneTrigger = true;
    procedure->NextChangeScene = CurrentSceneId;
}

engine::Scene* SceneManager::CurrentScene() const {
    return SceneDataConfig ? GameEntry::Scene().GetScene(SceneDataConfig->AssetName) : nullptr;
}

void SceneManager::SetMainlineVolume(float weight) {
    if (!_volume) {
        const engine::Scene* scene = CurrentScene();
        _volume = scene ? scene->Owner().GetInChildren<SceneVolume>() : nullptr;
    }
    if (_volume) _volume->EaseTo(weight);
}

// The way of a run -------------------------------------------------------------------------------------------------

void SceneManager::GotoMainline(bool isPvpBtn) {
    _isClickedPvp = isPvpBtn;
    IsRunForTutorial = IsRunForTutorial && isPvpBtn;
    if (!GotoMainLineForTutor()) OpenMap();
}

/// Where he has to choose a road, both are there before he sees them.
void SceneManager::OpenMap() {
    constexpr int Roads = 2;
    if (!Way().HasSelectedMainline()) UIRouteChoiceUtil::GetSelectRoutes(Way().CurrentMainLinePoolId, Roads);
    UIExtension::OpenUI(EUIFormId::UIRouteChoiceForm, runtime::FormData(std::make_shared<RouteChoiceData>()));
}

bool SceneManager::GotoMainLineForTutor() {
    if (SettingData::IsTutorIsFinished()) return false;
    GoToMainlineHandle();
    return true;
}

bool SceneManager::GoToMainlineHandle() {
    MainLineData& way = Way();
    if (BattleEventDataCfg) {
        const auto* fight = Tables().TBMainline->GetOrDefault(BattleEventDataCfg->MianlineId1);
        if (fight) {
            way.SelectedMainlineConfig = fight;
        } else {
            BattleEventDataCfg = nullptr;
        }
    }
    if (BattleEventDataCfg || !SettingData::IsTutorIsFinished()) {
        ChangeScene(SceneType::MainLine);
        return true;
    }
    if (!way.HasSelectedMainline()) {
        OpenMap();
        return false;
    }
    switch (way.MainlineType()) {
        case MainlineType::Boss:
        case MainlineType::JYMonster:
        case MainlineType::Monster:
            ChangeScene(SceneType::MainLine);
            return true;
        case MainlineType::Shop:
        case MainlineType::WorkShop:
            UtilsExtension::OpenShop();
            return false;
        case MainlineType::Event:
            UIExtension::OpenUI(EUIFormId::UIGameEventForm, runtime::FormData(way.TypeId()));
            return false;
        default:
            return false;
    }
}

void SceneManager::SelectMainLine() {
    if (!Hero().HasRole) {
        boot::Logger::Error("selectedMainlineConfig is null");
        return;
    }
    if (Way().CurrentIsBattleMainline()) {
        GotoMainline(false);
    } else {
        GoToMainlineHandle();
    }
    Run().WriteCacheDataToLocalStorage();
}

void SceneManager::SettingGotoMainScene() {
    if (!CurrentProcedure()) return;
    EndRunFlows();
    Run().ComposePokerData->RevertOneGameTempComposePoker();
    Duel().GameEnd();
    CustomGameEntry::Get<GameBattleLogic>().DestroyFsm();
    CustomGameEntry::Get<SeededRandomManager>().Reload();
    ChangeScene(SceneType::MainScene);
}

void SceneManager::EndRunFlows() {
    m_Run.End();
    const engine::Scope::Use inside(engine::Application::The().Program());
    m_Run = engine::Scope();
}

// The scene of a duel ----------------------------------------------------------------------------------------------

void SceneManager::SetBattleSceneComponent() {
    if (BattleSceneComponent* place = BattleScene()) place->OnEnter();
}

engine::Vector3 SceneManager::GetBattlePointPosition(PointType pointType) const {
    const BattleSceneComponent* place = BattleScene();
    return place ? place->GetPointPosition(pointType) : engine::Vector3();
}

engine::Task<> SceneManager::FadeToBattle() {
    if (BattleSceneComponent* place = BattleScene()) co_await place->FadeToBattle();
}

engine::Task<> SceneManager::FadeToSacrifice() {
    if (BattleSceneComponent* place = BattleScene()) co_await place->FadeToSacrifice();
}

void SceneManager::PlayShockWaveScreen() const {
    if (BattleSceneComponent* place = BattleScene()) place->PlayShockWaveScreen();
}

}  // namespace game
