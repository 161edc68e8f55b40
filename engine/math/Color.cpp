#include "engine/math/Color.h"

#include <fmt/format.h>

#include <cmath>

#include "engine/data/Text.h"

namespace engine {

std::optional<Color> Color::Parse(std::string_view text) {
    if (text.starts_with('#')) text.remove_prefix(1);
    if (text.size() != 6 && text.size() != 8) return {};
    const auto value = ReadNumber<unsigned>(text, 16);
    if (!value) return {};
    if (text.size() == 6) return Hex(*value);
    return Hex(*value >> 8).WithOpacity((*value & 255) / 255.0f);
}

std::string Color::ToHex() const {
    const auto byte = [](float part) { return static_cast<int>(std::lround(std::fmin(std::fmax(part, 0), 1) * 255)); };
    return fmt::format("{:02X}{:02X}{:02X}{:02X}", byte(r), byte(g), byte(b), byte(a));
}

}  // namespace engine
