#pragma once

#include <functional>

#include "game/duel/machines/DuelState.h"

namespace game {

/// What the player sees and answers when his hero has fallen and somebody offers a game for his life. The screens put
/// themselves here; while nobody has, there is no such offer.
struct SacrificeStage {
    /// Speaks the lines of that dialogue. True when the player declines.
    std::function<engine::Task<bool>(int dialogueId)> Dialogue;
    /// The game. True when the player wins.
    std::function<engine::Task<bool>()> Duel;
    /// The table and all on it go away, or come back.
    std::function<engine::Task<>(bool isShown)> FadeTable;
};
SacrificeStage& TheSacrificeStage();

/// The last state of a cycle: the hands are discarded and the next one begins, or the duel is over.
class PlayerCycleEndState : public DuelState {
protected:
    void Enter(const engine::FsmPtr& fsm) override;

private:
    static void ResetGameInningData();
    static engine::Task<> TurnEndAnim(engine::FsmPtr fsm);
    static engine::Task<> GameOverAnim();
    static engine::Task<> DoSacrifice(engine::FsmPtr fsm);
};

}  // namespace game
