#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Value.h"

namespace engine {

class FontFile;

/// A typeface as texts name it: some font files, of which the first one that has a character gives it.
///
/// "Title" is for titles, buttons and digits, "Text" for sentences. Both hold Latin and Chinese characters. All
/// measures are read from the files, so a text has the same size with and without a window.
class Font : public Shared {
public:
    Font(std::string name, std::vector<std::shared_ptr<FontFile>> files);
    ~Font() override;

    /// "Text" in place of one that there isn't.
    static std::shared_ptr<Font> Named(std::string_view name);
    /// Where the font files lie.
    static const std::string& Folder();

    const std::string& Name() const { return m_Name; }
    /// Whether a character can be shown.
    bool Has(char32_t character) const;

    /// Which file gives a character, and its number there. An unknown character gives the last resort's empty box.
    struct Glyph {
        FontFile* file = nullptr;
        unsigned index = 0;
    };
    Glyph Find(char32_t character) const;
    /// For a font of size 1.
    float Ascent() const;
    float LineHeight() const;

private:
    std::string m_Name;
    std::vector<std::shared_ptr<FontFile>> m_Files;
    float m_CapHeight;
};

}  // namespace engine
