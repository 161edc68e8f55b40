#include "engine/motion/Curve.h"

#include <algorithm>

namespace engine {

Curve Curve::Through(std::initializer_list<std::pair<float, float>> points) {
    std::vector<Key> keys;
    for (const auto& [time, value] : points) keys.push_back({time, value});
    for (std::size_t i = 0; i < keys.size(); ++i) {
        const Key& before = keys[i > 0 ? i - 1 : 0];
        const Key& after = keys[std::min(i + 1, keys.size() - 1)];
        const float way = after.time - before.time;
        keys[i].in = keys[i].out = way > 0 ? (after.value - before.value) / way : 0;
    }
    return Curve(std::move(keys));
}

float Curve::At(float time) const {
    if (m_Keys.empty()) return 0;
    if (!(time > m_Keys.front().time)) return m_Keys.front().value;
    const auto after = std::upper_bound(m_Keys.begin(), m_Keys.end(), time,
                                        [](float time, const Key& key) { return time < key.time; });
    if (after == m_Keys.end()) return m_Keys.back().value;
    const Key &a = *(after - 1), &b = *after;
    const float length = b.time - a.time, t = (time - a.time) / length, t2 = t * t, t3 = t2 * t;
    return (2 * t3 - 3 * t2 + 1) * a.value + (t3 - 2 * t2 + t) * length * a.out + (3 * t2 - 2 * t3) * b.value +
           (t3 - t2) * length * b.in;
}

}  // namespace engine
