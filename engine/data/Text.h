#pragma once

#include <charconv>
#include <cmath>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace engine {

constexpr std::string_view Blanks = " \t\r\n\v\f";

/// The text without the blanks around it.
std::string_view Trimmed(std::string_view text);

/// What stands between these marks, without the blanks around each piece and without empty pieces.
std::vector<std::string_view> Split(std::string_view text, std::string_view marks = Blanks);

/// The number that the text is from end to end, with or without a plus; else nothing. Whole ones can have another base.
template <class T, class... Base>
requires std::is_arithmetic_v<T> std::optional<T> ReadNumber(std::string_view text, Base... base) {
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    T number{};
    const char* end = text.data() + text.size();
    const auto [stop, problem] = std::from_chars(text.data(), end, number, base...);
    if (problem != std::errc() || stop != end) return {};
    if constexpr (std::is_floating_point_v<T>) {
        if (!std::isfinite(number)) return {};  // "inf" and "nan" are words
    }
    return number;
}

/// The text with everything that is no valid UTF-8 replaced by U+FFFD, one for each maximal broken run.
std::string ValidUtf8(std::string_view text);
/// The characters of a UTF-8 text; what is broken gives U+FFFD in the same way.
std::u32string ToCharacters(std::string_view text);
std::string ToUtf8(std::u32string_view characters);

}  // namespace engine
