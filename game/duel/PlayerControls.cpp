#include "game/duel/PlayerControls.h"

#include "game/duel/GameLogic.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"

namespace game {

void PlayerControls::Set(bool isOpen) {
    GameLogic& duel = runtime::CustomGameEntry::Get<GameLogic>();
    if (!duel.CheckValid()) return;
    m_IsOpen = isOpen;
    m_IsBust = false;
    duel.GameInningData.IsPlayerDrawPhase = isOpen;
    runtime::GameEntry::Messenger().SendEvent(runtime::AZorvEventName::EVENT_ON_PLAYER_ARAE_INTERACTIVE_CHANGE);
}

}  // namespace game
