#pragma once

#include <initializer_list>

#include "engine/core/Application.h"
#include "game/battle/heroes/PlayerEntityManager.h"
#include "game/data/DataContainer.h"
#include "game/duel/GameLogic.h"
#include "game/duel/cards/PokerManager.h"
#include "runtime/entry/CustomGameEntry.h"

namespace tests {

/// The rules with the game's own tables, and nobody who plays: two heroes face each other, and a test raises the moments
/// of the duel itself. It needs a fresh application.
class DuelScene {
public:
    explicit DuelScene(int heroId = 1, int enemyId = 25);
    ~DuelScene();

    /// The heroes come, with all that the run gives them; the cards lie in their draw piles.
    void Begin();

    game::DataContainer& Run() { return runtime::CustomGameEntry::Get<game::DataContainer>(); }
    game::GameLogic& Duel() { return runtime::CustomGameEntry::Get<game::GameLogic>(); }
    game::PokerManager& Cards() { return runtime::CustomGameEntry::Get<game::PokerManager>(); }
    game::CharacterPlayer& Hero() const;
    game::CharacterEnemy& Enemy() const;

    /// Takes these cards into that side's hand, each with its soldier. The result is what came.
    game::Pokers Deal(game::CampType side, const std::vector<int>& cardIds);

    /// Ends when all is over that it sets off.
    void Raise(config::SkillTriggerType moment, game::ObserverRef about = {}, engine::Value userData = {});
    /// Ends when it is done, and all that it set off.
    void Await(const engine::Task<>& task);
    void Send(boot::EventId event) const;
};

}  // namespace tests
