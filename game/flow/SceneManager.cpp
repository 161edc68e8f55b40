#include "game/flow/SceneManager.h"

#include "boot/log/Logger.h"
#include "config/ConfigComponent.h"
#include "config/tables/RuleTables.h"
#include "engine/core/Application.h"
#include "engine/event/EventComponent.h"
#include "engine/fsm/ProcedureComponent.h"
#include "game/data/DataContainer.h"
#include "game/duel/GameLogic.h"
#include "game/flow/BusinessProcedureBase.h"
#include "game/flow/SceneVolume.h"
#include "runtime/constants/BusinessConstants.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"

namespace game {

using runtime::GameEntry;

static constexpr int ComesLater = 90110;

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

BusinessProcedureBase* SceneManager::CurrentProcedure() const {
    auto* procedure = dynamic_cast<BusinessProcedureBase*>(GameEntry::Procedure().CurrentProcedure());
    if (!procedure) boot::Logger::Error("There is no way to another scene from here");
    return procedure;
}

void SceneManager::ChangeScene(SceneType sceneType, const std::vector<std::string>& enemyBuffs) {
    BusinessProcedureBase* procedure = CurrentProcedure();
    if (!procedure) return;
    if (sceneType != SceneType::MainScene) {
        // stands in for the scenes of runs and duels, which have no procedures yet.
        boot::Logger::Info("The scene " + engine::NameOf(sceneType) + " comes later");
        runtime::UIExtension::OpenTipsLocalization(ComesLater);
        return;
    }
    CurrentSceneId = 0;
    SceneDataConfig = &GameEntry::Config().Tables->TBScene->Get(CurrentSceneId);
    EnemyBuffs = enemyBuffs;
    IsLoadingScene = true;
    CurrentSceneType = sceneType;
    procedure->ChangeSceneTrigger = true;
    procedure->NextChangeScene = CurrentSceneId;
}

/// stands in for the way to the next stop of a run. The menu closes before it asks for this: until it leads anywhere,
/// no run may be there to go on with, or the screen stays empty.
void SceneManager::GotoMainline(bool) {
    ChangeScene(SceneType::MainLine);
}

void SceneManager::SettingGotoMainScene() {
    runtime::CustomGameEntry::Get<DataContainer>().ComposePokerData->RevertOneGameTempComposePoker();
    ChangeScene(SceneType::MainScene);
}

engine::Scene* SceneManager::CurrentScene() const {
    return SceneDataConfig ? GameEntry::Scene().GetScene(SceneDataConfig->AssetName) : nullptr;
}

BattleSceneComponent* SceneManager::BattleScene() const {
    if (!m_Battle) m_Battle = engine::Application::The().Root().GetInChildren<BattleSceneComponent>();
    return m_Battle.Get();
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

bool SceneManager::MapNodeComplete(bool isWin) {
    constexpr double pause = 0.5;
    const double now = engine::Application::The().Clock().Time(engine::TimeKind::Unscaled);
    if (m_NodeCompleted >= 0 && now - m_NodeCompleted < pause) {
        boot::Logger::Info("This stop is over already");
        return false;
    }
    m_NodeCompleted = now;
    boot::Logger::Info(isWin ? "The duel is won" : "The duel is lost");
    runtime::CustomGameEntry::Get<GameLogic>().GameEnd();
    return true;
}

void SceneManager::SetMainlineVolume(float weight) {
    if (!_volume) {
        const engine::Scene* scene = CurrentScene();
        _volume = scene ? scene->Owner().GetInChildren<SceneVolume>() : nullptr;
    }
    if (_volume) _volume->EaseTo(weight);
}

}  // namespace game
