/*
 * Trims and splits text, and turns UTF-8 into code points and back. Trimmed and Split copy no
 * characters: their views point into the caller's text, which has to outlive them. ValidUtf8 and
 * ToCharacters both walk the text by SequenceAt, whose sign tells valid from broken and whose
 * magnitude is the step; it is never 0, so the loops end.
 */
#include "engine/data/Text.h"

#include <algorithm>

namespace engine {

namespace {

/// Length of the valid sequence that starts the text, or minus the length of the broken run that does.
int SequenceAt(std::string_view text) {
    // Past the end this gives 0, which is no continuation byte, so a sequence cut short by the end
    // fails like any other: E2 82 alone gives -2.
    const auto byte = [&](std::size_t i) { return i < text.size() ? static_cast<unsigned char>(text[i]) : 0u; };
    const unsigned lead = byte(0);
    if (lead < 0x80) return 1;
    const int length = lead >= 0xC2 && lead <= 0xDF   ? 2
                       : (lead & 0xF0) == 0xE0        ? 3
                       : lead >= 0xF0 && lead <= 0xF4 ? 4
                                                      : 0;
    if (!length) return -1;
    // The second byte also rules out overlong forms, surrogates and what lies beyond U+10FFFF.
    const unsigned least = lead == 0xE0 ? 0xA0 : lead == 0xF0 ? 0x90 : 0x80;
    const unsigned most = lead == 0xED ? 0x9F : lead == 0xF4 ? 0x8F : 0xBF;
    // Only the lead is given up, since the second byte may start a sequence of its own: C3 41 is
    // one broken byte and then "A".
    if (byte(1) < least || byte(1) > most) return -1;
    for (int i = 2; i < length; ++i) {
        if ((byte(i) & 0xC0) != 0x80) return -i;
    }
    return length;
}

}  // namespace

std::string_view Trimmed(std::string_view text) {
    // For nothing but blanks, first is the size and the length below wraps round to a huge number,
    // which substr cuts to an empty view.
    const std::size_t first = std::min(text.find_first_not_of(Blanks), text.size());
    return text.substr(first, text.find_last_not_of(Blanks) + 1 - first);
}

std::vector<std::string_view> Split(std::string_view text, std::string_view marks) {
    std::vector<std::string_view> pieces;
    while (!text.empty()) {
        const std::size_t end = std::min(text.find_first_of(marks), text.size());
        if (const auto piece = Trimmed(text.substr(0, end)); !piece.empty()) pieces.push_back(piece);
        // The last piece has no mark behind it, so end + 1 would go past the text.
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return pieces;
}

std::string ValidUtf8(std::string_view text) {
    if (std::all_of(text.begin(), text.end(), [](char c) { return static_cast<unsigned char>(c) < 0x80; })) {
        return std::string(text);
    }
    std::string valid;
    valid.reserve(text.size());
    while (!text.empty()) {
        const int length = SequenceAt(text);
        if (length > 0) {
            valid += text.substr(0, length);
        } else {
            // U+FFFD in UTF-8. One broken byte becomes three, so the result can outgrow what was
            // reserved.
            valid += "\xEF\xBF\xBD";
        }
        text.remove_prefix(std::abs(length));
    }
    return valid;
}

std::u32string ToCharacters(std::string_view text) {
    std::u32string characters;
    characters.reserve(text.size());
    while (!text.empty()) {
        const int length = SequenceAt(text);
        const auto lead = static_cast<unsigned char>(text[0]);
        // The mask keeps the lead's payload: 5, 4 or 3 bits for lengths 2, 3 and 4. E2 82 AC
        // starts as 2, then becomes 0x82 and 0x20AC.
        char32_t character = length < 0 ? U'\ufffd' : length == 1 ? lead : lead & (0xff >> (length + 1));
        for (int i = 1; i < length; ++i) character = character << 6 | (text[i] & 0x3f);
        characters += character;
        text.remove_prefix(std::abs(length));
    }
    return characters;
}

std::string ToUtf8(std::u32string_view characters) {
    std::string text;
    text.reserve(characters.size());
    for (const char32_t c : characters) {
        // Appends six bits as a continuation byte, so calls go from the highest shift down: 0x20AC
        // gives E2, then 82 and AC.
        const auto tail = [&](int shift) { text += static_cast<char>(0x80 | ((c >> shift) & 0x3f)); };
        if (c < 0x80) {
            text += static_cast<char>(c);
        } else if (c < 0x800) {
            text += static_cast<char>(0xc0 | c >> 6);
            tail(0);
        } else if (c < 0x10000) {
            text += static_cast<char>(0xe0 | c >> 12);
            tail(6);
            tail(0);
        } else {
            text += static_cast<char>(0xf0 | c >> 18);
            tail(12);
            tail(6);
            tail(0);
        }
    }
    return text;
}

}  // namespace engine
