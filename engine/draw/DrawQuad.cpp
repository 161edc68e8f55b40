/*
 * Turns rectangles of a texture into two triangles each and leaves out what would not be seen. A
 * rectangle is tested for opacity and, if upright, against the view; a large and plain one is then
 * cut along the texture's known parts, so that empty areas cost nothing and solid ones are marked.
 * Whole or cut, what remains goes through the same last step, which adds corners, indices and
 * traits to the current batch.
 */
#include <algorithm>
#include <cmath>

#include "engine/draw/DrawList.h"

namespace engine {

namespace {

constexpr float OneStep = 1 / 255.0f;  // of opacity

/// Where an upright rectangle stands in the world.
Rect Bounds(const Affine& world, Vector2 low, Vector2 high) {
    // A mirroring transform swaps the corners, so the smaller value and the distance are taken.
    const Vector2 a = world.Point(low).XY(), b = world.Point(high).XY();
    return {std::min(a.x, b.x), std::min(a.y, b.y), std::abs(a.x - b.x), std::abs(a.y - b.y)};
}

}  // namespace

/// Whether it and the eye stand upright, so that its sides are lines of pixels, and it is known where they are seen.
bool DrawList::IsUpright(const Affine& world) const {
    return m_IsUpright && (m_IsFlat || world.place.z == 0) && world.x.y == 0 && world.y.x == 0 && world.x.z == 0 &&
           world.y.z == 0;
}

void DrawList::Quad(const Affine& world, const Rect& rect, const Rect& uv, const std::shared_ptr<Texture>& texture,
                    const Look& look) {
    if (look.tint.a * m_Opacity < OneStep / 2) return;
    DrawData::Traits traits;
    // Texture pixels per screen pixel, on the axis where they are packed more tightly: 512 shown
    // over 128 give 4.
    traits.shrunk = std::max(
        uv.width * static_cast<float>(texture->Width()) / (std::hypot(world.x.x, world.x.y) * rect.width * m_Pixels),
        uv.height * static_cast<float>(texture->Height()) /
            (std::hypot(world.y.x, world.y.y) * rect.height * m_Pixels));
    if (IsUpright(world)) {
        const Rect bounds = Bounds(world, rect.Min(), rect.Max());
        if (bounds.Intersection(m_Seen).IsEmpty()) return;
        if (bounds.width * bounds.height > m_Large && look.effect == Effect::Plain && look.blend == Blend::Normal) {
            return LargeQuad(world, rect, uv, texture, look, traits);
        }
    } else if (const auto* coverage = texture->Parts()) {
        traits.hasHardEdges = coverage->reachesEdge;
    }
    AddQuad(world, rect.Min(), rect.Max(), uv.Min(), uv.Max(), texture, look, false, traits);
}

void DrawList::LargeQuad(const Affine& world, const Rect& rect, const Rect& uv, const std::shared_ptr<Texture>& texture,
                         const Look& look, DrawData::Traits traits) {
    static const std::vector<Coverage::Part> whole{{0, 0, 1, 1, true}}, unknown{{0, 0, 1, 1, false}};
    const auto* coverage = texture->Parts();
    // Parts are used only up to a limit of shrinking; beyond it, or when there are none, the
    // picture counts as a single part that is not solid, unless it is the white texture.
    const bool isKnown = coverage && !coverage->parts.empty() && traits.shrunk <= Coverage::MostShrunk;
    const auto& parts = texture == Texture::White() ? whole : isKnown ? coverage->parts : unknown;
    const bool isOpaque = look.tint.a * m_Opacity > 1 - OneStep / 2;
    // A tenth of a pixel is given away, so that rounding does not keep a picture that just covers
    // the view from counting as filling it.
    const Rect inner = m_Seen.Inset(0.1f / m_Pixels);
    const Vector2 from = uv.Min(), to = uv.Max(), scale{rect.width / uv.width, rect.height / uv.height};
    for (const bool isSolid : {true, false}) {
        for (const auto& part : parts) {
            if (part.isSolid != isSolid) continue;
            // Cuts the part to the shown piece of the texture: a part from 0 to 0.75, with 0.5 to
            // 1 shown, leaves 0.5 to 0.75.
            const Vector2 first{std::max(part.left, from.x), std::max(part.top, from.y)},
                last{std::min(part.right, to.x), std::min(part.bottom, to.y)};
            if (first.x >= last.x || first.y >= last.y) continue;
            // Neighbours get the very same numbers for the side between them, or a gap could flash up there.
            const auto x = [&](float at) { return rect.x + (at - from.x) * scale.x; };
            // Texture places count downwards but y upwards: on a rectangle from 0 to 100 that
            // shows the whole texture, 0.25 lies at 75.
            const auto y = [&](float at) { return rect.y + (to.y - at) * scale.y; };
            const Vector2 low{x(first.x), y(last.y)}, high{x(last.x), y(first.y)};
            const Rect bounds = Bounds(world, low, high);
            if (bounds.Intersection(m_Seen).IsEmpty()) continue;
            // Set anew for each part that is drawn, since the loop reuses `traits`. A clip rules
            // it out, and so does a tint that is not fully opaque.
            traits.fillsView =
                isSolid && isOpaque && m_Clips.empty() && bounds.Contains(inner.Min()) && bounds.Contains(inner.Max());
            AddQuad(world, low, high, first, last, texture, look, isSolid && isOpaque, traits);
        }
    }
}

/// `from` and `to` are the places in the texture of the upper left and the lower right corner.
void DrawList::AddQuad(const Affine& world, Vector2 low, Vector2 high, Vector2 from, Vector2 to,
                       const std::shared_ptr<Texture>& texture, const Look& look, bool isSolid,
                       const DrawData::Traits& traits) {
    const auto first = Start(texture, look, isSolid);
    const std::uint32_t tint = DrawData::Bytes(look.tint.WithOpacity(look.tint.a * m_Opacity)),
                        accent = DrawData::Bytes(look.accent);
    const auto corner = [&](float x, float y, float u, float v) {
        m_Data.corners.push_back({world.Point(Vector2{x, y}), {u, v}, tint, accent, look.amount, look.glow});
    };
    corner(low.x, low.y, from.x, to.y);
    corner(high.x, low.y, to.x, to.y);
    corner(high.x, high.y, to.x, from.y);
    corner(low.x, high.y, from.x, from.y);
    // Both triangles share the diagonal from corner 0 to corner 2, so four corners serve six
    // indices.
    for (const std::uint32_t index : {0u, 1u, 2u, 0u, 2u, 3u}) m_Data.triangles.push_back(first + index);
    auto& batch = m_Data.batches.back();
    batch.count += 6;
    batch.traits.Include(traits);
}

}  // namespace engine
