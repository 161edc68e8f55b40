#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// The member names of one enum, in the order of its declaration. Names are data: tables, texts and saves spell them.
///
/// An enum gets its table by being declared with ENUM, which is also the one place where a member is added:
///
///     ENUM(DurationType, None, Round, Cycle, Game = 3, Time);
///     ENUM(EColor, CardFront1 MEANS("#501D26"), CardFront2 MEANS("#344A28"));
///
/// Values are whole numbers or follow the one before, as in any enum. MEANS is an optional description of its member.
class EnumTable {
public:
    struct Member {
        std::string name;
        std::int64_t value;
        std::string text;
    };

    EnumTable(const char* name, std::string_view declaration);

    const std::string& Name() const { return m_Name; }
    const std::vector<Member>& Members() const { return m_Members; }

    /// Null for a name that is no member; case counts.
    const Member* Find(std::string_view name) const;
    /// The first member of that value, or null.
    const Member* Find(std::int64_t value) const;
    /// The value of that name. An unknown name writes an error line and gives 0.
    std::int64_t Parse(std::string_view name) const;
    /// The member's name, or the number in digits when it has none.
    std::string NameOf(std::int64_t value) const;

private:
    class Scanner;
    std::int64_t ReadValue(Scanner& scan) const;

    std::string m_Name;
    std::vector<Member> m_Members;
};

template <class E>
concept NamedEnum = requires {
    NamesOf(E{});
};

template <NamedEnum E>
std::string NameOf(E value) {
    return NamesOf(value).NameOf(static_cast<std::int64_t>(value));
}

/// Unknown names write an error line and give the member 0.
template <NamedEnum E>
E ParseEnum(std::string_view name) {
    return static_cast<E>(NamesOf(E{}).Parse(name));
}

template <NamedEnum E>
std::optional<E> FindEnum(std::string_view name) {
    const auto* member = NamesOf(E{}).Find(name);
    if (!member) return std::nullopt;
    return static_cast<E>(member->value);
}

/// The member's description, or its name when it has none.
template <NamedEnum E>
std::string TextOf(E value) {
    const auto* member = NamesOf(value).Find(static_cast<std::int64_t>(value));
    return member && !member->text.empty() ? member->text : NameOf(value);
}

}  // namespace engine

/// Declares an `enum class` of ints with its table of names; stands in a namespace, not in a class.
#define ENUM(Name, ...)                                            \
    enum class Name : int { __VA_ARGS__ };                         \
    inline const engine::EnumTable& NamesOf(Name) {                \
        static const engine::EnumTable table(#Name, #__VA_ARGS__); \
        return table;                                              \
    }                                                              \
    static_assert(sizeof(Name) == sizeof(int))

/// The description of the enum member before it.
#define MEANS(description)
