/*
 * Converts between bytes and text or numbers. Range is the bounds check that ReadToJava goes
 * through, and it throws rather than shortening the range. The Java pair keeps 32-bit numbers with
 * the highest byte first. Utf8ToStr doesn't throw on malformed input but puts replacement
 * characters in its place.
 */
#include "runtime/ByteUtils.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>

#include "engine/core/Error.h"

namespace runtime {

ByteUtils::Bytes ByteUtils::Range(Bytes bytes, int offset, int count) {
    const int size = static_cast<int>(bytes.size());
    // Comparing with size - offset avoids the sum offset + count, which could overflow. Of 10
    // bytes, 2 at 8 pass and 3 at 8 throw; 0 at 10 is a valid empty range.
    if (offset < 0 || count < 0 || offset > size || count > size - offset) {
        throw engine::Error(fmt::format("{} bytes at {} don't lie within {}", count, offset, size));
    }
    return bytes.subspan(static_cast<std::size_t>(offset), static_cast<std::size_t>(count));
}

std::string ByteUtils::ToHex(Bytes bytes, std::string_view format) {
    // The first letter picks the base and the rest the least number of digits. The byte 10 gives
    // "0A" for "X2", "a" for "x" and "010" for "D3"; other letters mean decimal too.
    const char kind = format.empty() ? 'D' : format.front();
    int digits = 0;
    if (format.size() > 1) std::from_chars(format.data() + 1, format.data() + format.size(), digits);
    // If no number follows the letter, or one too big for an int, `digits` is still 0 here and
    // becomes 1.
    digits = std::clamp(digits, 1, 99);
    std::string text;
    for (const std::uint8_t b : bytes) {
        text += kind == 'X'   ? fmt::format("{:0{}X}", b, digits)
                : kind == 'x' ? fmt::format("{:0{}x}", b, digits)
                              : fmt::format("{:0{}}", b, digits);
    }
    return text;
}

std::string ByteUtils::Utf8ToStr(Bytes bytes) {
    std::string text;
    text.reserve(bytes.size());
    for (std::size_t i = 0; i < bytes.size();) {
        const std::uint8_t first = bytes[i];
        // Bytes that can't begin a character also get 4, but `good` is false for them, so the loop
        // is skipped and one byte is consumed.
        std::size_t length = first < 0x80                    ? 1
                             : first >= 0xC2 && first < 0xE0 ? 2
                             : first >= 0xE0 && first < 0xF0 ? 3
                                                             : 4;
        bool good = first < 0x80 || (first >= 0xC2 && first < 0xF5);
        std::size_t read = 1;
        for (; good && read < length; ++read) {
            // The second byte also rules out overlong forms, surrogates and what lies past U+10FFFF.
            const std::uint8_t least = read > 1 ? 0x80 : first == 0xE0 ? 0xA0 : first == 0xF0 ? 0x90 : 0x80;
            const std::uint8_t most = read > 1 ? 0xBF : first == 0xED ? 0x9F : first == 0xF4 ? 0x8F : 0xBF;
            // `read` isn't raised for the byte that fails, so that byte is looked at again as a
            // possible beginning. E4 BD 41 gives one replacement character for the first two bytes
            // and then "A".
            if (i + read >= bytes.size() || bytes[i + read] < least || bytes[i + read] > most) {
                good = false;
                break;
            }
        }
        if (good) {
            text.append(reinterpret_cast<const char*>(&bytes[i]), length);
        } else {
            text += "\uFFFD";
        }
        i += read;
    }
    return text;
}

void ByteUtils::WriteToJava(std::span<std::uint8_t> bytes, int offset, std::int32_t num) {
    // Swapped, 0x01020304 is 0x04030201, which lies in memory as 01 02 03 04 when the lowest byte
    // is stored first.
    WriteTo(bytes, offset, static_cast<std::int32_t>(__builtin_bswap32(static_cast<std::uint32_t>(num))));
}

std::int32_t ByteUtils::ReadToJava(Bytes bytes, int offset) {
    std::uint32_t number = 0;
    // Range throws unless four bytes are there. The shifting is done unsigned, and the cast then
    // restores the sign: FF FF FF FE is read as -2.
    for (const std::uint8_t b : Range(bytes, offset, 4)) number = number << 8 | b;
    return static_cast<std::int32_t>(number);
}

}  // namespace runtime
