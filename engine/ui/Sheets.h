#pragma once

#include <cstddef>
#include <memory>
#include <string>
#include <unordered_map>
#include <utility>

#include "engine/draw/Texture.h"

namespace engine {

/// Pictures that boards and ribbons are drawn with, by what they look like. Some hundred are kept, the latest ones, so
/// that one which changes for ever doesn't fill the memory.
class Sheets {
public:
    /// Null until somebody sets it. The place holds until the next one is asked for.
    std::shared_ptr<Sprite>& operator[](const std::string& look) {
        if (const auto known = m_Kept.find(look); known != m_Kept.end()) return known->second;
        if (m_Kept.size() >= Most) m_Older = std::exchange(m_Kept, {});
        const auto older = m_Older.find(look);
        return m_Kept[look] = older == m_Older.end() ? nullptr : older->second;
    }

private:
    static constexpr std::size_t Most = 64;

    std::unordered_map<std::string, std::shared_ptr<Sprite>> m_Kept, m_Older;
};

}  // namespace engine
