#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "bots/Onlooker.h"
#include "bots/Traveller.h"
#include "bots/Truths.h"
#include "bots/WildHand.h"
#include "engine/core/Random.h"
#include "support/Hand.h"

namespace tests {

/// Plays as the `Traveller` does, also through the tutorial. But each time that he has got a little further, his hands
/// grow wild for some seconds, and whatever they have opened, bought or given up, he has to go on from there. At times
/// he does so without a thought, and presses whatever he sees until he gets on: somebody must be able to.
class WildPlayer {
public:
    explicit WildPlayer(std::uint32_t seed);

    /// What he does before the next frame.
    void Play();
    /// He has done what he could for minutes, and nothing came of it.
    bool IsStuck() const { return m_SinceChange > LongestPause; }
    /// He has pressed "Quit", or may have.
    bool MayHaveQuit() const { return m_Wild.MayHaveQuit(); }
    /// The topmost form.
    static std::string Form();

private:
    enum class Mood { Calm, Simple, Wild, Resting };
    static constexpr int LongestPause = 5 * 60 * 60;  // frames

    /// Between duels somebody fills his pockets, and teaches some of his cards: rare moments need both.
    void Pack();
    void Become(Mood mood);
    void PlayCalmly();
    void PressWhatIsSeen();
    void Learn();
    /// It changes when he gets on. A form that opens is no progress.
    static std::string Progress();

    engine::Random m_Chance;
    WildHand m_Wild;
    Hand m_Hand;
    std::unique_ptr<Traveller> m_Calm;
    Onlooker m_Onlooker;
    Truths m_Truths;
    std::string m_Progress;
    Mood m_Mood = Mood::Calm;
    bool m_IsSpoilt = false;  ///< somebody packs for him
    std::string m_PackedAt;   ///< that form
    int m_SinceChange = 0;
    int m_Steps = 0;   ///< until he grows wild
    int m_Frames = 0;  ///< that he stays in that mood
};

}  // namespace tests
