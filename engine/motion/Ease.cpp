#include "engine/motion/Ease.h"

#include <algorithm>
#include <cmath>
#include <iterator>

#include "engine/math/Vector.h"

namespace engine {

namespace {

constexpr const char* Shapes[] = {"Sine", "Quad", "Cubic", "Quart",   "Quint",
                                  "Expo", "Circ", "Back",  "Elastic", "Bounce"};
enum Shape { Sine, Quad, Cubic, Quart, Quint, Expo, Circ, Back, Elastic, Bounce };

float Bounced(float t) {
    constexpr float strength = 7.5625f, part = 2.75f;
    if (t < 1 / part) return strength * t * t;
    const float centre = t < 2 / part ? 1.5f : t < 2.5f / part ? 2.25f : 2.625f;
    const float floor = t < 2 / part ? 0.75f : t < 2.5f / part ? 0.9375f : 0.984375f;
    t -= centre / part;
    return strength * t * t + floor;
}

/// Slow at first. `both` is the half of an in-out ease, which swings a little wider.
float In(Shape shape, float t, bool both) {
    switch (shape) {
        case Sine:
            return 1 - std::cos(t * Pi / 2);
        case Quad:
            return t * t;
        case Cubic:
            return t * t * t;
        case Quart:
            return t * t * t * t;
        case Quint:
            return t * t * t * t * t;
        case Expo:
            return std::pow(2.0f, 10 * (t - 1));
        case Circ:
            return 1 - std::sqrt(1 - t * t);
        case Back: {
            const float past = both ? 1.70158f * 1.525f : 1.70158f;
            return t * t * ((past + 1) * t - past);
        }
        case Elastic: {
            const float period = both ? 0.45f : 0.3f;
            return -std::pow(2.0f, 10 * (t - 1)) * std::sin((t - 1 - period / 4) * 2 * Pi / period);
        }
        case Bounce:
            return 1 - Bounced(1 - t);
    }
    return t;
}

}  // namespace

float Eased(Ease ease, float t) {
    if (!(t > 0)) return 0;
    if (t >= 1) return 1;
    if (ease == Ease::Linear) return t;
    const int number = static_cast<int>(ease) - 1;
    const auto shape = static_cast<Shape>(number / 3);
    switch (number % 3) {
        case 0:
            return In(shape, t, false);
        case 1:
            return 1 - In(shape, 1 - t, false);
        default:
            return t < 0.5f ? In(shape, 2 * t, true) / 2 : 1 - In(shape, 2 - 2 * t, true) / 2;
    }
}

std::optional<Ease> FindEase(std::string_view name) {
    if (name == "Linear") return Ease::Linear;
    const int way = name.starts_with("InOut") ? 2 : name.starts_with("Out") ? 1 : name.starts_with("In") ? 0 : -1;
    if (way < 0) return std::nullopt;
    name.remove_prefix(way == 2 ? 5 : way == 1 ? 3 : 2);
    const auto shape = std::find(std::begin(Shapes), std::end(Shapes), name);
    if (shape == std::end(Shapes)) return std::nullopt;
    return static_cast<Ease>(1 + 3 * (shape - std::begin(Shapes)) + way);
}

}  // namespace engine
