#pragma once

#include <concepts>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>

namespace runtime {

/// Bytes as hexadecimal digits, as text and as numbers. A range that leaves the bytes throws `engine::Error`.
struct ByteUtils {
    using Bytes = std::span<const std::uint8_t>;

    /// Two upper-case digits a byte, without separators.
    static std::string ToHex(std::uint8_t b) { return ToHex(Bytes(&b, 1)); }
    static std::string ToHex(Bytes bytes) { return ToHex(bytes, "X2"); }
    /// Each byte in a format of its own: "X2", "x2" or "D3", that is the kind of number and the fewest digits.
    static std::string ToHex(Bytes bytes, std::string_view format);
    static std::string ToHex(Bytes bytes, int offset, int count) { return ToHex(Range(bytes, offset, count)); }

    /// Bytes that aren't UTF-8 become U+FFFD.
    static std::string Utf8ToStr(Bytes bytes);
    static std::string Utf8ToStr(Bytes bytes, int index, int count) { return Utf8ToStr(Range(bytes, index, count)); }
    /// Text in the game's own encoding, which is UTF-8.
    static std::string ToStr(Bytes bytes) { return Utf8ToStr(bytes); }
    static std::string ToStr(Bytes bytes, int index, int count) { return Utf8ToStr(Range(bytes, index, count)); }

    /// Writes all bytes of the number's type, the least significant first.
    template <std::integral Number>
    static void WriteTo(std::span<std::uint8_t> bytes, int offset, Number num) {
        Range(bytes, offset, sizeof(num));
        auto rest = static_cast<std::make_unsigned_t<Number>>(num);
        for (std::size_t i = 0; i < sizeof(num); ++i) {
            bytes[static_cast<std::size_t>(offset) + i] = static_cast<std::uint8_t>(rest & 0xFF);
            rest = static_cast<decltype(rest)>(static_cast<std::uint64_t>(rest) >> 8);
        }
    }
    /// Four bytes, the most significant first.
    static void WriteToJava(std::span<std::uint8_t> bytes, int offset, std::int32_t num);
    static std::int32_t ReadToJava(Bytes bytes, int offset);

    static Bytes Range(Bytes bytes, int offset, int count);
};

}  // namespace runtime
