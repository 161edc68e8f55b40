#pragma once

#include <cmath>
#include <cstdint>
#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/draw/Atlas.h"
#include "engine/math/Rect.h"
#include "engine/text/TextLayout.h"

namespace engine {

/// The drawn letters of all texts, in the sizes in which the screen needs them.
class GlyphAtlas {
public:
    static GlyphAtlas& The();

    /// What is needed to draw a layout: one entry a character, in its order; its picture is null where nothing shows.
    struct Quad {
        std::shared_ptr<Texture> texture, edgeTexture;
        Rect place;  // UI units from the layout's origin
        Rect uv;
        Rect edgePlace, edgeUv;  // the same for the line around the letter, if there is one
    };
    /// `pixels` of the screen show one UI unit. The result stays valid until the next call for the same layout.
    const std::vector<Quad>& Prepare(const TextLayout& layout, float pixels);

private:
    struct Glyph {
        std::shared_ptr<Texture> texture;
        float left = 0, top = 0;
        Rect pixels;
    };
    struct Key {
        const FontFile* file;
        std::uint32_t glyph;
        std::uint16_t size, outline;  // quarters of pixels
        bool bold;
        bool operator==(const Key&) const = default;
    };
    struct Hash {
        std::size_t operator()(const Key& key) const;
    };
    const Glyph& Get(const Key& key);

    std::unique_ptr<Atlas> m_Atlas;
    std::unordered_map<Key, Glyph, Hash> m_Glyphs;
};

struct TextLayout::Drawn {
    float pixels = 0;
    /// Where it stood when it was last drawn: what moves is not fitted to the pixels, or it would tremble.
    Vector3 place{NAN, NAN, NAN};
    std::vector<GlyphAtlas::Quad> quads;
};

}  // namespace engine
