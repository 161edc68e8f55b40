#include "engine/text/TextLayout.h"

#include <algorithm>
#include <cmath>

#include "engine/text/FontFile.h"
#include "engine/text/GlyphAtlas.h"

namespace engine {

namespace {

constexpr float IconHeight = 1.1f;  // of the letter size

bool IsSpace(char32_t c) {
    return c == ' ' || c == '\t' || c == U'\u3000';
}

/// Characters between which a line may end anywhere.
bool IsChinese(char32_t c) {
    return (c >= 0x2e80 && c < 0xa4d0) || (c >= 0xac00 && c < 0xd7b0) || (c >= 0xf900 && c < 0xfb00) ||
           (c >= 0xfe30 && c < 0xfe50) || (c >= 0xff00 && c < 0xfff0) || c >= 0x20000;
}

bool IsOneOf(char32_t c, std::u32string_view set) {
    return set.find(c) != std::u32string_view::npos;
}

/// Marks that must not begin a line.
bool Closes(char32_t c) {
    return IsOneOf(c, U",.!?;:%)]}…‥·、。，！？；：％）］｝》〉」』】〕〗”’～—ー々°℃");
}
/// Marks that must not end one.
bool Opens(char32_t c) {
    return IsOneOf(c, U"([{（［｛《〈「『【〔〖“‘￥$#");
}

bool MayBreakBetween(const TextLayout::Character& a, const TextLayout::Character& b) {
    if (IsSpace(b.character)) return false;  // spaces hang at the end of a line
    if (IsSpace(a.character)) return true;
    if (Closes(b.character) || Opens(a.character)) return false;
    if (a.character == '-') return b.character > '9';
    return IsChinese(a.character) || IsChinese(b.character);
}

/// "…" is a Chinese character in our fonts, half as high as the line. Behind Latin letters the dots stand on it.
std::vector<RichCharacter> WithLatinDots(const std::vector<RichCharacter>& text) {
    std::vector<RichCharacter> result;
    result.reserve(text.size());
    for (const RichCharacter& character : text) {
        const bool isLatin = character.character == U'…' && !result.empty() && result.back().character < U'\u0250';
        RichCharacter shown = character;
        if (isLatin) shown.character = U'.';
        result.insert(result.end(), isLatin ? 3 : 1, shown);
    }
    return result;
}

}  // namespace

TextLayout::TextLayout(std::string_view text, const TextStyle& style, Vector2 box)
    : m_Style(style), m_Font(Font::Named(style.font)), m_FontSize(style.size) {
    auto characters = ParseRichText(text, style.tags, style.size);
    const bool hasDots = text.find("…") != text.npos;
    if (hasDots && style.tags) characters = WithLatinDots(characters);  // what somebody types stays as it is
    Arrange(characters, 1, box);
    if (style.fit != TextFit::Overflow && !FitsInto(box) && !ShrinkTo(box, characters)) CutTo(box);
    Place(box);
}

TextLayout::~TextLayout() = default;

bool TextLayout::ShrinkTo(Vector2 box, const std::vector<RichCharacter>& text) {
    if (m_Style.fit != TextFit::Shrink || m_Style.minimumSize >= m_Style.size) return false;
    float low = m_Style.minimumSize, high = m_Style.size;
    Arrange(text, low / m_Style.size, box);
    if (!FitsInto(box)) return false;
    // The largest size that fits, to half a unit; with wrapped lines there is no formula for it.
    while (high - low > 0.5f) {
        const float middle = (low + high) / 2;
        Arrange(text, middle / m_Style.size, box);
        (FitsInto(box) ? low : high) = middle;
    }
    Arrange(text, low / m_Style.size, box);
    return true;
}

void TextLayout::Arrange(const std::vector<RichCharacter>& text, float scale, Vector2 box) {
    m_FontSize = m_Style.size * scale;
    m_Characters.clear();
    m_Characters.reserve(text.size());
    for (const auto& rich : text) {
        Character c{};
        c.character = rich.character;
        c.size = (rich.size > 0 ? rich.size : m_Style.size) * scale;
        c.color = rich.color.value_or(m_Style.color);
        c.ownColor = rich.color.has_value();
        c.bold = rich.bold || m_Style.bold;
        c.underline = rich.underline;
        c.together = rich.together;
        c.icon = rich.icon;
        if (rich.icon >= 0) {
            const auto sprite = TextIcons::Get(rich.icon);
            const Vector2 size = sprite ? sprite->Size() : Vector2{1, 1};
            c.advance = IconHeight * c.size * (size.y > 0 ? size.x / size.y : 1);
        } else if (rich.space != 0) {
            c.advance = rich.space * scale;
        } else if (rich.character == '\n') {
            c.advance = 0;
        } else {
            c.glyph = m_Font->Find(rich.character == '\t' ? U' ' : rich.character);
            c.advance = c.glyph.file->Advance(c.glyph.index) * c.size + m_Style.letterSpacing * scale;
        }
        m_Characters.push_back(c);
    }
    BreakLines(m_Style.wrap && box.x > 0 ? box.x : INFINITY);
}

void TextLayout::BreakLines(float limit) {
    limit += 0.01f;  // a text in a box of its own measured width must not wrap
    m_Lines.clear();
    m_Size = {};
    const int count = static_cast<int>(m_Characters.size());
    float top = 0;
    for (int first = 0; first <= count;) {
        float pen = 0, width = 0;
        int end = first, breakAt = -1, insideAt = -1;
        for (; end < count && m_Characters[end].character != '\n'; ++end) {
            const auto& c = m_Characters[end];
            if (end > first && MayBreakBetween(m_Characters[end - 1], c)) {
                (m_Characters[end - 1].together && c.together ? insideAt : breakAt) = end;
            }
            pen += c.advance;
            if (IsSpace(c.character)) continue;
            if (pen > limit && end > first) {
                // What shall stay together may still be longer than a line; a single word breaks where the line ends.
                if (breakAt < 0) breakAt = insideAt;
                if (breakAt > first) end = breakAt;
                break;
            }
        }
        const bool hard = end < count && m_Characters[end].character == '\n';
        if (hard) ++end;
        Line line{first, end - first, 0, 0, 0, 0, 0};
        float size = first < end ? 0 : m_FontSize;
        pen = 0;
        for (int i = first; i < end; ++i) {
            auto& c = m_Characters[i];
            c.line = static_cast<int>(m_Lines.size());
            c.pen.x = pen;
            pen += c.advance;
            if (!IsSpace(c.character) && c.character != '\n') width = pen;
            size = std::max(size, c.size);
        }
        line.width = width;
        line.height = m_Font->LineHeight() * size * m_Style.lineSpacing;
        line.ascent = m_Font->Ascent() * size + (line.height - m_Font->LineHeight() * size) / 2;
        line.baseline = -(top + line.ascent);
        top += line.height;
        m_Size.x = std::max(m_Size.x, width);
        m_Lines.push_back(line);
        // A line break at the very end opens one more, empty line.
        if (end >= count && !hard) break;
        first = end;
    }
    m_Size.y = top;
}

bool TextLayout::FitsInto(Vector2 box) const {
    return (box.x <= 0 || m_Size.x <= box.x + 0.05f) && (box.y <= 0 || m_Size.y <= box.y + 0.05f);
}

void TextLayout::CutTo(Vector2 box) {
    // Lines that are too low go, at least one stays. Then "…" takes the place of the end of the last one.
    std::size_t lines = m_Lines.size();
    if (box.y > 0) {
        while (lines > 1 &&
               -m_Lines[lines - 1].baseline - m_Lines[lines - 1].ascent + m_Lines[lines - 1].height > box.y) {
            --lines;
        }
    }
    bool lowLinesGone = lines < m_Lines.size();
    const float limit = box.x > 0 ? box.x : INFINITY;
    Character dots{};
    std::vector<Character> kept;
    for (std::size_t number = 0; number < lines; ++number) {
        const auto& line = m_Lines[number];
        const bool ends = lowLinesGone && number == lines - 1;
        auto from = m_Characters.begin() + line.first, to = from + line.count;
        if (!ends && line.width <= limit + 0.05f) {
            kept.insert(kept.end(), from, to);
            continue;
        }
        const bool hard = from != to && (to - 1)->character == '\n';
        if (hard) --to;
        if (from != to) dots = *from;
        dots.size = dots.size > 0 ? dots.size : m_FontSize;
        dots.character = U'…';
        dots.icon = -1;
        dots.glyph = m_Font->Find(U'…');
        dots.advance = dots.glyph.file->Advance(dots.glyph.index) * dots.size;
        float width = dots.advance;
        auto end = from;
        while (end != to && width + end->advance <= limit) width += (end++)->advance;
        while (end != from && IsSpace((end - 1)->character)) --end;
        kept.insert(kept.end(), from, end);
        if (end != from) {
            dots.color = (end - 1)->color;
            dots.ownColor = (end - 1)->ownColor;
        }
        kept.push_back(dots);
        if (hard && !ends) kept.push_back(*to);
        m_Cut = true;
    }
    m_Characters = std::move(kept);
    BreakLines(limit);
}

void TextLayout::Place(Vector2 box) {
    const float top = m_Style.alignY == AlignY::Top      ? box.y / 2
                      : m_Style.alignY == AlignY::Middle ? m_Size.y / 2
                                                         : m_Size.y - box.y / 2;
    for (auto& line : m_Lines) {
        line.baseline += top;
        line.left = m_Style.alignX == AlignX::Left     ? -box.x / 2
                    : m_Style.alignX == AlignX::Centre ? -line.width / 2
                                                       : box.x / 2 - line.width;
        for (int i = line.first; i < line.first + line.count; ++i) {
            m_Characters[i].pen = {m_Characters[i].pen.x + line.left, line.baseline};
        }
    }
}

Rect TextLayout::Bounds() const {
    if (m_Lines.empty()) return {};
    float left = m_Lines.front().left;
    for (const auto& line : m_Lines) left = std::min(left, line.left);
    const auto& first = m_Lines.front();
    return {left, first.baseline + first.ascent - m_Size.y, m_Size.x, m_Size.y};
}

Rect TextLayout::Caret(int character) const {
    character = std::clamp(character, 0, static_cast<int>(m_Characters.size()));
    const Line* line = &m_Lines.back();
    float x = line->left;
    if (character < static_cast<int>(m_Characters.size())) {
        line = &m_Lines[m_Characters[character].line];
        x = m_Characters[character].pen.x;
    } else if (line->count > 0) {
        const auto& last = m_Characters.back();
        x = last.pen.x + last.advance;
    }
    return {x, line->baseline + line->ascent - line->height, 0, line->height};
}

int TextLayout::CharacterAt(Vector2 point) const {
    const Line* line = &m_Lines.front();
    for (const auto& next : m_Lines) {
        if (point.y < next.baseline + next.ascent) line = &next;
    }
    const int end = line->first + line->count;
    for (int i = line->first; i < end; ++i) {
        const auto& c = m_Characters[i];
        if (c.character == '\n' || point.x < c.pen.x + c.advance / 2) return i;
    }
    // Behind the last character of a wrapped line means in front of the next line's first.
    return end;
}

Vector2 TextLayout::Measure(std::string_view text, const TextStyle& style, float width) {
    return TextLayout(text, style, {width, 0}).Size();
}

}  // namespace engine
