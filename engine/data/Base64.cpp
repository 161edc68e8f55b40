/*
 * Encodes bytes in groups of three, each of which becomes four digits of six bits.
 */
#include "engine/data/Base64.h"

#include <algorithm>
#include <cstdint>

namespace engine {

std::string ToBase64(std::string_view bytes) {
    static constexpr char digits[] = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
    std::string text;
    text.reserve((bytes.size() + 2) / 3 * 4);
    for (std::size_t at = 0; at < bytes.size(); at += 3) {
        const std::size_t count = std::min<std::size_t>(3, bytes.size() - at);
        std::uint32_t three = 0;
        for (std::size_t i = 0; i < 3; ++i)
            three = three << 8 | (i < count ? static_cast<unsigned char>(bytes[at + i]) : 0);
        // A short last group is padded: the single byte 0x4D makes three 0x4D0000, so digits 19
        // and 16 are written and then two marks, "TQ==".
        for (std::size_t i = 0; i < 4; ++i) text += i <= count ? digits[three >> (18 - 6 * i) & 63] : '=';
    }
    return text;
}

}  // namespace engine
