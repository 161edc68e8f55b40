#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/Texture.h"
#include "engine/math/Color.h"

namespace engine {

/// One character of a text with the style that its tags gave it.
struct RichCharacter {
    char32_t character = 0;
    std::optional<Color> color;  ///< none: the colour of the label
    float size = 0;              ///< 0: the size of the label
    bool bold = false;
    bool underline = false;
    bool together = false;  ///< no line ends inside
    int icon = -1;          ///< number of an inline icon that stands here instead of the character
    float space = 0;        ///< an empty space of that width instead of the character
};

/// Reads the tags of a text:
/// <color=red> <color=#RRGGBB> <color=#RRGGBBAA> <#RRGGBB> </color>, <b>, <u>, <size=30> (also "+4" and "150%"),
/// <nobr>, <space=2>, <sprite=7>, <br>. A tag that it doesn't know stays in the text, a closing one without its
/// beginning is left out.
std::vector<RichCharacter> ParseRichText(std::string_view text, bool tags = true, float baseSize = 24);

/// The text without its tags.
std::string PlainText(std::string_view text);

/// The pictures behind <sprite=7>, shared by all texts.
class TextIcons {
public:
    using Source = std::function<std::shared_ptr<Sprite>(int number)>;
    static void SetSource(Source source);
    /// Null when there is none: the text then keeps a square free.
    static std::shared_ptr<Sprite> Get(int number);
};

}  // namespace engine
