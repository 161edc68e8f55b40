#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "bots/Traveller.h"
#include "bots/WildHand.h"
#include "engine/core/Random.h"
#include "support/Hand.h"

namespace tests {

/// Plays as the `Traveller` does, also through the tutorial. But each time that he has got a little further, his hands
/// grow wild for some seconds, and whatever they have opened, bought or given up, he has to go on from there.
class WildPlayer {
public:
    explicit WildPlayer(std::uint32_t seed);

    /// What he does before the next frame.
    void Play();
    /// He has done what he could for minutes, and nothing came of it.
    bool IsStuck() const { return m_SinceChange > LongestPause; }
    /// The topmost form.
    static std::string Form();

private:
    static constexpr int LongestPause = 5 * 60 * 60;  // frames

    void GrowWild();
    void CalmDown();
    void Learn();
    /// It changes when he gets on.
    static std::string Progress();

    engine::Random m_Chance;
    WildHand m_Wild;
    Hand m_Hand;
    std::unique_ptr<Traveller> m_Calm;
    std::string m_Progress;
    int m_SinceChange = 0;
    int m_Steps = 0;   ///< that he plays well
    int m_Frames = 0;  ///< that he is wild
};

}  // namespace tests
