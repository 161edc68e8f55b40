#pragma once

#include <memory>
#include <utility>
#include <vector>

#include "engine/core/Flow.h"
#include "engine/data/Enum.h"
#include "engine/fsm/Fsm.h"
#include "engine/scene/Component.h"
#include "game/duel/PlayerControls.h"
#include "game/duel/sides/GameInningData.h"
#include "game/duel/sides/Sides.h"

namespace game {

ENUM(CurrentGameProcessType, None, PlayCard, Battle);

/// The running duel: `Duel()`.
///
/// Three machines play it: one begins it, one is the player's, one the enemy's. The two never call each other. Each
/// looks at the other's word in `GameInningData`, once a frame, and that order of frames decides who draws when.
class GameLogic : public engine::FrameworkComponent {
public:
    game::GameInningData GameInningData;
    game::CurrentGameProcessType CurrentGameProcessType{};
    std::unique_ptr<Player> player;
    std::unique_ptr<Enemy> enemy;
    PlayerControls Controls;
    /// The shown points stay as they are: from when the cards become soldiers to the next cycle.
    bool IsBanPointChange = false;
    /// What it means for the run is settled.
    bool IsDecided = false;
    /// How much faster than usual cards come, one after the other.
    float PokerTimeScale = 1;

    /// A new duel with new sides. `StartFsm` begins it once the heroes stand and the cards are chosen.
    void Init();
    void StartFsm();
    /// Takes everything down: machines, sides, and all that still moves cards. Whatever the duel has made of the
    /// player's cards ends with it: they are made anew, as the run has them.
    void GameEnd();
    /// Whether a duel is there, begun or not.
    bool CheckValid() const { return player && enemy && m_Game; }
    /// The soldiers fight: aces keep what they count.
    bool GameInBattle() const { return CurrentGameProcessType == game::CurrentGameProcessType::Battle; }

    /// The enemy's side for the enemy, the player's for all others; null without a duel.
    LogicEntityBase* GetEntityBase(CampType campType) const;
    /// It is his turn to draw, and he hasn't spilled.
    bool IsPlayerDrawing() const;
    /// Both sides remember their limit.
    void CycleStart();

    // What the player chooses. Each takes effect when his machine looks.
    void OnClickDrawCard();
    /// Nothing happens when none is left, or it isn't his turn to draw.
    void OnClickPalmingCard();
    void OnClickEndTurn();

    /// Two cards for the player, and what the enemy draws in between.
    engine::Task<> DealNCardsBeforeStart();
    /// Ends the player's turn at once, when a hero falls outside of a fight.
    void ForceEndTurn();
    /// Whether either hero has fallen, once all is over that may still hurt them. The player's counts first.
    engine::Task<bool> SomebodyFell();
    /// Whether he has fallen, and if so, how the duel stands now. Goes on when he lies.
    engine::Task<bool> CheckPlayerDie();
    engine::Task<bool> CheckEnemyDie();

    /// The machines of both sides, the player's first.
    void StartPlayerAndEnemyFsm();
    /// What this starts ends only with the duel, even when nobody waits for it any more.
    template <class Work>
    auto WithinDuel(Work&& work) {
        const engine::Scope::Use inside(m_Scope);
        return std::forward<Work>(work)();
    }

    /// What this starts ends with the duel too, but belongs to the task that asks for it: a task can't wait for itself.
    template <class Work>
    auto WithinTask(Work&& work) {
        m_PartsOfTasks.emplace_back();
        const engine::Scope::Use inside(m_PartsOfTasks.back());
        return std::forward<Work>(work)();
    }

    /// One side has said what it does now: both look.
    void OnWord();

    void Destroyed() override { DestroyFsm(); }

private:
    void DestroyFsm();

    engine::FsmPtr m_Game, m_Player, m_Enemy;
    engine::Scope m_Scope;
    std::vector<engine::Scope> m_PartsOfTasks;
};

}  // namespace game
