#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/draw/DrawList.h"
#include "engine/text/GlyphAtlas.h"
#include "engine/text/TextLayout.h"

namespace engine {

namespace {

/// Letters are drawn in few sizes: exactly as the screen shows them when they are not enlarged, else in quarter
/// octaves. Otherwise a growing number would fill the atlas.
float StepOf(float pixels, float usual) {
    const float octaves = std::log2(std::clamp(pixels / usual, 1 / 16.0f, 16.0f));
    if (std::abs(octaves) < 0.12f) return usual;
    return usual * std::exp2(std::ceil(octaves * 4 - 0.2f) / 4);
}

constexpr int Corners = 6;  // two triangles
/// Which corners of a rectangle they have: bits for right and up.
constexpr int CornerOf[Corners] = {0, 1, 3, 0, 3, 2};

Vector2 At(const Rect& rect, int corner) {
    return {corner & 1 ? rect.x + rect.width : rect.x, corner & 2 ? rect.y + rect.height : rect.y};
}
Vector2 UvAt(const Rect& uv, int corner) {
    return {corner & 1 ? uv.x + uv.width : uv.x, corner & 2 ? uv.y : uv.y + uv.height};
}

}  // namespace

void DrawList::Text(const Affine& world, const TextLayout& layout, const Look& look, const TextChange* change) {
    const float usual = m_Pixels / UnitsPerWorld;
    const bool upright = world.x.y == 0 && world.y.x == 0 && world.x.z == 0 && world.y.z == 0;
    const float shown = m_Pixels * std::max(world.x.Length(), world.y.Length());
    if (!(shown > 0) || !(usual > 0)) return;
    const auto& quads = GlyphAtlas::The().Prepare(layout, StepOf(shown, usual));
    const auto& characters = layout.Characters();
    const Vector3 before = std::exchange(layout.Kept()->place, world.place);
    const bool still = upright && (before == world.place || std::isnan(before.x));
    const bool exact = still && m_IsUpright && world.place.z == 0 && std::abs(shown / usual - 1) < 0.01f;
    // How far a line must move so that its letters stand on a row of pixels, in the text's units.
    float baseline = NAN, toRow = 0;
    const auto fitted = [&](std::size_t i, Rect place) {
        if (!exact) return place;
        if (characters[i].pen.y != baseline) {
            baseline = characters[i].pen.y;
            const float row = world.Point(Vector2{0, baseline}).y * m_Pixels + m_Row;
            toRow = (std::round(row) - row) / (world.y.y * m_Pixels);
        }
        place.y += toRow;
        return place;
    };

    // A colour that a tag has set is shown as it is, whatever the label's own colour; only fading reaches it.
    const auto colorOf = [&](std::size_t i) {
        const auto& c = characters[i];
        return c.ownColor ? c.color.WithOpacity(c.color.a * look.tint.a) : c.color * look.tint;
    };
    std::vector<TextVertex> changed;
    if (change && *change) {
        changed.reserve(quads.size() * Corners);
        for (std::size_t i = 0; i < quads.size(); ++i) {
            for (const int corner : CornerOf) {
                changed.push_back({At(quads[i].place, corner), UvAt(quads[i].uv, corner), colorOf(i)});
            }
        }
        (*change)(changed);
        changed.resize(quads.size() * Corners);
    }
    // One picture of a character: its corners go where the change has moved those of the letter itself.
    const auto put = [&](std::size_t i, const Rect& place, const Rect& uv, const std::shared_ptr<Texture>& texture,
                         const Color& color, bool isLetter) {
        Look tinted = look;
        tinted.tint = color;
        if (changed.empty()) return Quad(world, fitted(i, place), uv, texture, tinted);
        const float before = colorOf(i).a;
        const auto first = Start(texture, tinted);
        for (int k = 0; k < Corners; ++k) {
            const auto& vertex = changed[i * Corners + k];
            const Vector3 moved = vertex.place - Vector3(At(quads[i].place, CornerOf[k]));
            tinted.tint =
                isLetter ? vertex.color : color.WithOpacity(before > 0 ? color.a * vertex.color.a / before : 0);
            Corner(world, Vector3(At(place, CornerOf[k])) + moved, UvAt(uv, CornerOf[k]), tinted);
            m_Data.triangles.push_back(first + k);
        }
        m_Data.batches.back().count += Corners;
        m_Data.batches.back().traits.Include({.shrunk = DrawData::Traits::NotMeasured});
    };
    const auto underline = [&](std::size_t i, float margin) {
        const auto& c = characters[i];
        const Rect line{c.pen.x, c.pen.y - c.size * 0.16f, c.advance, c.size * 0.07f};
        return line.Inset(-margin);
    };

    const auto& style = layout.Style();
    if (style.outline > 0) {
        const float width = style.outline * layout.FontSize() / style.size;
        const Color edge = style.outlineColor.WithOpacity(style.outlineColor.a * look.tint.a);
        for (std::size_t i = 0; i < quads.size(); ++i) {
            if (characters[i].underline) put(i, underline(i, width), {0, 0, 1, 1}, Texture::White(), edge, false);
        }
        for (std::size_t i = 0; i < quads.size(); ++i) {
            const auto& quad = quads[i];
            if (quad.edgeTexture) put(i, quad.edgePlace, quad.edgeUv, quad.edgeTexture, edge, false);
        }
    }
    for (std::size_t i = 0; i < quads.size(); ++i) {
        if (characters[i].underline) put(i, underline(i, 0), {0, 0, 1, 1}, Texture::White(), colorOf(i), true);
    }
    for (std::size_t i = 0; i < quads.size(); ++i) {
        const auto& quad = quads[i];
        if (quad.texture) put(i, quad.place, quad.uv, quad.texture, colorOf(i), true);
    }
    for (std::size_t i = 0; i < quads.size(); ++i) {
        const auto& c = characters[i];
        const auto sprite = c.icon >= 0 ? TextIcons::Get(c.icon) : nullptr;
        if (!sprite) continue;
        // An icon stands a little below the baseline, and keeps its own colours.
        const Rect place{c.pen.x, c.pen.y - c.size * 0.2f, c.advance, c.size * 1.1f};
        const Rect& region = sprite->region;
        const float width = float(sprite->texture->Width()), height = float(sprite->texture->Height());
        put(i, place, {region.x / width, region.y / height, region.width / width, region.height / height},
            Sharp(world, place.Size(), *sprite), Color{}.WithOpacity(c.color.a * look.tint.a), false);
    }
}

}  // namespace engine
