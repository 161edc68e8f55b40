#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace engine {

/// The MD5 of some bytes as 32 lower-case hexadecimal digits. It finds damage; it proves no origin.
std::string Md5(std::string_view bytes);

/// The usual CRC-32 (IEEE 802.3) as the signed number that version lists hold.
std::int32_t Crc32(std::string_view bytes);

/// zlib's format.
std::string Pack(std::string_view bytes);
/// Throws `Error` when the bytes are cut off, damaged, or would unpack to more than the limit.
std::string Unpack(std::string_view packed, std::size_t limit = 256u << 20);

}  // namespace engine
