#pragma once

#include <initializer_list>
#include <utility>
#include <vector>

namespace engine {

/// A smooth line through keys. Before its first key and behind its last one it keeps their values.
class Curve {
public:
    /// `in` and `out` are the slopes before and behind the key; flat by default.
    struct Key {
        float time, value;
        float in = 0, out = 0;
    };

    Curve() = default;
    /// In order of their times.
    explicit Curve(std::vector<Key> keys) : m_Keys(std::move(keys)) {}
    /// Through these points without a corner: an arch, a fan.
    static Curve Through(std::initializer_list<std::pair<float, float>> points);

    const std::vector<Key>& Keys() const { return m_Keys; }
    /// 0 for a curve without keys. A time that is no number counts as the beginning.
    float At(float time) const;

private:
    std::vector<Key> m_Keys;
};

}  // namespace engine
