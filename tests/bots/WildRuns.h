#pragma once

#include <cstdint>
#include <set>
#include <string>
#include <vector>

namespace tests {

/// Runs of the `WildPlayer`, each from empty saves to its end. The program dies under him at any moment, also while it
/// writes a file, and he starts it again. Each life of it is a process of its own.
///
/// A run is known by its number, which also is its chance. But when somebody else kills the program, after a while that
/// no frame counts, no run can be repeated.
class WildRuns {
public:
    struct Outcome {
        int starts = 0, kills = 0;
        std::int64_t frames = 0;
        std::string end;             ///< where the run stood last
        std::set<std::string> seen;  ///< forms
        /// Errors of the game, crashes, what was to be seen when nothing went on, and what a save has lost.
        std::vector<std::string> faults;
    };

    /// When they are seen, what moves only while somebody looks moves, too.
    explicit WildRuns(std::uint32_t seed, bool isKilled = false, bool isSeen = false)
        : m_Seed(seed), m_IsKilled(isKilled), m_IsSeen(isSeen) {}
    /// The calling process must have no application.
    Outcome Play(int number);

private:
    std::uint32_t m_Seed;
    bool m_IsKilled, m_IsSeen;
};

}  // namespace tests
