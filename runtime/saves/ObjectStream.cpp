/*
 * Builds and checks the bytes of one stored value. Both writers put the same head and end mark
 * around their record, and both readers take these off through `Inner` before they look at the
 * record's own mark. Sizes must fit exactly: bytes that are lacking or left over throw an `Error`
 * instead of giving part of a value.
 */
#include "runtime/saves/ObjectStream.h"

#include "engine/core/Error.h"

namespace runtime {

namespace {

using namespace std::string_view_literals;

// Mark 0, then the whole numbers 1, -1, 1, 0
constexpr std::string_view Head = "\0\1\0\0\0\xff\xff\xff\xff\1\0\0\0\0\0\0\0"sv;
constexpr std::string_view TextMark = "\6\1\0\0\0"sv;  // the first object of the file
constexpr char NumberMark = 8;
constexpr char End = 11;

/// What stands between the head and the end mark.
std::string_view Inner(std::string_view bytes) {
    // At least 18 bytes, so that the end mark is never a part of the head.
    if (bytes.size() <= Head.size() || !bytes.starts_with(Head) || !bytes.ends_with(End)) {
        throw engine::Error("The file holds no stored value");
    }
    bytes.remove_prefix(Head.size());
    bytes.remove_suffix(1);
    return bytes;
}

}  // namespace

std::string ObjectStream::Write(std::string_view text) {
    std::string bytes(Head);
    bytes += TextMark;
    std::size_t length = text.size();
    // The length in bytes, seven bits at a time, lowest first; the high bit says that more follow.
    // 300 becomes 0xAC 0x02.
    for (; length >= 0x80; length >>= 7) bytes += static_cast<char>(length | 0x80);
    bytes += static_cast<char>(length);
    bytes += text;
    return bytes + End;
}

std::string ObjectStream::ReadText(std::string_view bytes) {
    std::string_view rest = Inner(bytes);
    if (!rest.starts_with(TextMark)) throw engine::Error("The stored value is no text");
    rest.remove_prefix(TextMark.size());
    std::uint64_t length = 0;
    for (int shift = 0;; shift += 7) {
        // Five length bytes at most; without a limit, damaged bytes could push the shift past the
        // 64 bits of `length`.
        if (rest.empty() || shift > 28) throw engine::Error("The stored text has no length");
        const auto byte = static_cast<unsigned char>(rest.front());
        rest.remove_prefix(1);
        length |= static_cast<std::uint64_t>(byte & 0x7f) << shift;
        if (byte < 0x80) break;
    }
    if (length != rest.size()) throw engine::Error("The stored text is cut off");
    return std::string(rest);
}

std::string ObjectStream::WriteNumber(char code, std::string_view value) {
    std::string bytes(Head);
    bytes += NumberMark;
    bytes += code;
    bytes += value;
    return bytes + End;
}

std::string_view ObjectStream::ReadNumber(char code, std::size_t size, std::string_view bytes) {
    const std::string_view record = Inner(bytes);
    // An Int32 takes 6 bytes here: the mark, its code and 4 of value.
    if (record.size() != size + 2 || record[0] != NumberMark || record[1] != code) {
        throw engine::Error("The stored value is of another kind");
    }
    // Points into `bytes`, so it must be copied while those live, as `Read` does.
    return record.substr(2);
}

}  // namespace runtime
