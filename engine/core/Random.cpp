/*
 * Draws repeatable numbers from a 64-bit state and shapes them into ranges, points and names.
 * Everything rests on Next, so the number and order of draws decide what follows: an additional
 * draw shifts all later results of that stream. The application's seed feeds one generator, which
 * seeds the four streams in turn.
 */
#include "engine/core/Random.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/core/Application.h"

namespace engine {

void Random::SetSeed(std::uint32_t seed) {
    m_Seed = seed;
    m_State = seed;
}

/// A Weyl sequence whose steps are mixed (splitmix64): passes the usual batteries and takes any seed.
std::uint32_t Random::Next() {
    std::uint64_t z = m_State += 0x9E3779B97F4A7C15;
    z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9;
    z = (z ^ (z >> 27)) * 0x94D049BB133111EB;
    return static_cast<std::uint32_t>((z ^ (z >> 31)) >> 32);
}

double Random::NextDouble() {
    // Joins 27 and 26 bits into 53, as many as a double holds exactly. The largest is 2^53 - 1, so
    // the scaled result stays below 1.
    const std::uint64_t high = Next() >> 5, low = Next() >> 6;
    return static_cast<double>((high << 26) + low) * 0x1p-53;
}

int Random::Range(int min, int max) {
    if (min >= max) return min;
    // Counted in 64 bits, since the span between two ints can exceed an int. The product's upper
    // half is the offset: for Range(0, 6), a draw of 0x80000000 gives 3.
    const std::uint64_t span = static_cast<std::int64_t>(max) - min;
    return static_cast<int>(min + static_cast<std::int64_t>((Next() * span) >> 32));
}

float Random::Range(float min, float max) {
    // Written as a negation so that a NaN bound also ends here. No number is drawn then.
    if (!(min < max)) return min;
    const auto value = static_cast<float>(min + NextDouble() * (static_cast<double>(max) - min));
    // Rounding to float can land on max itself, which the half-open range excludes.
    return value < max ? value : std::nextafter(max, min);
}

Vector2 Random::InsideDisc() {
    const double angle = NextDouble() * 2 * std::numbers::pi;
    // The root spreads points evenly over the area: a quarter of them fall within half the radius,
    // which holds a quarter of the disc.
    const double distance = std::sqrt(NextDouble());
    return {static_cast<float>(std::cos(angle) * distance), static_cast<float>(std::sin(angle) * distance)};
}

namespace {

class RandomComponent : public FrameworkComponent {
public:
    RandomComponent() {
        const auto seed = Application::The().Settings().seed;
        // Folds both halves of the 64-bit seed into 32 bits, so that the upper half counts too.
        Random seeds(static_cast<std::uint32_t>(seed ^ (seed >> 32)));
        for (Random& stream : streams) stream.SetSeed(seeds.Next());
    }
    Random streams[4];
};

}  // namespace

Random& RandomOf(RandomStream stream) {
    return Get<RandomComponent>().streams[static_cast<int>(stream)];
}

std::string NewGuid() {
    Random& random = RandomOf(RandomStream::Names);
    std::string guid = "........-....-....-....-............";
    std::uint32_t bits = 0;
    int left = 0;
    for (char& digit : guid) {
        if (digit == '-') continue;
        // One draw serves eight digits, taken from its top four bits downwards; a name uses four
        // draws.
        if (left == 0) bits = random.Next(), left = 8;
        digit = "0123456789abcdef"[bits >> 28];
        bits <<= 4;
        --left;
    }
    return guid;
}

}  // namespace engine
