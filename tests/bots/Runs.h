#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace engine {
class Application;
}

namespace tests {

/// Whole runs in the real game, from the menu to their end, without a window. Each begins with a new player who knows
/// how to play, and is known by its number, which also is its chance.
class Runs {
public:
    struct Outcome {
        std::string hero, place, cause;
        int cycles = 0, gold = 0, cards = 0, frames = 0;
        std::vector<std::string> faults;  ///< what the game reported, and what was to be seen when it hung
    };

    explicit Runs(std::uint32_t seed) : m_Seed(seed) {}
    Outcome Play(int number);

private:
    std::uint32_t m_Seed;
};

/// To the menu, as somebody who has played before and can choose among all heroes.
void StartToMenu(engine::Application& app);

}  // namespace tests
