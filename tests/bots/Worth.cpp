#include "bots/Worth.h"

#include <algorithm>
#include <map>

#include <fmt/format.h>

namespace tests {

namespace {

struct Sum {
    int duels = 0;
    double won = 0, damage = 0;

    void Add(double hasWon, double lost) { ++duels, won += hasWon, damage += lost; }
};

}  // namespace

void Worth::Add(std::size_t pair, const Duels::Outcome& outcome) {
    m_Duels.push_back({pair, outcome.isWon ? 1.0 : 0.0, static_cast<double>(outcome.damage), outcome.loot});
}

void Worth::Print() const {
    std::map<std::size_t, Sum> pairs;
    for (const Duel& duel : m_Duels) pairs[duel.pair].Add(duel.won, duel.damage);
    std::map<std::string, Sum> things;
    for (const Duel& duel : m_Duels) {
        const Sum& all = pairs.at(duel.pair);
        for (const std::string& thing : duel.loot) {
            things[thing].Add(duel.won - all.won / all.duels, duel.damage - all.damage / all.duels);
        }
    }
    std::vector<std::pair<std::string, Sum>> sorted(things.begin(), things.end());
    std::ranges::sort(sorted, {}, [](const auto& thing) { return thing.second.damage / thing.second.duels; });
    fmt::print("{:28} {:>5} {:>6} {:>6}\n", "", "duels", "wins", "saves");
    for (const auto& [thing, sum] : sorted) {
        fmt::print("{:28} {:5} {:+6.1f} {:+6.1f}\n", thing, sum.duels, 100 * sum.won / sum.duels,
                   -sum.damage / sum.duels);
    }
}

}  // namespace tests
