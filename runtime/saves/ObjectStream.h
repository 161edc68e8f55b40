#pragma once

#include <concepts>
#include <cstdint>
#include <cstring>
#include <string>
#include <string_view>

namespace runtime {

/// The form in which the save store keeps one value: a text, or one number, bool or character.
///
/// All bytes are fixed, saves of earlier versions rely on them: a head of 17 bytes, one record, an end mark. Numbers
/// lie in it with their lowest byte first, as in the memory of every machine that the game runs on.
class ObjectStream {
public:
    template <class T>
    static constexpr bool IsBasicType() {
        return std::same_as<T, std::string> || std::is_arithmetic_v<T>;
    }

    static std::string Write(std::string_view text);
    static std::string ReadText(std::string_view bytes);

    template <class T>
    requires std::is_arithmetic_v<T>
    static std::string Write(T value) {
        return WriteNumber(CodeOf<T>(), {reinterpret_cast<const char*>(&value), sizeof value});
    }
    /// Throws `Error`, as `ReadText` does, when the bytes hold something else.
    template <class T>
    static T Read(std::string_view bytes) {
        if constexpr (std::same_as<T, std::string>) {
            return ReadText(bytes);
        } else {
            T value{};
            const std::string_view number = ReadNumber(CodeOf<T>(), sizeof value, bytes);
            std::memcpy(&value, number.data(), sizeof value);
            return value;
        }
    }

    /// "String", "Int32": how files name a kind of value.
    template <class T>
    static constexpr const char* NameOf() {
        if constexpr (std::same_as<T, std::string>) {
            return "String";
        } else {
            return Kinds[KindOf<T>()].name;
        }
    }

private:
    struct Kind {
        const char* name;
        char code;
    };
    static constexpr Kind Kinds[] = {{"Boolean", 1}, {"Char", 3},    {"Single", 11}, {"Double", 6},
                                     {"SByte", 10},  {"Byte", 2},    {"Int16", 7},   {"UInt16", 14},
                                     {"Int32", 8},   {"UInt32", 15}, {"Int64", 9},   {"UInt64", 16}};

    template <class T>
    static constexpr int KindOf() {
        if constexpr (std::same_as<T, bool>) return 0;
        if constexpr (std::same_as<T, char16_t> || std::same_as<T, char>) return 1;
        if constexpr (std::same_as<T, float>) return 2;
        if constexpr (std::same_as<T, double>) return 3;
        const int width = sizeof(T) == 1 ? 0 : sizeof(T) == 2 ? 1 : sizeof(T) == 4 ? 2 : 3;
        return 4 + 2 * width + (std::is_unsigned_v<T> ? 1 : 0);
    }
    template <class T>
    static constexpr char CodeOf() {
        return Kinds[KindOf<T>()].code;
    }

    static std::string WriteNumber(char code, std::string_view value);
    static std::string_view ReadNumber(char code, std::size_t size, std::string_view bytes);
};

}  // namespace runtime
