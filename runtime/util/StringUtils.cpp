/*
 * Parses numbers, lists and dates out of text, replaces and detects unwanted tokens, and checks
 * the form of addresses, phone numbers and the like. The list parsers, the splitters, Replace and
 * the host check all run on one Split helper, which hands out views into the given text without
 * copying. Conversions answer unusable input with a default instead of an error. The character
 * tests know ASCII alone and don't depend on a locale.
 */
#include "runtime/util/StringUtils.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>

#include "engine/data/Text.h"

namespace runtime {

namespace {

// Pairs such as "@@" and "--" match only when doubled: a single "@" or "-" is left alone.
constexpr std::array<std::string_view, 22> BadTokens{"@@", "+", "'", "--", "%", "^", "&",  "?", "(", ")",  "<",
                                                     ">",  "[", "]", "{",  "}", "/", "\\", ";", ":", "\"", "\"\""};

constexpr bool IsDigit(char c) {
    return c >= '0' && c <= '9';
}
constexpr bool IsLetter(char c) {
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z');
}
/// Letters of other scripts count: all their bytes lie above ASCII.
constexpr bool IsWord(char c) {
    // The cast matters where char is signed, since bytes above 127 would be negative there.
    return IsDigit(c) || IsLetter(c) || c == '_' || static_cast<unsigned char>(c) > 127;
}

// Counts the digits at the start. Callers compare the result with the length to learn whether the
// whole text is digits.
std::size_t Digits(std::string_view text) {
    return static_cast<std::size_t>(std::find_if_not(text.begin(), text.end(), IsDigit) - text.begin());
}

// Spaces around the number are trimmed first; `otherwise` also fixes the number type when the
// caller names none.
template <class Number>
Number Parse(std::string_view text, Number otherwise) {
    return engine::ReadNumber<Number>(engine::Trimmed(text)).value_or(otherwise);
}

/// Calls `take` with each piece; an empty separator cuts nothing.
template <class Take>
void Split(std::string_view value, std::string_view separator, Take take) {
    // "a,,b" gives "a", "" and "b", and a separator at the end gives an empty last piece. The
    // piece after the loop is handed out in any case, so `take` is called at least once, even for
    // an empty text.
    while (!separator.empty()) {
        const std::size_t at = value.find(separator);
        if (at == value.npos) break;
        take(value.substr(0, at));
        value.remove_prefix(at + separator.size());
    }
    take(value);
}

template <class Number>
std::vector<Number> ParseAll(std::string_view value, std::string_view separator, Number otherwise) {
    std::vector<Number> numbers;
    Split(value, separator, [&](std::string_view piece) {
        // Empty pieces are dropped, but unreadable ones become the default. "1,,2" gives two
        // numbers, so an index in the result needn't match the position in the text.
        if (!piece.empty()) numbers.push_back(Parse(piece, otherwise));
    });
    return numbers;
}

// A value of another type gives an empty text, which StrToInt answers with its default.
std::string TextOf(const engine::Value& value) {
    if (value.Is<std::string>()) return value.As<std::string>();
    if (value.Is<std::int32_t>()) return fmt::format("{}", value.As<std::int32_t>());
    if (value.Is<std::int64_t>()) return fmt::format("{}", value.As<std::int64_t>());
    if (value.Is<float>()) return fmt::format("{}", value.As<float>());
    return {};
}

/// Names parted by points, at least two of them, each of letters, digits, "_" and "-".
bool IsHost(std::string_view host) {
    int names = 0;
    bool good = true;
    Split(host, ".", [&](std::string_view name) {
        ++names;
        // An empty name spoils the host, so "a..b", ".a" and "a." all fail.
        good &= !name.empty() && std::all_of(name.begin(), name.end(), [](char c) { return IsWord(c) || c == '-'; });
    });
    return good && names > 1;
}

}  // namespace

std::int32_t StringUtils::ToInt(std::string_view value) {
    // 0 stands both for a real zero and for text that can't be read; callers can't tell them
    // apart.
    return Parse<std::int32_t>(value, 0);
}
std::int64_t StringUtils::ToLong(std::string_view value) {
    return Parse<std::int64_t>(value, 0);
}
std::int16_t StringUtils::ToShort(std::string_view value) {
    return Parse<std::int16_t>(value, 0);
}
float StringUtils::ToFloat(std::string_view value) {
    return Parse<float>(value, 0);
}
double StringUtils::ToDouble(std::string_view value) {
    return Parse<double>(value, 0);
}

std::vector<std::int32_t> StringUtils::ToInts(std::string_view value, std::string_view strSplit,
                                              std::int32_t defValue) {
    // The type of defValue selects the number type of the list, here and in the four methods that
    // follow.
    return ParseAll(value, strSplit, defValue);
}
std::vector<std::int64_t> StringUtils::ToLongs(std::string_view value, std::string_view strSplit,
                                               std::int64_t defValue) {
    return ParseAll(value, strSplit, defValue);
}
std::vector<std::int16_t> StringUtils::ToShorts(std::string_view value, std::string_view strSplit,
                                                std::int16_t defValue) {
    return ParseAll(value, strSplit, defValue);
}
std::vector<float> StringUtils::ToFloats(std::string_view value, std::string_view strSplit, float defValue) {
    return ParseAll(value, strSplit, defValue);
}
std::vector<double> StringUtils::ToDoubles(std::string_view value, std::string_view strSplit, double defValue) {
    return ParseAll(value, strSplit, defValue);
}

std::vector<std::string> StringUtils::SplitRemoveEmpty(std::string_view value, std::string_view strSplit) {
    std::vector<std::string> pieces;
    Split(value, strSplit, [&](std::string_view piece) {
        if (!piece.empty()) pieces.emplace_back(piece);
    });
    return pieces;
}

std::optional<std::vector<std::string>> StringUtils::SplitString(std::string_view value, std::string_view strSplit) {
    // Only an empty text gives nothing. Otherwise the list has at least one piece, and unlike in
    // SplitRemoveEmpty empty pieces are kept.
    if (value.empty()) return std::nullopt;
    std::vector<std::string> pieces;
    Split(value, strSplit, [&](std::string_view piece) { pieces.emplace_back(piece); });
    return pieces;
}

std::string StringUtils::Replace(std::string_view value, std::string_view oldchar, std::string_view newchar) {
    std::string text;
    bool first = true;
    Split(value, oldchar, [&](std::string_view piece) {
        // Puts the new text before each piece but the first, that is, exactly where a separator
        // was cut. Inserted text isn't searched again, so the new text may contain the old one. An
        // empty `oldchar` cuts nothing and returns the text unchanged.
        if (!std::exchange(first, false)) text += newchar;
        text += piece;
    });
    return text;
}

std::string StringUtils::ReplaceBadChar(std::string_view value) {
    std::string text(value);
    // Each pass works on the result of the one before, so the order of the tokens can affect the
    // outcome.
    for (const std::string_view token : BadTokens) text = Replace(text, token, "");
    return text;
}

// True means that a token was found, so the text is to be refused and not accepted.
bool StringUtils::ChkBadChar(std::string_view value) {
    return std::any_of(BadTokens.begin(), BadTokens.end(),
                       [&](std::string_view token) { return value.find(token) != value.npos; });
}

int StringUtils::StrToInt(const engine::Value& strValue, int defValue) {
    const std::string text = TextOf(strValue);
    if (text.empty() || text.size() > 10) return defValue;
    // Ten characters pass only with a leading 0 or 1. The largest result is therefore 1999999999,
    // which fits 32 bits, while "2000000000" gives the default.
    if (text.size() == 10 && (text.front() < '0' || text.front() > '1')) return defValue;
    // The comparison yields 0 or 1 and so skips one minus sign. A lone "-" leaves no digits and
    // gives the default.
    const std::string_view digits = std::string_view(text).substr(text.front() == '-');
    // Demands digits throughout before parsing, so spaces, a plus sign or a decimal point lead to
    // the default as well.
    return digits.empty() || Digits(digits) < digits.size() ? defValue : Parse(text, defValue);
}

DateTime StringUtils::StrToDateTime(const engine::Value& strValue, DateTime defValue) {
    const std::string text = TextOf(strValue);
    // Texts of more than 20 characters aren't even parsed; any that Parse rejects give the default
    // too.
    return text.size() > 20 ? defValue : DateTime::Parse(text).value_or(defValue);
}

bool StringUtils::IsNumber(std::string_view value) {
    const std::size_t whole = Digits(value);
    // Settles texts with no leading digit and texts of digits alone, the empty one included. After
    // it, value[whole] is sure to exist.
    if (whole == 0 || whole == value.size()) return whole > 0;
    return value[whole] == '.' &&
           std::all_of(value.begin() + static_cast<std::ptrdiff_t>(whole) + 1, value.end(), IsWord);
}

bool StringUtils::IsURL(std::string_view value) {
    if (!value.starts_with("http")) return false;
    // "https" also starts with "http", so the longer scheme has to be tested to cut the right
    // length.
    value.remove_prefix(value.starts_with("https") ? 5 : 4);
    if (!value.starts_with("://")) return false;
    value.remove_prefix(3);
    const std::string_view host = value.substr(0, value.find('/'));
    const auto inPath = [](char c) {
        return IsWord(c) || std::string_view("- ./?%&=").find(c) != std::string_view::npos;
    };
    return IsHost(host) && std::all_of(value.begin() + static_cast<std::ptrdiff_t>(host.size()), value.end(), inPath);
}

bool StringUtils::IsPhoneNumber(std::string_view value) {
    const auto isLocal = [](std::string_view text) {
        return (text.size() == 7 || text.size() == 8) && Digits(text) == text.size();
    };
    if (isLocal(value)) return true;
    // Takes exactly three digits, a hyphen and a local number, as in "010-12345678". The length is
    // tested first so that value[3] exists.
    if (value.size() > 4 && Digits(value) == 3 && value[3] == '-') return isLocal(value.substr(4));
    return value.size() > 2 && IsDigit(value[0]) && value[1] == '3' && isLocal(value.substr(2));
}

bool StringUtils::IsIdentityNumber(std::string_view value) {
    // The length test comes first because value[17] is read without a check of its own.
    if (value.size() >= 18 && Digits(value) >= 17 && (IsDigit(value[17]) || value[17] == 'X' || value[17] == '|')) {
        return true;
    }
    return value.size() >= 15 && Digits(value.substr(value.size() - 15)) == 15;
}

bool StringUtils::IsValidEmail(std::string_view value) {
    // Cuts at the first "@". A second one ends up in the host, where IsHost refuses it.
    const std::size_t at = value.find('@');
    if (at == 0 || at == value.npos) return false;
    const std::string_view name = value.substr(0, at), host = value.substr(at + 1);
    const std::string_view last = host.substr(host.rfind('.') + 1);
    return std::all_of(name.begin(), name.end(),
                       [](char c) { return IsWord(c) || c == '-' || c == '.' || c == '+'; }) &&
           IsHost(host) && last.size() >= 2 && std::all_of(last.begin(), last.end(), IsLetter);
}

std::string StringUtils::ToUpperFirst(std::string_view value) {
    std::string text(value);
    // Changes a to z alone. The first byte of a multi-byte UTF-8 character lies outside that
    // range, so such text stays intact.
    if (!text.empty() && text[0] >= 'a' && text[0] <= 'z') text[0] = static_cast<char>(text[0] - 'a' + 'A');
    return text;
}

std::string StringUtils::ToToLowerFirst(std::string_view value) {
    std::string text(value);
    if (!text.empty() && text[0] >= 'A' && text[0] <= 'Z') text[0] = static_cast<char>(text[0] - 'A' + 'a');
    return text;
}

}  // namespace runtime
