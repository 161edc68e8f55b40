#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/draw/Image.h"

namespace engine {

/// One typeface in a file, read by FreeType. All measures are for a letter size of 1.
class FontFile {
public:
    /// `weight` thickens its letters by that share of their size, for files that have no bold face. The file is opened
    /// on first use; one that is missing or damaged has no characters, which is logged once.
    FontFile(std::string path, int face = 0, float weight = 0);
    ~FontFile();
    FontFile(const FontFile&) = delete;

    /// 0 when it lacks the character.
    unsigned Find(char32_t character) const;
    float Advance(unsigned glyph) const;
    /// The height of a capital letter.
    float CapHeight() const;

    struct Picture {
        Image image;              ///< white, its opacity is the letter
        float left = 0, top = 0;  ///< from the pen to its upper left corner, in pixels, y up
    };
    /// `outline` is the width of a line around the letter in pixels; the letter itself is then filled too.
    Picture Draw(unsigned glyph, float pixelSize, bool bold, float outline) const;

private:
    struct Face;
    Face* Open() const;

    std::string m_Path;
    int m_Number;
    float m_Weight;
    mutable bool m_Tried = false;
    mutable std::unique_ptr<Face> m_Face;
    mutable std::unordered_map<char32_t, unsigned> m_Glyphs;
    mutable std::unordered_map<unsigned, float> m_Advances;
};

}  // namespace engine
