#include "engine/data/Utf8.h"

#include <algorithm>

namespace engine {

namespace {

/// Length of the valid sequence that starts the text, or minus the length of the broken run that does.
int SequenceAt(std::string_view text) {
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
    if (byte(1) < least || byte(1) > most) return -1;
    for (int i = 2; i < length; ++i) {
        if ((byte(i) & 0xC0) != 0x80) return -i;
    }
    return length;
}

}  // namespace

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
            valid += "\xEF\xBF\xBD";
        }
        text.remove_prefix(std::abs(length));
    }
    return valid;
}

}  // namespace engine
