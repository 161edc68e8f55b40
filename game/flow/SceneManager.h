#pragma once

#include <memory>
#include <string>
#include <vector>

#include "config/rows/EventRows.h"
#include "config/rows/RuleRows.h"
#include "engine/core/Flow.h"
#include "engine/data/Enum.h"
#include "engine/scene/SceneComponent.h"
#include "game/flow/scenes/BattleSceneComponent.h"
#include "game/util/LootRolls.h"

namespace game {

class BattleResultFormData;
class BusinessProcedureBase;
class SceneVolume;

/// The kinds of scenes; a row of `TBScene` has one.
ENUM(SceneType, MainScene = 1, MainLine, TransitionScene, CharacterTransitinScene, Pvp);

/// Where everybody asks for another scene, and the way of a run from stop to stop: `Scenes()`.
///
/// The current procedure follows a request for a scene in its next update. Shops and events are no scenes: they open
/// over the present one. Whoever ends a stop calls `MapNodeComplete`, and the run goes on from there: what was won, the
/// next stop, the map.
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
    /// It was begun only to learn how to play: it ends with the tutorial, unless the player goes on with it himself.
    bool IsRunForTutorial = false;

    /// Nothing changes, but an error line, while no scene can be asked for, as on the login screen. Which fight it is
    /// follows from the run.
    void ChangeScene(SceneType sceneType, const std::vector<std::string>& enemyBuffs = {});
    void GoToPvp() { ChangeScene(SceneType::Pvp); }
    bool InnerPvp() const { return CurrentSceneType == SceneType::Pvp; }
    bool IsMainScene() const { return CurrentSceneId == 0; }
    /// Null before the first request and while it is loading.
    engine::Scene* CurrentScene() const;

    // The way of a run
    /// Goes on with the run: to the map, or to the tutorial's duel. `isPvpBtn`: the player wants to meet others, and
    /// learns how to play first.
    void GotoMainline(bool isPvpBtn);
    /// Begins the present stop: asks for the scene of a fight, which gives true, or opens its form.
    bool GoToMainlineHandle();
    /// The same, but only in the tutorial: false after it.
    bool GotoMainLineForTutor();
    /// For scenes between two stops: begins the present one and saves.
    void SelectMainLine();
    /// What goes on between its duels belongs to this, and ends when the run is left.
    const engine::Scope& WhileOnTheRoad() const { return m_Run; }
    /// Leaves the run for the main menu. What goes on of it ends without a trace.
    void SettingGotoMainScene();

    // A stop is over
    /// Not within half a second of the one before: that is a click too many.
    bool CanCompleteNode() const;
    /// Well or badly. False, and nothing happens, when it can't be. The map waits until the player has `seen` what it
    /// has brought.
    bool MapNodeComplete(bool isWin, engine::Task<> seen = {});
    /// Whether all that the player takes from this stop is his. With that it is over and saved; whatever goes on is
    /// only shown.
    void SetPlayerSelectAwardComplete(bool value);
    /// After a boss: shows what he gives and lets the player choose; the result is what he offers himself.
    engine::Task<Util::Items> DropBeforeBossAward();
    /// The player has all that he takes along to his duels with others: the first one begins.
    void FinishPvpSelect();

    // The scene of a duel
    /// It is entered.
    void SetBattleSceneComponent();
    /// Null when no duel's scene is there.
    BattleSceneComponent* BattleScene() const { return BattleSceneComponent::Latest(); }
    /// Where somebody stands; the middle of the world when there is no such scene.
    engine::Vector3 GetBattlePointPosition(PointType pointType) const;
    // Its two looks: where one fights, and where one pawns
    engine::Task<> FadeToBattle();
    engine::Task<> FadeToSacrifice();
    void PlayShockWaveScreen() const;

    /// How lively the scene looks behind forms: 1 as it is, 0 quite subdued. Scenes without a volume stay as they are.
    void SetMainlineVolume(float weight);

    void Created() override;

private:
    BusinessProcedureBase* CurrentProcedure() const;
    static void OpenMap();
    int SceneIdOf(SceneType sceneType) const;
    void OnLoadSceneSuccess();
    void EndRunFlows();

    // In NodeComplete.cpp
    engine::Task<> MainLineComplete(bool isWin, engine::Task<> seen);
    engine::Task<> TutorComplete(bool isWin);
    engine::Task<> CommonMainlineSucc();
    engine::Task<> LastWorldLevelSucc();
    engine::Task<std::shared_ptr<BattleResultFormData>> ShowSpoils(bool isBossLevel);
    engine::Task<> EndingMainline();
    void PlayerDie();
    /// One that wears him out.
    bool IsFightOfRoad() const;
    /// He stands before the next one, and the run is saved.
    void StopIsOver();
    static void ShowVictory();
    static engine::Task<> RaiseGameEnd();

    // In PvpComplete.cpp
    engine::Task<> BeginPvp();
    engine::Task<> PvpComplete(bool isWin);
    engine::Task<> PvpCommonMainlineSucc();
    engine::Task<> PvpCommonMainlineFailed();
    /// The run, which went on when the match was counted, is saved. Whoever has won is well again; whoever has lost
    /// goes on with the hit points that he came with.
    void MatchIsOver(bool isWin);
    engine::Task<> PvpFinal(bool isWin);

    /// Of the current scene, once somebody asked for it.
    engine::Ref<SceneVolume> _volume;
    double _lastNodeCompleteTime = 0;
    bool _playerSelectAwardComplete = true, _isClickedPvp = false;
    /// What goes on after a stop belongs to the run, and ends when that is left.
    engine::Scope m_Run;
};

}  // namespace game
