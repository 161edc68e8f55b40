#include "engine/math/Color.h"

#include <fmt/format.h>

#include <charconv>
#include <cmath>

namespace engine {

std::optional<Color> Color::Parse(std::string_view text) {
    if (text.starts_with('#')) text.remove_prefix(1);
    if (text.size() != 6 && text.size() != 8) return {};
    unsigned value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value, 16);
    if (error != std::errc() || end != text.data() + text.size()) return {};
    if (text.size() == 6) return Hex(value);
    return Hex(value >> 8).WithOpacity((value & 255) / 255.0f);
}

std::string Color::ToHex() const {
    const auto byte = [](float part) { return static_cast<int>(std::lround(std::fmin(std::fmax(part, 0), 1) * 255)); };
    return fmt::format("{:02X}{:02X}{:02X}{:02X}", byte(r), byte(g), byte(b), byte(a));
}

}  // namespace engine
