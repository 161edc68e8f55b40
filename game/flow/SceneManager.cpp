#include "game/flow/SceneManager.h"

#include "boot/Logger.h"
#include "config/ConfigComponent.h"
#include "game/flow/BusinessProcedureBase.h"
#include "runtime/BusinessConstants.h"
#include "runtime/GameEntry.h"

namespace game {

using runtime::GameEntry;

void SceneManager::Created() {
    GameEntry::Event().Subscribe<engine::SceneLoaded>(engine::On<&SceneManager::OnLoadSceneSuccess>(this));
}

void SceneManager::OnLoadSceneSuccess() {
    IsLoadingScene = false;
}

BusinessProcedureBase* SceneManager::CurrentProcedure() const {
    auto* procedure = dynamic_cast<BusinessProcedureBase*>(GameEntry::Procedure().CurrentProcedure());
    if (!procedure) boot::Logger::Error("There is no way to another scene from here");
    return procedure;
}

int SceneManager::SceneIdOf(SceneType sceneType) {
    switch (sceneType) {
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
    const int id = SceneIdOf(sceneType);
    SceneDataConfig = &GameEntry::Config().Tables->TBScene->Get(id);
    CurrentSceneId = id;
    EnemyBuffs = enemyBuffs;
    IsLoadingScene = true;
    CurrentSceneType = sceneType;
    procedure->ChangeSceneTrigger = true;
    procedure->NextChangeScene = id;
}

void SceneManager::GotoMainline(bool) {
    boot::Logger::Info("Runs come later");
}

void SceneManager::SettingGotoMainScene() {
    ChangeScene(SceneType::MainScene);
}

engine::Scene* SceneManager::CurrentScene() const {
    return SceneDataConfig ? GameEntry::Scene().GetScene(SceneDataConfig->AssetName) : nullptr;
}

void SceneManager::SetMainlineVolume(float) {}

}  // namespace game
