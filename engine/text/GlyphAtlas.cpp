#include "engine/text/GlyphAtlas.h"

#include <algorithm>
#include <cmath>

#include "engine/text/FontFile.h"

namespace engine {

namespace {

constexpr int PageSize = 1024;
constexpr int MaximumPages = 12;
constexpr float LargestLetter = 400;

}  // namespace

std::size_t GlyphAtlas::Hash::operator()(const Key& key) const {
    std::size_t hash = std::hash<const void*>()(key.file);
    for (const std::size_t part :
         {std::size_t(key.glyph), std::size_t(key.size), std::size_t(key.outline * 2 + key.bold)}) {
        hash = (hash ^ part) * 0x9e3779b97f4a7c15u;
        hash ^= hash >> 29;
    }
    return hash;
}

GlyphAtlas& GlyphAtlas::The() {
    static GlyphAtlas atlas;
    return atlas;
}

const GlyphAtlas::Glyph& GlyphAtlas::Get(const Key& key) {
    const auto known = m_Glyphs.find(key);
    if (known != m_Glyphs.end()) return known->second;
    Glyph glyph;
    const auto picture = key.file->Draw(key.glyph, key.size / 4.0f, key.bold, key.outline / 4.0f);
    if (!picture.image.IsEmpty()) {
        if (!m_Atlas) m_Atlas = std::make_unique<Atlas>("letters", PageSize, 1, 1, false);
        const auto place = m_Atlas->Add(picture.image);
        glyph.texture = m_Atlas->Page(place.page);
        glyph.left = picture.left;
        glyph.top = picture.top;
        // With the empty pixels around it, so that a moved letter keeps its soft edge.
        glyph.pixels = Rect{float(place.x), float(place.y), float(picture.image.width), float(picture.image.height)};
    }
    return m_Glyphs.emplace(key, std::move(glyph)).first->second;
}

const std::vector<GlyphAtlas::Quad>& GlyphAtlas::Prepare(const TextLayout& layout, float pixels) {
    auto& drawn = layout.Kept();
    if (!drawn) drawn = std::make_unique<TextLayout::Drawn>();
    if (drawn->pixels == pixels) return drawn->quads;
    // Labels that are on screen hold their pages; all others are drawn again when they are needed.
    if (m_Atlas && m_Atlas->Pages() > MaximumPages) {
        m_Atlas.reset();
        m_Glyphs.clear();
    }
    drawn->pixels = pixels;
    auto& quads = drawn->quads;
    quads.clear();
    quads.reserve(layout.Characters().size());
    const float outline = layout.Style().outline * layout.FontSize() / std::max(layout.Style().size, 1.0f);
    for (const auto& character : layout.Characters()) {
        auto& quad = quads.emplace_back();
        quad.place = {character.pen.x, character.pen.y, 0, 0};
        if (!character.glyph.file || character.character <= ' ') continue;
        const float size = std::min(character.size * pixels, LargestLetter);
        Key key{character.glyph.file, character.glyph.index,
                static_cast<std::uint16_t>(std::max(4l, std::lround(size * 4))), 0, character.bold};
        const float unit = character.size / (key.size / 4.0f);  // UI units in a pixel of the drawn letter
        const auto fill = [&](const Glyph& glyph, Rect& place, Rect& uv) {
            if (!glyph.texture) return;
            const Rect grown = glyph.pixels.Inset(-1);
            place = {character.pen.x + (glyph.left - 1) * unit, character.pen.y + (glyph.top + 1 - grown.height) * unit,
                     grown.width * unit, grown.height * unit};
            const float width = static_cast<float>(glyph.texture->Width()),
                        height = static_cast<float>(glyph.texture->Height());
            uv = {grown.x / width, grown.y / height, grown.width / width, grown.height / height};
            quad.texture = glyph.texture;
        };
        if (outline > 0) {
            key.outline = static_cast<std::uint16_t>(std::max(1l, std::lround(outline / unit * 4)));
            fill(Get(key), quad.edgePlace, quad.edgeUv);
            quad.edgeTexture = std::move(quad.texture);
            quad.texture = nullptr;
            key.outline = 0;
        }
        fill(Get(key), quad.place, quad.uv);
    }
    return quads;
}

}  // namespace engine
