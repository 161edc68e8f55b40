#include "game/duel/machines/PlayerCycleEndState.h"

#include "boot/events/MessengerInfo.h"
#include "config/Tables.h"
#include "config/tables/RuleTables.h"
#include "engine/core/Anyway.h"
#include "game/Game.h"
#include "game/battle/heroes/PlayerEntityManager.h"
#include "game/battle/round/GameBattleLogic.h"
#include "game/data/DataContainer.h"
#include "game/duel/events/TriggerManager.h"
#include "game/duel/machines/PlayerStates.h"
#include "game/flow/SceneManager.h"
#include "game/table/MainLinePhaseManager.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "runtime/sound/SoundComponentExtension.h"
#include "runtime/sound/SoundManager.h"

namespace game {

using engine::FsmPtr;
using engine::Task;
using runtime::AZorvEventName;
using runtime::CustomGameEntry;
using runtime::GameEntry;

namespace {

GameBattleLogicData& Battle() {
    return CustomGameEntry::Get<GameBattleLogic>().GameBattleLogicData;
}

}  // namespace

SacrificeStage& TheSacrificeStage() {
    static SacrificeStage stage;
    return stage;
}

void PlayerCycleEndState::Enter(const FsmPtr& fsm) {
    GameInningData& words = Words();
    GameEntry::Messenger().SendEvent(AZorvEventName::EVENT_ON_CYCLE_OVER,
                                     boot::MessengerInfo::Numbers(words.CurCycle++));
    words.CurRoundData.CurRound = 0;
    words.SetCurPlayerState(GameLogicState::TurnEnd);
    words.SetCurCampType(CampType::Player);
    words.SetCurEnemyState(GameLogicState::TurnEnd);
    switch (Battle().GameWinState) {
        case GameWinState::None:
            return WhileHere([&] { return TurnEndAnim(fsm); });
        case GameWinState::PlayerSacrifice:
            return WhileHere([&] { return DoSacrifice(fsm); });
        case GameWinState::PlayerWin:
        case GameWinState::PlayerLose:
            return WhileHere([] { return GameOverAnim(); });
    }
}

void PlayerCycleEndState::ResetGameInningData() {
    GameInningData& words = Words();
    words.SetCurPlayerState(GameLogicState::None);
    words.SetCurCampType(CampType::Player);
    words.SetCurEnemyState(GameLogicState::None);
    Battle().Reset();
}

Task<> PlayerCycleEndState::TurnEndAnim(FsmPtr fsm) {
    co_await engine::Anyway(Phases().ShowDecks());
    co_await TriggerManager::FireAndWait(config::SkillTriggerType::CycleEndState);
    co_await engine::Anyway(Phases().TurnEndPhase());
    ResetGameInningData();
    fsm->ChangeState<PlayerCycleStartState>();
}

Task<> PlayerCycleEndState::GameOverAnim() {
    co_await engine::Anyway(Phases().TurnEndPhase());
    auto& run = Scenes();
    // Either may take the duel down, and this flow with it.
    if (Battle().GameWinState == GameWinState::PlayerWin) {
        GameEntry::Messenger().SendEventNotReturn(AZorvEventName::EVENT_ON_GAME_BATTLE_ROUND_END);
    } else {
        if (Character* hero = Heroes().CharacterEntityLogic()) {
            Detach(hero->DoDie());
        }
        run.MapNodeComplete(false);
    }
    ResetGameInningData();
    Words().IsBattlePokerSelecting = true;
}

/// Boss Dang offers a game for what the hero can pawn.
Task<> PlayerCycleEndState::DoSacrifice(FsmPtr fsm) {
    constexpr int PawnshopTune = 10003;
    const SacrificeStage& stage = TheSacrificeStage();
    auto& heroes = Heroes();
    if (!stage.Dialogue || !stage.Duel || !stage.FadeTable || !heroes.CharacterEntityLogic()) {
        co_await GameOverAnim();
        co_return;
    }
    runtime::UIExtension::CloseLooks();
    Duel().Controls.Noninteractive();  // he may have fallen by what he drank; nothing more is drunk in this cycle
    co_await heroes.CharacterEntityLogic()->DoStun(true);
    heroes.SetActiveCharacter(CampType::Enemy, false);
    auto& scenes = Scenes();
    const int tuneOfPlace = runtime::SoundComponentExtension::CurrentPlayMusicId(GameEntry::Sound());
    CustomGameEntry::SoundManager().PlayMusic(PawnshopTune);
    const Task<> shopComes = scenes.FadeToSacrifice();
    co_await stage.FadeTable(false);
    co_await shopComes;
    co_await heroes.SpawnNpcEntityByEnemyId(Tables().TbBaseConfig->Get("boss_id").IntValue,
                                            scenes.GetBattlePointPosition(PointType::NpcEnterPoint),
                                            scenes.GetBattlePointPosition(PointType::NpcTargetPoint), 1.5f);
    co_await stage.Dialogue(Tables().TbBaseConfig->Get("before_duel_dialog").IntValue);
    const bool isWin = co_await stage.Duel();
    const int lines = Tables().TbBaseConfig->Get(isWin ? "win_duel" : "lose_duel").IntValue;
    const bool isGiveUp = co_await stage.Dialogue(lines);
    co_await heroes.ShowNpcAnim(false);
    CharacterPlayer* hero = heroes.CharacterEntityLogic();
    if (!isWin || isGiveUp || !hero) {
        co_await GameOverAnim();
        co_return;
    }
    co_await hero->DoRevive();
    const CharacterData& data = *hero->Data();
    Hero().UpdateHp(data.CurHp(), data.MaxHp);
    CustomGameEntry::SoundManager().PlayMusic(tuneOfPlace);
    const Task<> shopGoes = scenes.FadeToBattle();
    co_await stage.FadeTable(true);
    co_await shopGoes;
    heroes.SetActiveCharacter(CampType::Enemy, true);
    co_await TurnEndAnim(fsm);
}

}  // namespace game
