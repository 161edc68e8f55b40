#pragma once

#include <cstdint>
#include <string>

#include "engine/math/Vector.h"

namespace engine {

/// A generator that gives the same numbers for the same seed on every machine. Ranges are half open.
class Random {
public:
    explicit Random(std::uint32_t seed = 0) { SetSeed(seed); }

    void SetSeed(std::uint32_t seed);
    /// What it was seeded with last.
    std::uint32_t Seed() const { return m_Seed; }

    std::uint32_t Next();
    /// From 0 up to, but never, 1.
    double NextDouble();
    /// From `min` up to, but never, `max`; `min` when the range is empty.
    int Range(int min, int max);
    float Range(float min, float max);
    /// A point in the disc of radius 1 around the origin.
    Vector2 InsideDisc();

private:
    std::uint32_t m_Seed = 0;
    std::uint64_t m_State = 0;
};

/// Who draws. Each has its own numbers, so that none disturbs the others.
enum class RandomStream {
    Run,       ///< what a saved run must repeat: its seed is saved with it
    General,   ///< shuffles, the enemy, everything else that has rules
    Pictures,  ///< shakes, sparks and flights: a run without a window draws none of these
    Names,     ///< what only has to differ
};

/// The generator of that stream of the running application, seeded by its settings.
Random& RandomOf(RandomStream stream);

/// A name that nothing else has: "0f3c5a81-…", 32 digits in five groups.
std::string NewGuid();

}  // namespace engine
