#pragma once

#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace engine {

/// One JSON value: null, bool, whole number, fraction, text, array, or object with its members in order.
///
/// Reading it as what it isn't throws `engine::Error`. Records are read and written by `Record.h`; this is for what has
/// no record.
class Json {
public:
    struct Member;
    using Array = std::vector<Json>;
    using Object = std::vector<Member>;

    Json();
    Json(std::nullptr_t) : Json() {}
    Json(std::same_as<bool> auto value) : m_Value(value) {}
    template <std::integral T>
    requires(!std::same_as<T, bool>) Json(T value) : m_Value(static_cast<std::int64_t>(value)) {}
    Json(double value);
    Json(std::string value);
    Json(std::string_view value);
    Json(const char* value);
    Json(Array items);
    Json(Object members);
    Json(const Json&);
    Json(Json&&) noexcept;
    Json& operator=(const Json&);
    Json& operator=(Json&&) noexcept;
    ~Json();

    /// An error names the source and the place: "save.json:3:14: ...", and quotes nothing, as there may be secrets in
    /// it. Nesting deeper than 200 is refused.
    static Json Parse(std::string_view text, std::string_view source = "JSON");

    /// Compact when `indent` is 0. Fractions read back equal; bytes that are no UTF-8 become U+FFFD.
    std::string Write(int indent = 0) const;

    bool IsNull() const { return std::holds_alternative<std::monostate>(m_Value); }
    bool IsBool() const { return std::holds_alternative<bool>(m_Value); }
    bool IsInt() const { return std::holds_alternative<std::int64_t>(m_Value); }
    bool IsNumber() const { return IsInt() || std::holds_alternative<double>(m_Value); }
    bool IsText() const { return std::holds_alternative<std::string>(m_Value); }
    bool IsArray() const { return std::holds_alternative<Array>(m_Value); }
    bool IsObject() const { return std::holds_alternative<Object>(m_Value); }

    bool AsBool() const;
    std::int64_t AsInt() const;
    /// Whole numbers too.
    double AsDouble() const;
    const std::string& AsText() const;
    const Array& AsArray() const;
    const Object& AsObject() const;

    /// The member of that name, or null when there is none or this is no object.
    const Json* Find(std::string_view name) const;
    Json* Find(std::string_view name);
    /// The member of that name, or the value null: `answer["data"]["id"]` never fails before it is read.
    const Json& operator[](std::string_view name) const;
    /// Replaces the member of that name or adds it as the last one; null turns into an object.
    Json& Set(std::string_view name, Json value);
    /// Adds an item; null turns into an array.
    Json& Push(Json item);

    bool operator==(const Json& other) const;

    /// "text", "array" ...: for messages.
    const char* KindName() const;

private:
    template <class T>
    const T& As(const char* wanted) const;

    std::variant<std::monostate, bool, std::int64_t, double, std::string, Array, Object> m_Value;
};

struct Json::Member {
    std::string name;
    Json value;
    bool operator==(const Member&) const = default;
};

}  // namespace engine
