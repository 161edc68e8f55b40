#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/math/Color.h"
#include "engine/math/Rect.h"
#include "engine/text/Font.h"
#include "engine/text/RichText.h"

namespace engine {

enum class AlignX { Left, Centre, Right };
enum class AlignY { Top, Middle, Bottom };
/// What happens to a text that is larger than its box.
enum class TextFit {
    Overflow,  ///< it goes on outside
    Shrink,    ///< smaller letters down to `minimumSize`, then cut
    Cut,       ///< the end is left out and "…" put there
};

struct TextStyle {
    std::string font = "Text";
    float size = 24;
    Color color;
    bool bold = false;
    /// Width of the line around the letters, in UI units; 5 to 6 for texts over pictures.
    float outline = 0;
    Color outlineColor = Ink;
    AlignX alignX = AlignX::Left;
    AlignY alignY = AlignY::Top;
    /// Breaks lines at the width of the box.
    bool wrap = true;
    TextFit fit = TextFit::Overflow;
    float minimumSize = 18;
    float lineSpacing = 1;
    float letterSpacing = 0;
    /// Off: tags are shown as text.
    bool tags = true;

    bool operator==(const TextStyle&) const = default;
};

/// One corner of a character that is drawn.
struct TextVertex {
    Vector3 place;
    Vector2 uv;
    Color color;
};

/// A text laid out in a box: where each character stands. Needs no window, and its size is the same with and without
/// one.
///
/// Coordinates are UI units, y up, from the centre of the box. It never changes; make a new one for a new text. What is
/// needed to draw it is kept inside, so drawing the same layout again costs little.
class TextLayout {
public:
    /// A width or height of 0 means without a limit; the text is then aligned about that centre line.
    TextLayout(std::string_view text, const TextStyle& style, Vector2 box = {});
    ~TextLayout();
    TextLayout(const TextLayout&) = delete;

    struct Character {
        char32_t character;
        Vector2 pen;  ///< where it stands on its baseline
        float advance;
        float size;
        Color color;
        bool ownColor;  ///< set by a tag, so a label's colour does not touch it
        bool bold, underline;
        int icon;       ///< -1 for letters
        bool together;  ///< no line ends inside
        int line;
        Font::Glyph glyph;
    };
    struct Line {
        int first, count;
        float left, width, baseline, ascent, height;
    };

    const TextStyle& Style() const { return m_Style; }
    const std::vector<Character>& Characters() const { return m_Characters; }
    const std::vector<Line>& Lines() const { return m_Lines; }
    /// The space that the text takes, whatever the box.
    Vector2 Size() const { return m_Size; }
    Rect Bounds() const;
    bool WasCut() const { return m_Cut; }
    /// The size of the letters after shrinking.
    float FontSize() const { return m_FontSize; }

    /// For input fields: the place before a character, and the character whose left edge is nearest to a point.
    Rect Caret(int character) const;
    int CharacterAt(Vector2 point) const;

    /// The size that a text takes in a box of that width.
    static Vector2 Measure(std::string_view text, const TextStyle& style, float width = 0);

    /// What `GlyphAtlas` keeps to draw it again.
    struct Drawn;
    std::unique_ptr<Drawn>& Kept() const { return m_Drawn; }

private:
    void Arrange(const std::vector<RichCharacter>& text, float scale, Vector2 box);
    void BreakLines(float width);
    bool ShrinkTo(Vector2 box, const std::vector<RichCharacter>& text);
    void CutTo(Vector2 box);
    void Place(Vector2 box);
    bool FitsInto(Vector2 box) const;

    TextStyle m_Style;
    std::shared_ptr<Font> m_Font;
    std::vector<Character> m_Characters;
    std::vector<Line> m_Lines;
    Vector2 m_Size;
    float m_FontSize;
    bool m_Cut = false;
    mutable std::unique_ptr<Drawn> m_Drawn;
};

}  // namespace engine
