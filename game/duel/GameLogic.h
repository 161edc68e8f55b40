#pragma once

#include <memory>
#include <utility>
#include <vector>

#include "engine/core/Scope.h"
#include "engine/data/Enum.h"
#include "engine/scene/Component.h"
#include "game/duel/sides/GameInningData.h"
#include "game/duel/sides/Sides.h"

namespace game {

ENUM(CurrentGameProcessType, None, PlayCard, Battle);

/// The running duel: `CustomGameEntry::Get<GameLogic>()`. Its sides are there from `Init` to `GameEnd`.
class GameLogic : public engine::FrameworkComponent {
public:
    game::GameInningData GameInningData;
    game::CurrentGameProcessType CurrentGameProcessType{};
    std::unique_ptr<Player> player;
    std::unique_ptr<Enemy> enemy;
    /// How much faster than usual cards come, one after the other.
    float PokerTimeScale = 1;

    /// A new duel with new sides. The machines of the duel, which come with the whole duel, begin here; that `player`
    /// and `enemy` are there stands in for them.
    void Init();
    void GameEnd();
    /// Whether a duel is running.
    bool CheckValid() const { return player && enemy; }
    /// The soldiers fight: aces keep what they count.
    bool GameInBattle() const { return CurrentGameProcessType == game::CurrentGameProcessType::Battle; }

    /// The enemy's side for the enemy, the player's for all others; null without a duel.
    LogicEntityBase* GetEntityBase(CampType campType) const;
    /// Both sides remember their limit.
    void CycleStart();
    /// Ends the player's turn at once, when a hero falls outside of a fight. Does nothing yet: it stands in for the
    /// machines of the duel.
    void ForceEndTurn() {}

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

private:
    engine::Scope m_Scope;
    std::vector<engine::Scope> m_PartsOfTasks;
};

}  // namespace game
