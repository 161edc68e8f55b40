#include "engine/text/RichText.h"

#include <algorithm>
#include <array>

#include "engine/data/Text.h"

namespace engine {

namespace {

TextIcons::Source IconSource;

struct NamedColor {
    std::string_view name;
    unsigned rgb;
};
/// The game's own tones under the usual names: readable on paper and on the table.
constexpr std::array Tones{
    NamedColor{"red", 0xC8433A},    NamedColor{"green", 0x4E9A3F},  NamedColor{"blue", 0x3580A8},
    NamedColor{"yellow", 0xF2B33D}, NamedColor{"gold", 0xF2B33D},   NamedColor{"orange", 0xE8623C},
    NamedColor{"purple", 0x7C5CAB}, NamedColor{"violet", 0x7C5CAB}, NamedColor{"white", 0xFFF6E0},
    NamedColor{"paper", 0xFFF3D6},  NamedColor{"black", 0x2A2036},  NamedColor{"ink", 0x2A2036},
    NamedColor{"grey", 0x737C8F},   NamedColor{"gray", 0x737C8F},   NamedColor{"brown", 0xA56A42},
    NamedColor{"teal", 0x3C7A74},   NamedColor{"cyan", 0x57A9CC},
};

std::optional<Color> ReadColor(std::string_view text) {
    if (text.starts_with('#')) return Color::Parse(text);
    for (const auto& [name, rgb] : Tones) {
        if (text == name) return Color::Hex(rgb);
    }
    return {};
}

/// What the open tags say at one place of the text.
class Styles {
public:
    Styles(float baseSize) : m_BaseSize(baseSize) {}

    /// Takes in what stands between "<" and ">". False when it is no tag.
    bool Read(std::string_view tag, std::vector<RichCharacter>& to) {
        const auto equals = tag.find('=');
        const auto name = tag.substr(0, equals);
        auto value = equals == std::string_view::npos ? std::string_view() : tag.substr(equals + 1);
        if (value.size() >= 2 && value.front() == '"' && value.back() == '"') value = value.substr(1, value.size() - 2);

        if (name.starts_with('#')) return Open(m_Colors, ReadColor(name));
        if (name == "color") return Open(m_Colors, ReadColor(value));
        if (name == "size") return Open(m_Sizes, ReadSize(value));
        if (name == "/color") return Close(m_Colors);
        if (name == "/size") return Close(m_Sizes);
        for (const auto& [word, count] : {std::pair("b", &m_Bold), {"u", &m_Underline}, {"nobr", &m_Together}}) {
            if (tag == word) return ++*count, true;
            if (tag.starts_with('/') && tag.substr(1) == word) return *count = std::max(0, *count - 1), true;
        }
        if (tag == "br") return to.push_back(Style('\n')), true;
        if (name != "space" && name != "sprite") return false;
        const auto number = ReadNumber<float>(value);
        if (!number) return false;
        if (name == "space" && *number == 0) return true;
        auto filler = Style(name == "space" ? U'\u00a0' : U'\ufffc');
        if (name == "space") {
            filler.space = *number;
        } else {
            filler.icon = std::max(0, static_cast<int>(*number));
        }
        to.push_back(filler);
        return true;
    }

    RichCharacter Style(char32_t character) const {
        RichCharacter styled;
        styled.character = character;
        if (!m_Colors.empty()) styled.color = m_Colors.back();
        if (!m_Sizes.empty()) styled.size = m_Sizes.back();
        styled.bold = m_Bold > 0;
        styled.underline = m_Underline > 0;
        styled.together = m_Together > 0;
        return styled;
    }

private:
    template <class T>
    static bool Open(std::vector<T>& stack, const std::optional<T>& value) {
        if (value) stack.push_back(*value);
        return value.has_value();
    }
    template <class T>
    static bool Close(std::vector<T>& stack) {
        if (!stack.empty()) stack.pop_back();
        return true;
    }
    std::optional<float> ReadSize(std::string_view text) const {
        const float now = m_Sizes.empty() ? m_BaseSize : m_Sizes.back();
        const bool share = text.ends_with('%'), relative = text.starts_with('+') || text.starts_with('-');
        if (share) text.remove_suffix(1);
        const auto value = ReadNumber<float>(text);
        if (!value) return {};
        return std::clamp(share ? now * *value / 100 : relative ? now + *value : *value, 1.0f, 500.0f);
    }

    float m_BaseSize;
    std::vector<Color> m_Colors;
    std::vector<float> m_Sizes;
    int m_Bold = 0, m_Underline = 0, m_Together = 0;
};

}  // namespace

std::vector<RichCharacter> ParseRichText(std::string_view text, bool tags, float baseSize) {
    std::vector<RichCharacter> result;
    result.reserve(text.size());
    Styles styles(baseSize);
    const auto add = [&](std::string_view part) {
        for (const char32_t character : ToCharacters(part)) {
            if (character != '\r') result.push_back(styles.Style(character));
        }
    };
    if (!tags) {
        add(text);
        return result;
    }
    constexpr std::size_t longestTag = 40;
    for (std::size_t start = 0; start < text.size();) {
        const auto open = text.find('<', start);
        add(text.substr(start, open - start));
        if (open == std::string_view::npos) break;
        const auto close = text.substr(0, std::min(text.size(), open + longestTag)).find('>', open);
        if (close != std::string_view::npos && styles.Read(text.substr(open + 1, close - open - 1), result)) {
            start = close + 1;
        } else {
            add("<");
            start = open + 1;
        }
    }
    return result;
}

std::string PlainText(std::string_view text) {
    std::u32string plain;
    for (const auto& character : ParseRichText(text)) {
        if (character.icon < 0 && character.space == 0) plain += character.character;
    }
    return ToUtf8(plain);
}

void TextIcons::SetSource(Source source) {
    IconSource = std::move(source);
}

std::shared_ptr<Sprite> TextIcons::Get(int number) {
    return IconSource ? IconSource(number) : nullptr;
}

}  // namespace engine
