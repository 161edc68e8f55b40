#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "bots/Traveller.h"
#include "engine/data/Record.h"

namespace engine {
class Application;
}

namespace tests {

/// Whole runs in the real game, from the menu to their end, without a window. Each begins with a player to whom all
/// cards and relics are open, and is known by its number, which also is its chance.
class Runs {
public:
    struct Outcome {
        RECORD(Outcome);
        FIELD(std::string, hero);
        FIELD(std::string, place);
        FIELD(std::string, cause);  ///< the last enemy
        FIELD(bool, isWon);
        FIELD(int, cycles);
        FIELD(int, gold);
        FIELD(int, cards);
        FIELD(int, frames);
        FIELD(std::vector<std::string>, offered);  ///< things that he could have had early, without their pins,
        FIELD(std::vector<std::string>, taken);    ///< and those that he has had
        FIELD(std::vector<std::string>, faced);    ///< the enemy of each cycle,
        FIELD(std::vector<std::string>, spilled);  ///< and of those in which his glass spilled before he could choose
        FIELD(std::vector<std::string>, faults);   ///< what the game reported or misprinted, or showed when it hung
    };

    explicit Runs(std::uint32_t seed, const Habits& habits = {}) : m_Seed(seed), m_Habits(habits) {}
    Outcome Play(int number) const;

private:
    std::uint32_t m_Seed;
    Habits m_Habits;
};

/// To the menu, as somebody who has played before and can choose among all heroes.
void StartToMenu(engine::Application& app);

}  // namespace tests
