#include "game/duel/GameLogic.h"

#include "boot/forms/UIExtension.h"
#include "engine/core/Application.h"
#include "engine/fsm/FsmComponent.h"
#include "game/Game.h"
#include "game/battle/behaviours/CommonBattleBehaviour.h"
#include "game/battle/heroes/PlayerEntityManager.h"
#include "game/battle/round/BattleReportUtil.h"
#include "game/battle/round/GameBattleBuffLogic.h"
#include "game/battle/round/GameBattleLogic.h"
#include "game/data/DataContainer.h"
#include "game/duel/cards/PokerManager.h"
#include "game/duel/events/GameTaskManager.h"
#include "game/duel/events/TriggerManager.h"
#include "game/duel/machines/EnemyStates.h"
#include "game/duel/machines/PlayerCycleEndState.h"
#include "game/duel/machines/PlayerStates.h"
#include "game/table/CardTable.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"

namespace game {

using engine::FsmPtr;
using engine::Task;
using runtime::AZorvEventName;
using runtime::CustomGameEntry;
using runtime::GameEntry;

namespace {

/// Abilities that begin with the duel have their turn before either side does.
class GameStartState : public DuelState {
protected:
    void Enter(const FsmPtr&) override {
        Duel().WithinDuel([] { Detach(Begin()); });
    }

private:
    static Task<> Begin() {
        Duel().Controls.Noninteractive();
        CustomGameEntry::Get<GameBattleLogic>().GameBattleLogicData.GameWinState = GameWinState::None;
        co_await TriggerManager::FireAndWait(config::SkillTriggerType::OnGameStart);
        Duel().StartPlayerAndEnemyFsm();
    }
};

FsmPtr Machine(const char* name, std::vector<std::shared_ptr<engine::State>> states) {
    return engine::Get<engine::FsmComponent>().Create(name, {}, std::move(states));
}

}  // namespace

void GameLogic::OnWord() {
    for (const FsmPtr& machine : {m_Player, m_Enemy}) {
        if (machine) machine->Wake();
    }
}

void GameLogic::Init() {
    BattleReportUtil::ClearReport();  // of a duel that was left
    DestroyFsm();
    GameInningData.Clear();
    Controls = {};
    CurrentGameProcessType = game::CurrentGameProcessType::None;
    IsBanPointChange = IsDecided = false;
    PokerTimeScale = 1;
    m_Scope = engine::Scope();
    const engine::Scope::Use inside(m_Scope);
    m_Game = Machine("GameFsm", engine::States<GameStartState>());
    player = std::make_unique<Player>();
    enemy = std::make_unique<Enemy>();
    boot::UIExtension::SetUICameraOrthographic(false);  // cards tilt and turn over
}

void GameLogic::StartFsm() {
    if (m_Game) m_Game->Start<GameStartState>();
}

void GameLogic::StartPlayerAndEnemyFsm() {
    if (!CheckValid()) return;
    const engine::Scope::Use inside(m_Scope);
    m_Player = Machine("PlayerFsm", engine::States<PlayerCycleStartState, PlayerWaitState, PlayerDrawState,
                                                   PlayerRoundEndState, PlayerWaitNextRoundState, PlayerBoomState,
                                                   PlayerWaitBattleState, PlayerBattleState, PlayerCycleEndState>());
    m_Player->Start<PlayerCycleStartState>();
    player->SetCurrentPalmingTimes(player->MaxBattlePalmingTimes());
    m_Enemy = Machine("EnemyFsm",
                      engine::States<EnemyWaitState, EnemyDrawState, EnemyWaitNexroundState, EnemyWaitBattleState>());
    m_Enemy->Start<EnemyWaitState>();
}

void GameLogic::DestroyFsm() {
    for (FsmPtr* machine : {&m_Player, &m_Enemy, &m_Game}) {
        if (const FsmPtr gone = std::exchange(*machine, nullptr)) gone->Destroy();
    }
    player = nullptr;
    enemy = nullptr;
    Table().Clear();
    m_Scope.End();
    Controls = {};
    m_PartsOfTasks.clear();
}

void GameLogic::GameEnd() {
    using enum runtime::EUIFormId;
    const bool wasDuel = CheckValid();  // stops without one end here, too
    // What the player has looked at would hide what comes now, and so would these two, whoever has opened them.
    runtime::UIExtension::CloseLooks();
    for (const auto form : {UIRouteDisplayForm, UICommonPokerSelectForm}) {
        if (wasDuel && runtime::UIExtension::HasUIForm(form)) runtime::UIExtension::CloseUI(form);
    }
    DestroyFsm();
    if (wasDuel) Cards().InitPlayerPokerPile();
    CustomGameEntry::Get<GameBattleLogic>().GameBattleLogicData.Reset();
    engine::Application::The().Clock().SetSpeed(1);
    boot::UIExtension::SetUICameraOrthographic(true);
}

LogicEntityBase* GameLogic::GetEntityBase(CampType campType) const {
    if (campType == CampType::Enemy) return enemy.get();
    return player.get();
}

bool GameLogic::IsPlayerDrawing() const {
    return m_Player && m_Player->IsIn<PlayerDrawState>() && !Cards().IsBoom(CampType::Player);
}

void GameLogic::CycleStart() {
    if (!CheckValid()) return;
    player->CycleStart();
    enemy->CycleStart();
}

// What the player chooses

void GameLogic::OnClickDrawCard() {
    GameInningData.IsFirstDraw = !GameInningData.IsDealNCardStarting;
    GameInningData.CurRoundData.SetIsPlayerDrawCard(true);
}

void GameLogic::OnClickPalmingCard() {
    if (!IsPlayerDrawing() || !player || !player->UsePalmingTimes()) return;
    GameInningData.IsFirstDraw = !GameInningData.IsDealNCardStarting;
    GameInningData.CurRoundData.SetIsPlayerPalmingCard(true);
}

void GameLogic::OnClickEndTurn() {
    GameInningData.SetCurPlayerState(GameLogicState::PlayerWaitingBattle);
}

Task<> GameLogic::DealNCardsBeforeStart() {
    constexpr int cards = 2;
    GameInningData.IsDealNCardStarting = true;
    PokerTimeScale = 4;
    for (int i = 0; i < cards && GameInningData.IsDealNCardStarting; ++i) {
        if (Cards().IsBoom(CampType::Player)) break;  // by what his cycle began with
        OnClickDrawCard();
        co_await engine::Until([this] { return !GameInningData.CurRoundData.IsPlayerDrawCard(); });
    }
    GameInningData.IsDealNCardStarting = false;
    PokerTimeScale = 1;
}

// Somebody falls

void GameLogic::ForceEndTurn() {
    for (const FsmPtr& machine : {m_Enemy, m_Player}) {
        if (!machine) continue;
        if (auto* turn = dynamic_cast<IForceTurnEnd*>(machine->CurrentState())) turn->ForceTurnEnd(machine);
    }
}

Task<bool> GameLogic::SomebodyFell() {
    if (!GameBattleBuffLogic::CheckPlayerOrEnemyDie()) co_return false;
    // The blow that fells one of them may be answered by one that fells the other.
    co_await CustomGameEntry::Get<GameTaskManager>().WaitTaskDone();
    if (const bool fell = co_await CheckPlayerDie(); fell) co_return true;
    co_return co_await CheckEnemyDie();
}

Task<bool> GameLogic::CheckPlayerDie() {
    Character* hero = Heroes().GetPlayerRole(CampType::Player);
    if (!hero || !hero->CheckDead()) co_return false;
    auto& battle = CustomGameEntry::Get<GameBattleLogic>().GameBattleLogicData;
    if (Hero().CanSacrifice()) {
        battle.GameWinState = GameWinState::PlayerSacrifice;
        // He lies there until the pawnbroker comes.
        if (auto* body = hero->Find<CommonBattleBehaviour>()) Detach(body->CharacterDieAnim());
        co_return true;
    }
    battle.GameWinState = GameWinState::PlayerLose;
    co_await hero->DoDie();
    GameEntry::Messenger().SendEventNotReturn(AZorvEventName::EVENT_ON_GAME_BATTLE_PLAYER_DIE);
    co_return true;
}

Task<bool> GameLogic::CheckEnemyDie() {
    Character* hero = Heroes().GetPlayerRole(CampType::Enemy);
    if (!hero || !hero->CheckDead()) co_return false;
    CustomGameEntry::Get<GameBattleLogic>().GameBattleLogicData.GameWinState = GameWinState::PlayerWin;
    Detach(hero->DoDie());
    GameEntry::Messenger().SendEventNotReturn(AZorvEventName::EVENT_ON_GAME_BATTLE_ENEMY_DIE);
    co_return true;
}

}  // namespace game
