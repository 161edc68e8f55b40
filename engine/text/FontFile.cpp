#include "engine/text/FontFile.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_ADVANCES_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

#include <cmath>

#include "engine/core/Log.h"

namespace engine {

namespace {

/// Shared by all faces; they keep it alive.
std::shared_ptr<FT_LibraryRec_> Library() {
    static std::weak_ptr<FT_LibraryRec_> known;
    auto library = known.lock();
    if (!library) {
        FT_Library made = nullptr;
        if (FT_Init_FreeType(&made) != 0) return nullptr;
        library.reset(made, FT_Done_FreeType);
        known = library;
    }
    return library;
}

constexpr float BoldShare = 0.035f;
constexpr float LargestFitted = 40;
FT_Pos Fixed(float pixels) {
    return std::lround(pixels * 64);
}

}  // namespace

struct FontFile::Face {
    std::shared_ptr<FT_LibraryRec_> library;
    FT_Face face = nullptr;
    float pixelSize = 0;

    ~Face() {
        if (face) FT_Done_Face(face);
    }
};

FontFile::FontFile(std::string path, int face, float weight)
    : m_Path(std::move(path)), m_Number(face), m_Weight(weight) {}

FontFile::~FontFile() = default;

FontFile::Face* FontFile::Open() const {
    if (m_Tried) return m_Face.get();
    m_Tried = true;
    auto face = std::make_unique<Face>();
    face->library = Library();
    if (!face->library || FT_New_Face(face->library.get(), m_Path.c_str(), m_Number, &face->face) != 0 ||
        !FT_IS_SCALABLE(face->face)) {
        Log::Write(LogLevel::Warning, "The font " + m_Path + " can't be opened");
        return nullptr;
    }
    m_Face = std::move(face);
    return m_Face.get();
}

unsigned FontFile::Find(char32_t character) const {
    const auto known = m_Glyphs.find(character);
    if (known != m_Glyphs.end()) return known->second;
    const Face* open = Open();
    const unsigned glyph = open ? FT_Get_Char_Index(open->face, character) : 0;
    m_Glyphs[character] = glyph;
    return glyph;
}

float FontFile::Advance(unsigned glyph) const {
    const auto known = m_Advances.find(glyph);
    if (known != m_Advances.end()) return known->second;
    float advance = 0.5f;
    if (const Face* open = Open()) {
        FT_Fixed units = 0;
        if (FT_Get_Advance(open->face, glyph, FT_LOAD_NO_SCALE, &units) == 0) {
            advance = static_cast<float>(units) / open->face->units_per_EM + m_Weight;
        }
    }
    m_Advances[glyph] = advance;
    return advance;
}

float FontFile::CapHeight() const {
    const Face* open = Open();
    if (!open || FT_Load_Char(open->face, 'H', FT_LOAD_NO_SCALE) != 0) return 0.7f;
    const float height = static_cast<float>(open->face->glyph->metrics.horiBearingY) / open->face->units_per_EM;
    return height > 0.3f && height < 1.2f ? height : 0.7f;
}

FontFile::Picture FontFile::Draw(unsigned index, float pixelSize, bool bold, float outline) const {
    Face* open = Open();
    if (!open) return {};
    if (open->pixelSize != pixelSize) {
        if (FT_Set_Char_Size(open->face, 0, Fixed(pixelSize), 72, 72) != 0) return {};
        open->pixelSize = pixelSize;
    }
    // Small letters are fitted to the rows of pixels, never to the columns: the layout, which knows no pixels, has
    // decided where they stand.
    const FT_Int32 fitting =
        pixelSize <= LargestFitted ? FT_LOAD_TARGET_LIGHT | FT_LOAD_FORCE_AUTOHINT : FT_LOAD_NO_HINTING;
    if (FT_Load_Glyph(open->face, index, fitting | FT_LOAD_NO_BITMAP) != 0) return {};
    if (open->face->glyph->format != FT_GLYPH_FORMAT_OUTLINE) return {};
    const float thicker = (m_Weight + (bold ? BoldShare : 0)) * pixelSize;
    if (thicker > 0) FT_Outline_Embolden(&open->face->glyph->outline, Fixed(thicker));

    FT_Glyph glyph = nullptr;
    if (FT_Get_Glyph(open->face->glyph, &glyph) != 0) return {};
    FT_Stroker stroker = nullptr;
    if (outline > 0 && FT_Stroker_New(open->library.get(), &stroker) == 0) {
        FT_Stroker_Set(stroker, Fixed(outline), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        FT_Glyph_StrokeBorder(&glyph, stroker, false, true);
        FT_Stroker_Done(stroker);
    }
    Picture picture;
    if (FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, nullptr, true) == 0) {
        const auto* drawn = reinterpret_cast<FT_BitmapGlyph>(glyph);
        const auto& bitmap = drawn->bitmap;
        picture.left = static_cast<float>(drawn->left);
        picture.top = static_cast<float>(drawn->top);
        picture.image = Image(static_cast<int>(bitmap.width), static_cast<int>(bitmap.rows), {1, 1, 1, 1});
        for (int y = 0; y < picture.image.height; ++y) {
            for (int x = 0; x < picture.image.width; ++x) {
                picture.image.At(x, y)[3] = bitmap.buffer[y * bitmap.pitch + x];
            }
        }
    }
    FT_Done_Glyph(glyph);
    return picture;
}

}  // namespace engine
