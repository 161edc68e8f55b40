#pragma once

#include <string>
#include <vector>

#include "config/rows/EventRows.h"
#include "config/rows/RuleRows.h"
#include "engine/core/Flow.h"
#include "engine/data/Enum.h"
#include "engine/scene/SceneComponent.h"
#include "game/flow/BattleSceneComponent.h"

namespace game {

class BusinessProcedureBase;
class SceneVolume;

/// The kinds of scenes; a row of `TBScene` has one.
ENUM(SceneType, MainScene = 1, MainLine, TransitionScene, CharacterTransitinScene, Pvp);

/// Where everybody asks for another scene: `CustomGameEntry::Get<SceneManager>()`. The current procedure follows the
/// request in its next update.
class SceneManager : public engine::FrameworkComponent {
public:
    // Of the last request
    int CurrentSceneId = 0;  ///< 0 is the main menu
    const config::SceneDataConfig* SceneDataConfig = nullptr;
    SceneType CurrentSceneType{};
    std::vector<std::string> EnemyBuffs;
    /// The page of the event whose fight is being fought; null in all other fights.
    const config::EventData_Config* BattleEventDataCfg = nullptr;
    /// From a request until a scene stands.
    bool IsLoadingScene = false;

    /// Nothing changes, but an error line, while no scene can be asked for, as on the login screen.
    void ChangeScene(SceneType sceneType, const std::vector<std::string>& enemyBuffs = {});
    void GoToPvp() { ChangeScene(SceneType::Pvp); }
    /// Goes on with the run.
    void GotoMainline(bool isPvpBtn);
    /// Leaves the run for the main menu.
    void SettingGotoMainScene();

    bool InnerPvp() const { return CurrentSceneType == SceneType::Pvp; }
    bool IsMainScene() const { return CurrentSceneId == 0; }
    /// Null before the first request and while it is loading.
    engine::Scene* CurrentScene() const;

    /// Where somebody stands in the battle's scene; the middle of the world when there is none.
    engine::Vector3 GetBattlePointPosition(PointType pointType) const;
    /// Null when no battle's scene is there.
    BattleSceneComponent* BattleScene() const;
    // Its two looks: where one fights, and where one pawns
    engine::Task<> FadeToBattle();
    engine::Task<> FadeToSacrifice();
    /// A stop of the run is over, well or badly. A second one within half a second is refused: false. That only the duel ends
    /// stands in for the way on.
    bool MapNodeComplete(bool isWin);

    /// How lively the scene looks behind forms: 1 as it is, 0 quite subdued. Scenes without a volume stay as they are.
    void SetMainlineVolume(float weight);

    void Created() override;

private:
    BusinessProcedureBase* CurrentProcedure() const;
    void OnLoadSceneSuccess();

    /// Of the current scene, once somebody asked for it.
    engine::Ref<SceneVolume> _volume;
    mutable engine::Ref<BattleSceneComponent> m_Battle;
    double m_NodeCompleted = -1;
};

}  // namespace game
