/*
 * Runs a fight from the cards to the cleared field as one coroutine, and tells the duel when it's
 * over. Init starts Round, Round awaits Play and then End, and End sends the round-end event,
 * which comes back to OnRoundEnd and goes from there through DestroyFsm to the callback. m_Number
 * and m_IsStarted tell a flow whether it's still the present one; GoesOn asks them between steps
 * and also looks for a fallen hero. Listeners follow the fight by the events that Enter sends.
 */
#include "game/battle/round/GameBattleLogic.h"

#include <utility>

#include "engine/core/Anyway.h"
#include "game/Game.h"
#include "game/battle/heroes/Phantoms.h"
#include "game/battle/round/BattleReportUtil.h"
#include "game/battle/round/GameBattleBuffLogic.h"
#include "game/battle/round/GameBattleLogicContant.h"
#include "game/battle/soldiers/SoldierManager.h"
#include "game/battle/stage/Camera.h"
#include "game/duel/GameLogic.h"
#include "game/duel/cards/PokerManager.h"
#include "game/duel/events/TriggerManager.h"
#include "game/flow/GuideManager.h"
#include "game/flow/SceneManager.h"
#include "game/util/TargetSelection.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"

namespace game {

using config::SkillTriggerType;
using engine::Delay;
using engine::Task;
using runtime::AZorvEventName;
using runtime::CustomGameEntry;
using runtime::GameEntry;
using Part = game::GameBattleLogicData::GameBattleStateType;
using RoundWinState = GameBattleLogicContant::RoundWinState;
using State = game::GameBattleLogicData::GameBattleLogicState;

namespace {

SoldierManager& Lines() {
    return CustomGameEntry::Get<SoldierManager>();
}

void Send(boot::EventIdNotReturn event) {
    GameEntry::Messenger().SendEventNotReturn(event);
}

}  // namespace

void GameBattleLogic::Created() {
    GameEntry::Messenger().RegisterEventNotReturn(AZorvEventName::EVENT_ON_GAME_BATTLE_ROUND_END,
                                                  engine::On<&GameBattleLogic::OnRoundEnd>(this));
}

void GameBattleLogic::OnLeaveScene() {
    m_Scene.End();
    BattleReportUtil::ClearReport();  // of a fight that was broken off
    Util::CameraZoomOut();
}

void GameBattleLogic::Init(std::function<void()> destoryCallback) {
    // The former fight is closed and its callback called before the new callback is stored; the
    // other way round the new one would be called at once.
    DestroyFsm();
    m_DestoryCallback = std::move(destoryCallback);
    GameBattleLogicData = {};
    m_IsStarted = true;
    const engine::Scope::Use inside(m_Scene);
    // The higher number stops an older flow: one that began as fight 3 compares 3 with 4 in GoesOn
    // and takes no further step. m_IsStarted must be set by now, since Round asks for it first.
    Detach(Round(++m_Number));
}

void GameBattleLogic::DestroyFsm() {
    m_IsStarted = false;
    // The member is emptied before the call, so the callback is called once and may itself start a
    // new fight without wiping out the callback stored for that.
    if (const auto callback = std::exchange(m_DestoryCallback, nullptr)) callback();
}

void GameBattleLogic::OnRoundEnd() {
    GameBattleLogicData.gameBattleStateType = Part::RoundEnd;
    if (GameBattleLogicData.GameWinState == GameWinState::PlayerWin) {
        // Comes before DestroyFsm, so the map hears of the win before the duel's callback runs.
        Scenes().MapNodeComplete(true);
    }
    DestroyFsm();
}

bool GameBattleLogic::GoesOn(int number) const {
    return m_IsStarted && number == m_Number && !GameBattleBuffLogic::CheckPlayerOrEnemyDie();
}

// The data are set before the event goes out, so a listener reads the new state.
void GameBattleLogic::Enter(State state, Part part, boot::EventIdNotReturn event) {
    GameBattleLogicData.CurState = state;
    GameBattleLogicData.gameBattleStateType = part;
    Send(event);
}

/// The duel waits for its end, so it has one whatever goes wrong in between.
Task<> GameBattleLogic::Round(int number) {
    if (GoesOn(number)) co_await engine::Anyway(Play(number));
    // A fallen hero stops Play but not End; only a fight that was broken off or replaced goes
    // without it.
    if (number == m_Number && m_IsStarted) co_await End();
}

/// Whoever falls doesn't wait for the next step.
Task<> GameBattleLogic::Play(int number) {
    co_await CreateMonsters();
    if (GoesOn(number)) co_await Count();
    if (GoesOn(number)) co_await BeginFight();
    if (GoesOn(number)) co_await Fight(number);
}

/// The cards become two lines of soldiers. Who has too many points loses his, which may cost somebody more than that.
Task<> GameBattleLogic::CreateMonsters() {
    Enter(State::CreateMonster, Part::RoundStart, AZorvEventName::EVENT_ON_GAME_BATTLE_ROUND_START);
    BattleReportUtil::AddBattleReport("战斗开始");
    Enter(State::CreateMonster, Part::CreateMonster, AZorvEventName::EVENT_ON_GAME_BATTLE_CREATE_MONSTER);
    PokerManager::AnnounceCards();
    Duel().IsBanPointChange = true;

    co_await engine::AllEnd(Lines().ShowAllSoldier(), Phantoms::ShowPoints());
    co_await engine::AllEnd(Phantoms::Compare(), Lines().OnBattleCreateMonsterLogic());
    co_await TriggerManager::FireAndWait(SkillTriggerType::BeforePokerPointPK);
}

/// The points are compared, and abilities answer. All of it counts, also when it fells somebody.
Task<> GameBattleLogic::Count() {
    co_await GameBattleBuffLogic::BeforeCardPointResultEvent();
    co_await GameBattleBuffLogic::CardPointResultEvent();
    co_await TriggerManager::FireAndWait(SkillTriggerType::AfterPokerPointPK);
}

/// The soldiers are ready, with what their abilities bring.
Task<> GameBattleLogic::BeginFight() {
    CustomGameEntry::Get<GuideManager>().TriggerGuide(8);
    co_await engine::NextFrame();

    co_await GameBattleBuffLogic::FireBattleCreateMonsterEvent();
    Lines().OnBattleStartLogic();
    co_await Lines().ShowAllSoldier();
    // Set before OnBattleStart, so its abilities already find the duel in battle.
    Duel().CurrentGameProcessType = CurrentGameProcessType::Battle;
    co_await TriggerManager::FireAndWait(SkillTriggerType::OnBattleStart);
    co_await Lines().SoldierCheckDie();
}

/// As long as both lines stand, their front soldiers exchange blows; then the line that is left strikes the hero.
Task<> GameBattleLogic::Fight(int number) {
    Enter(State::Prepare, Part::BattlePrepare, AZorvEventName::EVENT_ON_GAME_BATTLE_PREPARE);
    co_await Delay(100);
    BattleReportUtil::AddBattleReport("战斗准备，检查胜负");

    // Tells whether the loop zoomed in at all; the early returns leave the zoom to ClearField.
    bool isClose = false;
    while (Lines().GetRoundWinStateForNow() == RoundWinState::Draw) {
        Enter(State::Moving, Part::BattleMoving, AZorvEventName::EVENT_ON_GAME_BATTLE_MOVING);
        // Asked after announcements too, because a listener may have broken the fight off.
        if (!GoesOn(number)) co_return;
        co_await Lines().SoldierCheckDie();
        Lines().MoveToBattlePos(0.3f);
        BattleReportUtil::AddBattleReport("士兵开始冲锋");
        Send(AZorvEventName::EVENT_ON_GAME_BATTLE_MOVING_COMPLETE);
        if (!GoesOn(number)) co_return;
        Enter(State::AttackStart, Part::BattleAttackStart, AZorvEventName::EVENT_ON_GAME_BATTLE_ATTACK_START);
        Util::CameraZoomIn(4.5f);
        isClose = true;
        if (!GoesOn(number)) co_return;
        Enter(State::Attack, Part::BattleAttack, AZorvEventName::EVENT_ON_GAME_BATTLE_ATTACK);
        Send(AZorvEventName::EVENT_ON_BATTLE_ATTACK_CACULATE);
        if (const bool stand = co_await Exchange(number); !stand) co_return;
        Enter(State::AttackEnd, Part::BattleAttackEnd, AZorvEventName::EVENT_ON_GAME_BATTLE_ATTACK_END);
        co_await Lines().SoldierCheckDie();
        co_await Delay(100);
    }
    if (isClose) Util::CameraZoomOut();
    // The loop has ruled out Draw and None is tested below, so what isn't PlayerWin is EnemyWin.
    // With None no line is left to strike a hero.
    const RoundWinState winner = Lines().GetRoundWinStateForNow();
    if (winner != RoundWinState::None && GoesOn(number)) {
        co_await AttackRole(winner == RoundWinState::PlayerWin ? CampType::Player : CampType::Enemy);
    }
}

// Takes its arguments by value because it can outlast the Exchange that began it. It runs
// detached, so an exception is put into `over`, where Exchange waits for it.
Task<> GameBattleLogic::PlayOn(std::function<void()> onBlow, engine::Source<bool> over) {
    try {
        co_await GameBattleBuffLogic::OnAttackLogic(std::move(onBlow));
        over.Complete(true);
    } catch (...) {
        over.Fail(std::current_exception());
    }
}

/// False as soon as a hero falls by one of the blows; those that have begun play on.
Task<bool> GameBattleLogic::Exchange(int number) {
    engine::Source<bool> over;
    // `over` is shared with PlayOn: the wait ends when a hero falls or when the exchange is done,
    // whichever comes first.
    const auto look = [this, number, over]() mutable {
        if (!GoesOn(number)) over.Complete(false);
    };
    Detach(PlayOn(look, over));
    const Task<bool> end = over.Wait();
    co_await end;
    // Asked anew, since the fight may have been broken off although the exchange ran to its end.
    co_return GoesOn(number);
}

Task<> GameBattleLogic::AttackRole(CampType winner) {
    GameBattleLogicData.CurState = State::AttackRole;
    // With Player as winner this reads EnemyIsBoom. On this path CurState changes, but the
    // BattleAttackRole part isn't announced.
    if (GameBattleLogicData.GetIsBoomByCamp(Util::GetOpponentCamp(winner))) {
        co_await Lines().HitRoleBySoldierAttackSum(winner);
        co_return;
    }
    Enter(State::AttackRole, Part::BattleAttackRole, AZorvEventName::EVENT_ON_GAME_BATTLE_ATTACK_ROLE);
    co_await Lines().AttackRole(winner, 1.2f);
}

Task<> GameBattleLogic::ClearField() {
    Util::CameraZoomOut();  // a hero may have fallen in mid-exchange
    const bool somebodyFell = co_await Duel().SomebodyFell();
    // A win state is kept only if somebody has fallen; OnRoundEnd reads it later to complete the
    // map node.
    if (!somebodyFell) GameBattleLogicData.GameWinState = GameWinState::None;
    co_await Delay(100);
    co_await Lines().ClearAllSoldier();
    Phantoms::Hide();
}

/// The field is cleared; then the duel goes on beside the last abilities.
Task<> GameBattleLogic::End() {
    // The duel waits for the event below, so it has to go out even if the clearing fails.
    co_await engine::Anyway(ClearField());
    co_await Delay(500);
    Send(AZorvEventName::EVENT_ON_GAME_BATTLE_ROUND_END);
    co_await TriggerManager::FireAndWait(SkillTriggerType::OnBattleEnd);
    BattleReportUtil::AddBattleReport("回合结束");
    // Written last, so the log also holds what the OnBattleEnd abilities reported.
    BattleReportUtil::LogAndClearReport();
}

}  // namespace game
