/*
 * Builds the name table of an enum from the text of its own declaration and looks members up in
 * it. The constructor drives a Scanner through that text, one member per round, and counts the
 * values along. ReadValue works on the same Scanner and leaves it just behind the value. Lookups
 * go through the members one by one in the order of declaration, so the first of several with the
 * same value wins.
 */
#include "engine/data/Enum.h"

#include <algorithm>

#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/data/Text.h"

namespace engine {

namespace {

bool IsWord(char c) {
    return c == '_' || (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z');
}

}  // namespace

/// Walks the declaration as the preprocessor spells it: words, numbers, quoted texts and single marks.
class EnumTable::Scanner {
public:
    // Reads the first token at once, so Token is valid from the start; an empty token means the
    // end of the text.
    explicit Scanner(std::string_view text) : m_Text(text) { Next(); }

    std::string_view Token() const { return m_Token; }

    std::string_view Next() {
        // The caller gets the token that was current, while the scanner moves on to the one after
        // it.
        const auto taken = m_Token;
        while (m_At < m_Text.size() && (m_Text[m_At] == ' ' || m_Text[m_At] == '\n' || m_Text[m_At] == '\t')) ++m_At;
        const std::size_t start = m_At;
        if (m_At < m_Text.size()) {
            if (m_Text[m_At++] == '"') {
                while (m_Text[m_At] != '"') m_At += m_Text[m_At] == '\\' ? 2 : 1;
                ++m_At;
            } else if (IsWord(m_Text[start])) {
                while (m_At < m_Text.size() && IsWord(m_Text[m_At])) ++m_At;
            }
        }
        m_Token = m_Text.substr(start, m_At - start);
        return taken;
    }

private:
    std::string_view m_Text;
    std::string_view m_Token;
    std::size_t m_At = 0;
};

namespace {

std::string Unquote(std::string_view quoted) {
    std::string text;
    for (std::size_t i = 1; i + 1 < quoted.size(); ++i) {
        if (quoted[i] == '\\') ++i;
        text += quoted[i];
    }
    return text;
}

}  // namespace

// A name is looked up among the members already added, so it has to stand earlier in the
// declaration. Otherwise the digits count: "0x10" is read in base 16 and gives 16.
std::int64_t EnumTable::ReadValue(Scanner& scan) const {
    const bool negative = scan.Token() == "-";
    if (negative) scan.Next();
    std::string_view digits = scan.Next();
    if (const Member* other = Find(digits)) return other->value;
    const int base = digits.starts_with("0x") ? 16 : 10;
    if (base == 16) digits.remove_prefix(2);
    const auto value = ReadNumber<std::int64_t>(digits, base);
    if (!value) throw Error("enum " + m_Name + " has the value " + std::string(digits));
    return negative ? -*value : *value;
}

EnumTable::EnumTable(const char* name, std::string_view declaration) : m_Name(name) {
    Scanner scan(declaration);
    std::int64_t value = 0;
    while (!scan.Token().empty()) {
        Member member{std::string(scan.Next()), value, ""};
        const auto readText = [&] {
            if (scan.Token() != "MEANS") return;
            // These two calls drop MEANS and its opening bracket. Several quoted texts may follow
            // side by side and are joined.
            scan.Next();
            scan.Next();
            while (scan.Token() != ")") member.text += Unquote(scan.Next());
            scan.Next();
        };
        // The description may stand before the "=" or after the value, hence the second call
        // below.
        readText();
        if (scan.Token() == "=") {
            scan.Next();
            member.value = ReadValue(scan);
            readText();
        }
        if (!scan.Token().empty() && scan.Next() != ",")
            throw Error("can't read enum " + m_Name + " at " + member.name);
        // The next member counts on from here: None, Round, Cycle, Game = 3, Time get 0, 1, 2, 3,
        // 4.
        value = member.value + 1;
        m_Members.push_back(std::move(member));
    }
}

const EnumTable::Member* EnumTable::Find(std::string_view name) const {
    const auto found =
        std::find_if(m_Members.begin(), m_Members.end(), [&](const Member& m) { return m.name == name; });
    return found == m_Members.end() ? nullptr : &*found;
}

const EnumTable::Member* EnumTable::Find(std::int64_t value) const {
    const auto found =
        std::find_if(m_Members.begin(), m_Members.end(), [&](const Member& m) { return m.value == value; });
    return found == m_Members.end() ? nullptr : &*found;
}

std::int64_t EnumTable::Parse(std::string_view name) const {
    if (const Member* member = Find(name)) return member->value;
    Log::Write(LogLevel::Error, m_Name + " has no member \"" + std::string(name) + "\"");
    return 0;
}

std::string EnumTable::NameOf(std::int64_t value) const {
    const Member* member = Find(value);
    return member ? member->name : std::to_string(value);
}

}  // namespace engine
