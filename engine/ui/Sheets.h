#pragma once

#include <cstddef>
#include <memory>
#include <string>
#include <unordered_map>
#include <utility>

#include "engine/draw/Texture.h"
#include "engine/math/Color.h"

namespace engine {

/// A colour as drawings name it.
inline std::string Rgb(const Color& color) {
    return "#" + color.ToHex().substr(0, 6);
}

/// Pictures that boards and ribbons are drawn with, by what they look like. Only the latest are kept, so that one which
/// changes for ever doesn't fill the memory.
class Sheets {
public:
    /// At least that many stay, and at most twice as many: more than a screen shows at once.
    explicit Sheets(std::size_t least) : m_Least(least) {}

    /// Null until somebody sets it. The place holds until the next one is asked for.
    std::shared_ptr<Sprite>& operator[](const std::string& look) {
        if (const auto known = m_Kept.find(look); known != m_Kept.end()) return known->second;
        if (m_Kept.size() >= m_Least) m_Older = std::exchange(m_Kept, {});
        const auto older = m_Older.find(look);
        return m_Kept[look] = older == m_Older.end() ? nullptr : older->second;
    }

private:
    std::size_t m_Least;
    std::unordered_map<std::string, std::shared_ptr<Sprite>> m_Kept, m_Older;
};

}  // namespace engine
