#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/Error.h"
#include "engine/data/Record.h"

namespace config {

/// A table file says more than it holds.
class SerializationError : public engine::Error {
public:
    using Error::Error;
};

/// The bytes of a table file, or of one row that is being composed, with a place to read and a place to write.
///
/// Whole numbers take 1 to 5 bytes: the lead byte tells how many, the rest follows with the highest byte first. Texts
/// and lists begin with their length. Fractions are 4 bytes, lowest first. Every read that needs more than there is
/// throws `SerializationError`.
class ByteBuf {
public:
    ByteBuf() = default;
    explicit ByteBuf(std::vector<std::uint8_t> bytes)
        : Bytes(std::move(bytes)), WriterIndex(static_cast<int>(Bytes.size())) {}

    std::vector<std::uint8_t> Bytes;
    int ReaderIndex = 0;
    int WriterIndex = 0;
    /// Bytes not yet read.
    int Size() const { return WriterIndex - ReaderIndex; }

    int ReadInt();
    int ReadSize() { return ReadInt(); }
    bool ReadBool();
    float ReadFloat();
    /// Broken UTF-8 comes out as U+FFFD.
    std::string ReadString();

    void WriteInt(int value);
    void WriteSize(int value) { WriteInt(value); }
    void WriteBool(bool value);
    void WriteFloat(float value);
    void WriteString(std::string_view text);

    /// Anything made of fields: a row, a list, a number.
    void Read(const engine::Type& type, void* value);
    void Write(const engine::Type& type, const void* value);

private:
    const std::uint8_t* Take(int size);
    void Put(const std::uint8_t* bytes, int size);
};

template <class Row>
Row ReadRow(ByteBuf& buf) {
    Row row;
    buf.Read(engine::TypeOf<Row>(), &row);
    if constexpr (requires { row.PostInit(); }) row.PostInit();
    return row;
}

}  // namespace config
