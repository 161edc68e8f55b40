/*
 * Computes checksums and packs bytes with zlib, each function working on its own. Md5 feeds
 * Md5Block 64 bytes at a time, first straight from the input, then from a padded copy of what is
 * left. Pack and Unpack belong together: what the one gives, the other takes, up to its limit.
 */
#include "engine/files/Pack.h"

#include <fmt/format.h>
#include <zlib.h>

#include <array>
#include <bit>
#include <cmath>

#include "engine/core/Error.h"

namespace engine {

namespace {

using Md5State = std::array<std::uint32_t, 4>;

void Md5Block(Md5State& state, const unsigned char* block) {
    static constexpr int turns[4][4] = {{7, 12, 17, 22}, {5, 9, 14, 20}, {4, 11, 16, 23}, {6, 10, 15, 21}};
    // Made once, at the first block: entry i is the whole part of |sin(i + 1)| times 2^32, so
    // entry 0 is 0xd76aa478.
    static const auto constants = [] {
        std::array<std::uint32_t, 64> table{};
        for (int i = 0; i < 64; ++i) table[i] = static_cast<std::uint32_t>(std::abs(std::sin(i + 1.0)) * 4294967296.0);
        return table;
    }();
    std::uint32_t words[16];
    for (int i = 0; i < 16; ++i) {
        // MD5 reads its words low byte first. The top byte is cast before its shift, since 0x80
        // and above would run into the sign of an int.
        words[i] = block[i * 4] | block[i * 4 + 1] << 8 | block[i * 4 + 2] << 16 |
                   static_cast<std::uint32_t>(block[i * 4 + 3]) << 24;
    }
    auto [a, b, c, d] = state;
    for (int i = 0; i < 64; ++i) {
        std::uint32_t mixed = 0;
        int word = 0;
        switch (i / 16) {
            case 0:
                mixed = (b & c) | (~b & d), word = i;
                break;
            case 1:
                mixed = (d & b) | (~d & c), word = (5 * i + 1) % 16;
                break;
            case 2:
                mixed = b ^ c ^ d, word = (3 * i + 5) % 16;
                break;
            default:
                mixed = c ^ (b | ~d), word = 7 * i % 16;
                break;
        }
        mixed += a + constants[i] + words[word];
        a = d;
        d = c;
        c = b;
        b += std::rotl(mixed, turns[i / 16][i % 4]);
    }
    state[0] += a;
    state[1] += b;
    state[2] += c;
    state[3] += d;
}

}  // namespace

std::string Md5(std::string_view bytes) {
    Md5State state{0x67452301, 0xefcdab89, 0x98badcfe, 0x10325476};
    const auto* data = reinterpret_cast<const unsigned char*>(bytes.data());
    const std::size_t whole = bytes.size() / 64 * 64;
    for (std::size_t at = 0; at < whole; at += 64) Md5Block(state, data + at);

    std::string rest(bytes.substr(whole));
    // After the 0x80 come zeros up to 56 mod 64, then the length in 8 bytes, so `rest` becomes one
    // block or two: 3 bytes fill 64, but 60 grow to 61, 120 and then 128.
    rest += '\x80';
    while (rest.size() % 64 != 56) rest += '\0';
    const std::uint64_t bits = static_cast<std::uint64_t>(bytes.size()) * 8;
    for (int i = 0; i < 8; ++i) rest += static_cast<char>(bits >> (8 * i));
    for (std::size_t at = 0; at < rest.size(); at += 64) {
        Md5Block(state, reinterpret_cast<const unsigned char*>(rest.data()) + at);
    }

    std::string text;
    for (const std::uint32_t word : state) {
        for (int i = 0; i < 4; ++i) text += fmt::format("{:02x}", word >> (8 * i) & 0xff);
    }
    return text;
}

std::int32_t Crc32(std::string_view bytes) {
    // Sums above 2147483647 come out negative: 0xffffffff becomes -1.
    return static_cast<std::int32_t>(crc32_z(0, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size()));
}

std::string Pack(std::string_view bytes) {
    // Room for the worst case; `compress` then puts the true length here, to which the text is
    // cut.
    uLongf length = compressBound(bytes.size());
    std::string packed(length, '\0');
    if (compress(reinterpret_cast<Bytef*>(packed.data()), &length, reinterpret_cast<const Bytef*>(bytes.data()),
                 bytes.size()) != Z_OK) {
        throw Error("The bytes could not be packed");
    }
    packed.resize(length);
    return packed;
}

std::string Unpack(std::string_view packed, std::size_t limit) {
    z_stream stream{};
    if (inflateInit(&stream) != Z_OK) throw Error("The bytes could not be unpacked");
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(packed.data()));
    stream.avail_in = static_cast<uInt>(packed.size());
    std::string bytes;
    int state = Z_OK;
    // Input that is cut off ends this too: with nothing left to read, inflate returns Z_BUF_ERROR.
    // The limit is checked after each part, so `bytes` passes it by 16384 at most.
    while (state == Z_OK && bytes.size() <= limit) {
        char part[16384];
        stream.next_out = reinterpret_cast<Bytef*>(part);
        stream.avail_out = sizeof part;
        state = inflate(&stream, Z_NO_FLUSH);
        bytes.append(part, sizeof part - stream.avail_out);
    }
    inflateEnd(&stream);
    if (state != Z_STREAM_END || bytes.size() > limit) throw Error("The packed bytes are damaged or cut off");
    return bytes;
}

}  // namespace engine
