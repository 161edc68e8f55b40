#pragma once

#include <cstddef>
#include <memory>
#include <string>
#include <unordered_map>

#include "engine/draw/Texture.h"

namespace engine {

/// Pictures that boards and ribbons are drawn with, kept by what they look like. Those that nobody has asked for in a
/// long while go, so that one which changes for ever doesn't fill the memory.
class Sheets {
public:
    template <class Make>
    std::shared_ptr<Sprite> Get(const std::string& key, const Make& make) {
        if (const auto known = m_Kept.find(key); known != m_Kept.end()) return known->second;
        const auto older = m_Older.find(key);
        return Keep(key, older == m_Older.end() ? make() : older->second);
    }

private:
    /// Of which some 64 MB are kept, and as much again of older ones.
    static constexpr std::size_t MostPixels = 16'000'000;

    std::shared_ptr<Sprite> Keep(const std::string& key, std::shared_ptr<Sprite> sprite) {
        m_Pixels += static_cast<std::size_t>(sprite->texture->Width()) * sprite->texture->Height();
        if (m_Pixels > MostPixels) {
            m_Older = std::exchange(m_Kept, {});
            m_Pixels = 0;
        }
        return m_Kept[key] = std::move(sprite);
    }

    std::unordered_map<std::string, std::shared_ptr<Sprite>> m_Kept, m_Older;
    std::size_t m_Pixels = 0;  // of the kept ones
};

}  // namespace engine
