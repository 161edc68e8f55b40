/*
 * Formats bytes as digits or text and stores 32-bit numbers with the most significant byte first.
 * Range is the shared bounds check, and it throws before anything is read or written.
 */
#include "runtime/util/ByteUtils.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>

#include "engine/core/Error.h"
#include "engine/data/Text.h"

namespace runtime {

ByteUtils::Bytes ByteUtils::Range(Bytes bytes, int offset, int count) {
    const int size = static_cast<int>(bytes.size());
    // Subtracts instead of adding offset and count, which could overflow. Of 6 bytes, 2 at 4 fit
    // and 3 don't; none at 6 is allowed.
    if (offset < 0 || count < 0 || offset > size || count > size - offset) {
        throw engine::Error(fmt::format("{} bytes at {} don't lie within {}", count, offset, size));
    }
    return bytes.subspan(static_cast<std::size_t>(offset), static_cast<std::size_t>(count));
}

std::string ByteUtils::ToHex(Bytes bytes, std::string_view format) {
    const char kind = format.empty() ? 'D' : format.front();
    int digits = 0;
    // Without a readable number digits stays 0 and is raised to 1 below. Byte 10 is "A" with "X",
    // "0A" with "X2" and "010" with "D3".
    if (format.size() > 1) std::from_chars(format.data() + 1, format.data() + format.size(), digits);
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
    return engine::ValidUtf8({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
}

void ByteUtils::WriteToJava(std::span<std::uint8_t> bytes, int offset, std::int32_t num) {
    // WriteTo puts the lowest byte first, so swapping beforehand reverses that: 0x01020304 is
    // stored as 01 02 03 04.
    WriteTo(bytes, offset, static_cast<std::int32_t>(__builtin_bswap32(static_cast<std::uint32_t>(num))));
}

std::int32_t ByteUtils::ReadToJava(Bytes bytes, int offset) {
    // Unsigned, so that shifting into the top bit is well defined.
    std::uint32_t number = 0;
    for (const std::uint8_t b : Range(bytes, offset, 4)) number = number << 8 | b;
    return static_cast<std::int32_t>(number);
}

}  // namespace runtime
