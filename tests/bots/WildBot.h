#pragma once

#include <cstdint>
#include <memory>

#include "engine/core/Random.h"
#include "game/duel/GameLogic.h"
#include "game/table/CardChooser.h"

namespace tests {

/// Plays the player's side of whichever duel is running without a thought: draws and stands, uses and drinks whatever
/// it may at any moment, answers questions with any cards, and touches cards that nobody asked for. Now and then
/// something comes to him or to the enemy that nobody gets in the middle of a duel.
class WildBot {
public:
    explicit WildBot(std::uint32_t seed);

private:
    void Play();
    void Answer(const game::CardChoice& question);
    void UseAny(game::GameLogic& duel);
    void Surprise();

    /// Below `count`.
    int Any(std::size_t count) { return m_Chance.Range(0, static_cast<int>(count)); }

    engine::Random m_Chance;
    std::shared_ptr<void> m_Playing;
};

}  // namespace tests
