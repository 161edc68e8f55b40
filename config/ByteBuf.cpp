#include "config/ByteBuf.h"

#include <bit>
#include <cstring>

#include "engine/data/Text.h"

namespace config {

const std::uint8_t* ByteBuf::Take(int size) {
    if (size > Size()) throw SerializationError("a table ends early");
    const std::uint8_t* taken = Bytes.data() + ReaderIndex;
    ReaderIndex += size;
    return taken;
}

void ByteBuf::Put(const std::uint8_t* bytes, int size) {
    Bytes.resize(WriterIndex);
    Bytes.insert(Bytes.end(), bytes, bytes + size);
    WriterIndex += size;
}

int ByteBuf::ReadInt() {
    if (Size() < 1) throw SerializationError("a table ends early");
    const std::uint32_t lead = Bytes[ReaderIndex];
    const int length = lead < 0x80 ? 1 : lead < 0xC0 ? 2 : lead < 0xE0 ? 3 : lead < 0xF0 ? 4 : 5;
    const std::uint8_t* bytes = Take(length);
    std::uint32_t value = length == 5 ? 0 : lead & (0xFFu >> length);
    for (int i = 1; i < length; ++i) value = value << 8 | bytes[i];
    return static_cast<int>(value);
}

void ByteBuf::WriteInt(int number) {
    const std::uint64_t value = static_cast<std::uint32_t>(number);
    const int length = value < 0x80 ? 1 : value < 0x4000 ? 2 : value < 0x200000 ? 3 : value < 0x10000000 ? 4 : 5;
    static constexpr std::uint8_t marks[] = {0, 0x00, 0x80, 0xC0, 0xE0, 0xF0};
    std::uint8_t bytes[5];
    for (int i = 0; i < length; ++i) bytes[i] = static_cast<std::uint8_t>(value >> (8 * (length - 1 - i)));
    bytes[0] |= marks[length];
    Put(bytes, length);
}

bool ByteBuf::ReadBool() {
    return *Take(1) != 0;
}

void ByteBuf::WriteBool(bool value) {
    const std::uint8_t byte = value;
    Put(&byte, 1);
}

float ByteBuf::ReadFloat() {
    const std::uint8_t* bytes = Take(4);
    return std::bit_cast<float>(bytes[0] | std::uint32_t{bytes[1]} << 8 | std::uint32_t{bytes[2]} << 16 |
                                std::uint32_t{bytes[3]} << 24);
}

void ByteBuf::WriteFloat(float value) {
    const auto bits = std::bit_cast<std::uint32_t>(value);
    const std::uint8_t bytes[] = {static_cast<std::uint8_t>(bits), static_cast<std::uint8_t>(bits >> 8),
                                  static_cast<std::uint8_t>(bits >> 16), static_cast<std::uint8_t>(bits >> 24)};
    Put(bytes, 4);
}

std::string ByteBuf::ReadString() {
    const int length = ReadSize();
    if (length <= 0) return "";
    return engine::ValidUtf8({reinterpret_cast<const char*>(Take(length)), static_cast<std::size_t>(length)});
}

void ByteBuf::WriteString(std::string_view text) {
    WriteSize(static_cast<int>(text.size()));
    Put(reinterpret_cast<const std::uint8_t*>(text.data()), static_cast<int>(text.size()));
}

void ByteBuf::Read(const engine::Type& type, void* value) {
    using Kind = engine::Type::Kind;
    switch (type.kind) {
        case Kind::Bool:
            *static_cast<bool*>(value) = ReadBool();
            break;
        case Kind::Int:
            static_cast<const engine::IntType&>(type).Set(value, ReadInt());
            break;
        case Kind::Float:
            *static_cast<float*>(value) = ReadFloat();
            break;
        case Kind::Text:
            *static_cast<std::string*>(value) = ReadString();
            break;
        case Kind::List: {
            const auto& list = static_cast<const engine::ListType&>(type);
            // Every item takes a byte or more, so a damaged count can't ask for more room than the file has bytes.
            const int count = ReadSize();
            const int size = std::min(count, Size());
            if (size < 0) throw SerializationError("a list has a negative length");
            list.Fill(value, size, [&](void* item) { Read(list.Item(), item); });
            break;
        }
        case Kind::Record:
            for (const engine::Field& field : static_cast<const engine::RecordType&>(type).Fields()) {
                Read(field.type(), field.In(value));
            }
            break;
        default:
            throw engine::Error("table files have no such column");
    }
}

void ByteBuf::Write(const engine::Type& type, const void* value) {
    using Kind = engine::Type::Kind;
    switch (type.kind) {
        case Kind::Bool:
            WriteBool(*static_cast<const bool*>(value));
            break;
        case Kind::Int:
            WriteInt(static_cast<int>(static_cast<const engine::IntType&>(type).Get(value)));
            break;
        case Kind::Float:
            WriteFloat(*static_cast<const float*>(value));
            break;
        case Kind::Text:
            WriteString(*static_cast<const std::string*>(value));
            break;
        case Kind::List: {
            const auto& list = static_cast<const engine::ListType&>(type);
            WriteSize(static_cast<int>(list.Size(value)));
            list.Each(value, [&](const void* item) { Write(list.Item(), item); });
            break;
        }
        case Kind::Record:
            for (const engine::Field& field : static_cast<const engine::RecordType&>(type).Fields()) {
                Write(field.type(), field.In(value));
            }
            break;
        default:
            throw engine::Error("table files have no such column");
    }
}

}  // namespace config
