#pragma once

#include "engine/fsm/Fsm.h"
#include "game/Game.h"
#include "game/duel/GameLogic.h"

namespace game {

class MainLinePhaseManager;

/// A state of one of the duel's machines. Once the duel has been taken down, entering it does nothing.
///
/// Those that only wait for somebody's word make themselves idle as they look: each new word wakes them.
class DuelState : public engine::State {
public:
    void OnEnter(const engine::FsmPtr& fsm) final;

protected:
    virtual void Enter(const engine::FsmPtr& fsm) {}

    static GameInningData& Words() { return Duel().GameInningData; }
    static MainLinePhaseManager& Phases();
    /// Whether that side has more points than it may.
    static bool IsBust(CampType campType);
    /// Starts a flow that ends when the state is left.
    template <class Work>
    void WhileHere(Work&& work) {
        const engine::Scope::Use inside(WhileCurrent());
        Detach(std::forward<Work>(work)());
    }

    /// The player passes the turn, if it is his.
    static void HandOverToEnemy();
    /// The enemy passes it back, if it is his; `countsRound` when both have had their turn by that.
    static void HandBackToPlayer(bool countsRound);
};

/// States in which a turn can be cut short.
struct IForceTurnEnd {
    virtual ~IForceTurnEnd() = default;
    virtual void ForceTurnEnd(const engine::FsmPtr& fsm) = 0;
};

}  // namespace game
