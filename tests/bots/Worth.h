#pragma once

#include <string>
#include <vector>

#include "bots/Duels.h"

namespace tests {

/// What each thing that heroes find is worth: how duels end with it, against all duels of the same hero with the same
/// enemy. Chance gives it to them, not their taste, so the difference is its own.
class Worth {
public:
    void Add(std::size_t pair, const Duels::Outcome& outcome);
    /// A line a thing, the best first: how many duels it was in, wins more of 100, hit points lost less.
    void Print() const;

private:
    struct Duel {
        std::size_t pair;
        double won, damage;
        std::vector<std::string> loot;
    };
    std::vector<Duel> m_Duels;
};

}  // namespace tests
