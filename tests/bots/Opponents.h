#pragma once

#include <cstdint>
#include <string>

namespace tests {

/// Plays duel runs and keeps some of them as the opponents that come with the game: `content/opponents`.
///
/// Each run is another player's, who meets those before him. Of each number of wins and losses there are two in the
/// end, and four of those who begin; no player is among them twice. They are given different costumes.
class Opponents {
public:
    explicit Opponents(std::uint32_t seed) : m_Seed(seed) {}
    /// Writes them into that folder, in place of those that are there.
    void Play(const std::string& folder) const;

private:
    std::uint32_t m_Seed;
};

}  // namespace tests
