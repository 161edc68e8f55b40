#include "game/duel/sides/GameInningData.h"

#include <utility>

#include "game/Game.h"
#include "game/duel/GameLogic.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/GameEntry.h"

namespace game {

using runtime::AZorvEventName;
using runtime::GameEntry;

namespace {

template <class T>
void Change(T& value, T to, boot::EventId event) {
    if (std::exchange(value, to) == to) return;
    Duel().OnWord();  // first: a listener may fail
    GameEntry::Messenger().SendEvent(event);
}

}  // namespace

void GameInningData::SetCurCampType(CampType camp) {
    Change(m_Camp, camp, AZorvEventName::EVENT_ENEMY_OR_PLAYER_CHANGE);
}

void GameInningData::SetCurPlayerState(GameLogicState state) {
    Change(m_PlayerState, state, AZorvEventName::EVENT_PLAYER_STATE_CHANGE);
}

void GameInningData::SetCurEnemyState(GameLogicState state) {
    Change(m_EnemyState, state, AZorvEventName::EVENT_ENEMY_STATE_CHANGE);
}

void GameInningData::Clear() {
    CurGame = CurCycle = 0;
    SetCurCampType(CampType::Player);
    SetCurPlayerState(GameLogicState::None);
    SetCurEnemyState(GameLogicState::None);
    CurRoundData.Reset();
    IsPeeking = IsSelectedInPeek = IsDealNCardStarting = false;
    IsBattlePokerSelecting = true;
}

}  // namespace game
