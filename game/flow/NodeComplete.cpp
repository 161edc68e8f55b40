// What follows when a stop of the run is over.
#include "boot/log/Logger.h"
#include "config/Tables.h"
#include "config/tables/MainlineTables.h"
#include "engine/core/Application.h"
#include "game/Game.h"
#include "game/battle/effects/EffectManager.h"
#include "game/battle/heroes/PlayerEntityManager.h"
#include "game/data/DataContainer.h"
#include "game/duel/GameLogic.h"
#include "game/duel/events/TriggerManager.h"
#include "game/flow/GuideManager.h"
#include "game/flow/SceneManager.h"
#include "game/flow/forms/BattleResultFormData.h"
#include "game/flow/forms/BossAward.h"
#include "game/road/Runs.h"
#include "runtime/constants/BusinessConstants.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "runtime/saves/GameConfig.h"
#include "runtime/sound/SoundComponentExtension.h"
#include "runtime/sound/SoundManager.h"

namespace game {

using boot::Logger;
using engine::Task;
using runtime::CustomGameEntry;
using runtime::EUIFormId;
using runtime::FormData;
using runtime::GameEntry;
using runtime::UIExtension;

namespace {

constexpr int Defeat = 20009, DefeatTune = 10003;  // sounds

AchievementData& Achievements() {
    return Hero().AchievementData;
}

/// How the fight has left him. In the run, it counts with the next save.
void KeepHitPoints() {
    const CharacterPlayer* hero = Heroes().CharacterEntityLogic();
    if (hero && hero->Data()) Hero().UpdateHp(hero->Data()->CurHp(), hero->Data()->MaxHp);
}

}  // namespace

static double Now() {
    return engine::Application::The().Clock().Time(engine::TimeKind::Real);
}

bool SceneManager::CanCompleteNode() const {
    constexpr double _nodeCompleteCd = 0.5;
    return Now() - _lastNodeCompleteTime > _nodeCompleteCd;
}

bool SceneManager::MapNodeComplete(bool isWin) {
    // A duel may stay while its result is shown, and then end once more.
    auto& duel = Duel();
    if (duel.CheckValid() && duel.IsDecided) return false;
    if (!CanCompleteNode()) {
        Logger::Error(" 请勿平凡的调用结算");
        return false;
    }
    _lastNodeCompleteTime = Now();
    UIExtension::CloseBeside();
    duel.IsDecided = true;
    // Whoever calls this may end with the duel. What follows doesn't.
    const engine::Scope::Use inside(m_Run);
    Detach(InnerPvp() ? PvpComplete(isWin) : MainLineComplete(isWin));
    return true;
}

Task<> SceneManager::MainLineComplete(bool isWin) {
    if (!runtime::GameConfig::SettingData::IsTutorIsFinished()) {
        co_await TutorComplete(isWin);
        co_return;
    }
    const auto* stop = Tables().TBMainline->GetOrDefault(Way().CurrentMainLineId());
    if (!stop) {
        Logger::Info("This was no stop of a run");
        Duel().GameEnd();
        co_return;
    }
    const int place = stop->WorldLevel;
    const bool isLastOfPlace = Way().IsLastWorldStep();
    const bool isFightOfEvent = BattleEventDataCfg;
    if (isWin) {
        Way().AddTempExp();
        if (const auto* enemy = Way().EnemyConfig()) Achievements().SetPveKillEnemys(enemy->Id);
    }
    if (isWin && Way().IsEndingMainline()) {
        const std::size_t cards = Run().PokerDeckData->PlayerPokerLocalizationDatas().size();
        if (cards > 0) Achievements().SetPveBeatHandCount(static_cast<int>(cards));
        Achievements().TriggerPveSacrifice();
        Achievements().SetPveMaxBeatLevel(place);
        Duel().GameEnd();
        EndingMainline();
        co_return;
    }
    Duel().GameEnd();
    if (!isWin) {
        PlayerDie();
        co_return;
    }
    const bool isFightOfRoad = !isFightOfEvent && Way().CurrentIsBattleMainline();
    if (isFightOfRoad) KeepHitPoints();  // the run bar shows them from now on
    if (isLastOfPlace) {
        co_await LastWorldLevelSucc();
        Achievements().SetPveMaxBeatLevel(place);
    } else {
        co_await CommonMainlineSucc();
    }
    if (isFightOfEvent) {
        BattleEventDataCfg = nullptr;
    } else if (isFightOfRoad) {
        GameEntry::Messenger().SendEvent(runtime::AZorvEventName::EVENT_ON_GAME_OVER);
        KeepHitPoints();
    }
    GoOn();
}

void SceneManager::GoOn() {
    if (!Way().AutoChooseNextMainLine()) {
        Duel().GameEnd();
        return;
    }
    if (Way().SelectedMainlineIds.empty()) {
        UIExtension::OpenUI(EUIFormId::UIRouteChoiceForm);
    } else {
        GotoMainline(false);
    }
    Run().WriteCacheDataToLocalStorage();
}

// Won ---------------------------------------------------------------------------------------------------------------

void SceneManager::ShowVictory() {
    constexpr int Effect = 7;
    constexpr float Seconds = 1.5f, Size = 0.5f;
    CustomGameEntry::Get<EffectManager>().SpawnEffect(Effect, Seconds, {}, {}, {Size, Size, Size}, nullptr, {}, nullptr,
                                                      1);
}

/// What answers the end of a fight has its turn before anybody sees what it brings.
Task<> SceneManager::RaiseGameEnd() {
    return TriggerManager::FireAndWait(config::SkillTriggerType::OnGameEnd);
}

void SceneManager::SetPlayerSelectAwardComplete(bool value, Util::Items bossAward) {
    _playerSelectAwardComplete = value;
    m_BossAward = std::move(bossAward);
}

Task<> SceneManager::CommonMainlineSucc() {
    if (!Way().CurrentIsBattleMainline()) co_return;
    SetPlayerSelectAwardComplete(false);
    co_await RaiseGameEnd();
    ShowVictory();
    co_await engine::Delay(500);
    const int stop = Way().CurrentMainLineId();
    UIExtension::OpenUI(EUIFormId::UIBattleResultForm, FormData(std::make_shared<BattleResultFormData>(stop, false)));
    co_await engine::Until([this] { return _playerSelectAwardComplete; });
    co_await Heroes().PlayerMoveToNext();
}

Task<> SceneManager::LastWorldLevelSucc() {
    co_await RaiseGameEnd();
    if (auto* duel = dynamic_cast<IBossWin*>(UIExtension::GetUI(EUIFormId::UIBattleForm))) {
        co_await duel->PlayBossWinAnim();
    }
    ShowVictory();
}

Task<Util::Items> SceneManager::DropBeforeBossAward() {
    SetPlayerSelectAwardComplete(false);
    ShowVictory();
    co_await engine::Delay(500);
    const auto* match = InnerPvp() ? Match() : nullptr;
    const int stop = match ? match->Id : Way().CurrentMainLineId();
    UIExtension::OpenUI(EUIFormId::UIBattleResultForm, FormData(std::make_shared<BattleResultFormData>(stop, true)));
    co_await engine::Until([this] { return _playerSelectAwardComplete; });
    co_return std::exchange(m_BossAward, {});
}

// The end of a run --------------------------------------------------------------------------------------------------

void SceneManager::EndingMainline() {
    Logger::Error("通关");
    Run().HeroData->AddPass();
    Run().HeroData->AddHeroUnlock();
    runtime::SoundManager::PlaySound(runtime::BusinessConstants::SoundId::Victory);
    UIExtension::OpenUI(EUIFormId::UIGameBattleResultForm, FormData(true));
}

void SceneManager::PlayerDie() {
    runtime::SoundManager::PlaySound(Defeat);
    // In the pawnshop it plays already.
    const int now = runtime::SoundComponentExtension::CurrentPlayMusicId(GameEntry::Sound());
    if (now != DefeatTune) CustomGameEntry::SoundManager().PlayMusic(DefeatTune);
    UIExtension::OpenUI(EUIFormId::UIGameBattleResultForm, FormData(false));
}

/// The tutorial's duel ends the tutorial, won or lost. The run begins only now.
Task<> SceneManager::TutorComplete(bool isWin) {
    CustomGameEntry::Get<GuideManager>().EndAllTutor();
    Duel().GameEnd();
    Way().SetAdvanced(0);
    Run().WriteCacheDataToLocalStorage();
    if (isWin) {
        ShowVictory();
        runtime::SoundManager::PlaySound(runtime::BusinessConstants::SoundId::Victory);
        co_await engine::Delay(1300);
    }
    if (_isClickedPvp) {
        Runs::ForgetDuels();
        ChangeScene(SceneType::Pvp);
    } else {
        ChangeScene(SceneType::CharacterTransitinScene);
    }
}

}  // namespace game
