#pragma once

#include <string_view>

#include "engine/core/Application.h"
#include "game/Game.h"
#include "game/battle/heroes/PlayerEntityManager.h"
#include "game/data/DataContainer.h"
#include "game/duel/GameLogic.h"
#include "game/duel/cards/PokerManager.h"
#include "game/table/CardTable.h"
#include "game/table/MainLinePhaseManager.h"
#include "runtime/entry/CustomGameEntry.h"

namespace tests {

/// The rules with the game's own tables, and nobody who plays: two heroes face each other, and a test raises the
/// moments of the duel itself. It needs a fresh application.
class DuelScene {
public:
    explicit DuelScene(int heroId = DefaultHero, int enemyId = DefaultEnemy);
    /// With more rows, written as those in `content/tables`.
    explicit DuelScene(std::string_view moreRows);
    ~DuelScene();

    /// A new run, with nothing but what its hero brings, at that stop. Whoever is still on the stage leaves it.
    void SetOut(int heroId, const config::Mainline_Config& stop);
    /// The heroes come, with all that the run gives them; the cards lie in their draw piles.
    void Begin();
    /// The duel is over, wherever it stands, and all leave the stage.
    void Leave();
    /// Only lets the managers of battles begin: for whoever begins the duel himself.
    void EnterScene();

    game::CardTable& Table() { return runtime::CustomGameEntry::Get<game::CardTable>(); }
    game::MainLinePhaseManager& Phases() { return runtime::CustomGameEntry::Get<game::MainLinePhaseManager>(); }
    game::PokerPileInfo& Piles(game::CampType side) { return *game::Cards().GetPokerPileInfo(side); }
    game::CharacterPlayer& Hero() const;
    game::CharacterEnemy& Enemy() const;

    /// A side's pile holds only these cards from now on, the first one on top.
    game::Pokers Stack(game::PokerPile& pile, const std::vector<int>& cardIds);
    /// Takes these cards into that side's hand, to be seen, each with its soldier. The result is what came.
    game::Pokers Deal(game::CampType side, const std::vector<int>& cardIds);

    /// Ends when all is over that it sets off.
    void Raise(config::SkillTriggerType moment, game::ObserverRef about = {}, engine::Value userData = {});
    /// Ends when it is done, and all that it set off.
    void Await(const engine::Task<>& task);
    void Await(const engine::Task<bool>& phase);
    void Send(boot::EventId event) const;

protected:
    engine::Ref<engine::Object> m_Place;  ///< of the stage

private:
    static constexpr int DefaultHero = 1, DefaultEnemy = 25;

    void SetOut(int heroId, int enemyId);

    config::Mainline_Config m_Stop;  ///< where they meet
};

}  // namespace tests
