#include "bots/Chronicle.h"

#include <algorithm>
#include <map>

#include <fmt/format.h>

namespace tests {

namespace {

struct Count {
    int runs = 0, won = 0;

    void Add(bool isWon) { ++runs, won += isWon; }
    double Share() const { return 100.0 * won / std::max(runs, 1); }
};

template <class Counts, class Rank>
auto Sorted(const Counts& counts, Rank rank) {
    std::vector<std::pair<typename Counts::key_type, typename Counts::mapped_type>> sorted(counts.begin(),
                                                                                           counts.end());
    std::ranges::stable_sort(sorted, std::ranges::greater(), [&](const auto& one) { return rank(one.second); });
    return sorted;
}

}  // namespace

void Chronicle::Print() const {
    PrintEnds();
    PrintSpills();
    PrintThings();
    PrintPairs();
}

void Chronicle::PrintEnds() const {
    std::map<std::string, Count> heroes;
    std::map<std::string, int> ends;
    int lost = 0;
    for (const Runs::Outcome& run : m_Runs) {
        heroes["All"].Add(run.isWon);
        heroes[run.hero].Add(run.isWon);
        if (!run.isWon) ++lost, ++ends[run.cause];
    }
    fmt::print("{:28} {:>5} {:>6}\n", "", "runs", "won %");
    for (const auto& [hero, count] : heroes) fmt::print("{:28} {:5} {:6.1f}\n", hero, count.runs, count.Share());
    fmt::print("{:28} {:>5} {:>6}\n", "", "ended", "of all");
    for (const auto& [enemy, count] : Sorted(ends, std::identity())) {
        fmt::print("{:28} {:5} {:6.1f}\n", enemy, count, 100.0 * count / lost);
    }
}

void Chronicle::PrintSpills() const {
    constexpr std::size_t Shown = 10;
    struct Cycles {
        int all = 0, spilled = 0;

        double Share() const { return 100.0 * spilled / std::max(all, 1); }
    };
    std::map<std::string, Cycles> pairs;
    for (const Runs::Outcome& run : m_Runs) {
        for (const std::string& enemy : run.faced) ++pairs[run.hero + ", " + enemy].all;
        for (const std::string& enemy : run.spilled) ++pairs[run.hero + ", " + enemy].spilled;
    }
    auto most = Sorted(pairs, std::mem_fn(&Cycles::Share));
    most.resize(std::min(most.size(), Shown));
    fmt::print("{:28} {:>5} {:>6}\n", "", "cycle", "full %");
    for (const auto& [pair, cycles] : most) fmt::print("{:28} {:5} {:6.1f}\n", pair, cycles.all, cycles.Share());
}

void Chronicle::PrintThings() const {
    struct Thing {
        int offered = 0, had = 0;  ///< in runs that were won
        Count with, without;

        double Share() const { return 100.0 * had / std::max(offered, 1); }
    };
    std::map<std::string, Thing> things;
    for (const Runs::Outcome& run : m_Runs) {
        for (const std::string& name : run.offered) {
            Thing& thing = things[name];
            const bool hasIt = std::ranges::count(run.taken, name) > 0;
            (hasIt ? thing.with : thing.without).Add(run.isWon);
            thing.offered += run.isWon, thing.had += run.isWon && hasIt;
        }
    }
    fmt::print("{:28} {:>5} {:>6} {:>6} {:>8}\n", "", "won", "had %", "with %", "without %");
    for (const auto& [name, thing] : Sorted(things, std::mem_fn(&Thing::Share))) {
        fmt::print("{:28} {:5} {:6.1f} {:6.1f} {:8.1f}\n", name, thing.offered, thing.Share(), thing.with.Share(),
                   thing.without.Share());
    }
}

void Chronicle::PrintPairs() const {
    constexpr std::size_t Shown = 10;
    const int enough = std::max(20, static_cast<int>(m_Runs.size()) / 50);
    std::map<std::string, Count> pairs;
    for (const Runs::Outcome& run : m_Runs) {
        for (const std::string& one : run.taken) {
            for (const std::string& other : run.taken) {
                const bool areCards = !one.ends_with(')') && !other.ends_with(')');
                if (one < other && areCards) pairs[one + ", " + other].Add(run.isWon);
            }
        }
    }
    std::erase_if(pairs, [&](const auto& pair) { return pair.second.runs < enough; });
    auto best = Sorted(pairs, std::mem_fn(&Count::Share));
    best.resize(std::min(best.size(), Shown));
    fmt::print("{:28} {:>5} {:>6}\n", "", "runs", "won %");
    for (const auto& [pair, count] : best) fmt::print("{:28} {:5} {:6.1f}\n", pair, count.runs, count.Share());
}

}  // namespace tests
