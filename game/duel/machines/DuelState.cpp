#include "game/duel/machines/DuelState.h"

#include "game/duel/cards/PokerManager.h"
#include "game/table/MainLinePhaseManager.h"
#include "runtime/entry/CustomGameEntry.h"

namespace game {

using engine::FsmPtr;
using runtime::CustomGameEntry;

void DuelState::OnEnter(const FsmPtr& fsm) {
    if (Duel().CheckValid()) Enter(fsm);
}

MainLinePhaseManager& DuelState::Phases() {
    return CustomGameEntry::Get<MainLinePhaseManager>();
}

bool DuelState::IsBust(CampType campType) {
    return Cards().IsBoom(campType);
}

void DuelState::HandOverToEnemy() {
    GameInningData& words = Words();
    if (words.curCampType() != CampType::Player) return;
    words.SetCurCampType(CampType::Enemy);
    if (words.CurEnemyState() == GameLogicState::EnemyWaitingNextRound) words.SetCurEnemyState(GameLogicState::None);
}

void DuelState::HandBackToPlayer(bool countsRound) {
    GameInningData& words = Words();
    if (words.curCampType() != CampType::Enemy) return;
    if (countsRound) ++words.CurRoundData.CurRound;
    words.SetCurCampType(CampType::Player);
    if (words.CurPlayerState() == GameLogicState::PlayerWaitingNextRound) {
        words.SetCurPlayerState(GameLogicState::PlayerDrawing);
    }
}

}  // namespace game
