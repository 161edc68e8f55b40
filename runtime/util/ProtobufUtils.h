#pragma once

#include <cstdint>
#include <istream>
#include <iterator>
#include <ostream>
#include <string>
#include <vector>

#include "engine/core/Error.h"
#include "runtime/util/ByteUtils.h"

namespace runtime {

/// Messages of the socket protocol to bytes and back. Works with every class that the Protocol Buffers compiler makes;
/// bytes that are no such message throw `engine::Error`.
struct ProtobufUtils {
    template <class Message>
    static std::vector<std::uint8_t> Serialize(const Message& message) {
        const std::string bytes = message.SerializeAsString();
        return {bytes.begin(), bytes.end()};
    }
    template <class Message>
    static Message Deserialize(ByteUtils::Bytes dataBytes) {
        Message message;
        return Merge(message, {dataBytes.begin(), dataBytes.end()});
    }

    template <class Message>
    static void ToStream(const Message& message, std::ostream& stream) {
        stream << message.SerializeAsString();
    }
    template <class Message>
    static Message FromBytes(ByteUtils::Bytes bytes, int index, int count) {
        return Deserialize<Message>(ByteUtils::Range(bytes, index, count));
    }
    /// Adds what the bytes hold to a message, and returns it.
    template <class Message>
    static Message& FromBytes(Message& instance, ByteUtils::Bytes bytes, int index, int count) {
        const auto range = ByteUtils::Range(bytes, index, count);
        return Merge(instance, {range.begin(), range.end()});
    }
    /// From where the stream stands to its end.
    template <class Message>
    static Message FromStream(std::istream& stream) {
        Message message;
        return FromStream(message, stream);
    }
    template <class Message>
    static Message& FromStream(Message& message, std::istream& stream) {
        return Merge(message, std::string(std::istreambuf_iterator<char>(stream), {}));
    }

    /// A merged command number is command << 16 | sub-command.
    static constexpr int GetHighOrder(int cmdMerge) { return cmdMerge >> 16; }
    static constexpr int GetLowOrder(int cmdMerge) { return cmdMerge & 0xFFFF; }

private:
    template <class Message>
    static Message& Merge(Message& message, const std::string& bytes) {
        if (!message.MergeFromString(bytes)) throw engine::Error("These bytes are no " + message.GetTypeName());
        return message;
    }
};

}  // namespace runtime
