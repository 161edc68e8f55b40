#include "engine/draw/DrawList.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

/// Part of a texture from 0, 0 at its upper left, as a rectangle whose y also grows downwards.
Rect UvOf(const Sprite& sprite) {
    const float width = static_cast<float>(sprite.texture->Width()),
                height = static_cast<float>(sprite.texture->Height());
    return {sprite.region.x / width, sprite.region.y / height, sprite.region.width / width,
            sprite.region.height / height};
}

/// Effects that look at their neighbours must know where their part of the texture ends.
bool NeedsRegion(Effect effect) {
    return effect == Effect::Outline || effect == Effect::Shine || effect == Effect::Dissolve;
}

Look WithRegion(const Look& look, const Rect& uv) {
    if (!NeedsRegion(look.effect)) return look;
    Look with = look;
    with.values[0] = {uv.x, uv.y, uv.x + uv.width, uv.y + uv.height};
    return with;
}

constexpr float OutlinePixels = 8;

/// From this part of the screen on it is worth looking at what a picture hides.
constexpr float LargePart = 0.02f;

}  // namespace

int DrawList::SetOrder(int order) {
    return std::exchange(m_Order, order);
}

float DrawList::SetOpacity(float opacity) {
    return std::exchange(m_Opacity, opacity);
}

void DrawList::SetView(const View& view) {
    m_Pixels = view.PixelsPerWorld();
    m_Row = view.pixels.y / 2 - view.place.y * m_Pixels;
    m_IsUpright = view.rotation == Quaternion{} || view.rotation == Quaternion{0, 0, 0, 0};
    m_Large = LargePart * view.pixels.x * view.pixels.y / (m_Pixels * m_Pixels);
    m_IsFlat = !view.perspective;
    const float half = view.pixels.y / 2 / m_Pixels;
    if (m_IsUpright) m_Seen = Rect::Around(view.place.XY(), Vector2{view.Aspect(), 1} * (2 * half));
}

void DrawList::Clear() {
    m_Data.corners.clear();
    m_Data.triangles.clear();
    m_Data.clippings.clear();
    m_Data.batches.clear();
    m_Clips.clear();
    m_Order = 0;
    m_Opacity = 1;
}

std::uint32_t DrawList::Start(const std::shared_ptr<Texture>& texture, const Look& look, bool isSolid) {
    auto& batches = m_Data.batches;
    const int clipping = m_Clips.empty() ? -1 : m_Clips.back();
    const auto end = static_cast<std::uint32_t>(m_Data.triangles.size());
    if (!batches.empty()) {
        const auto& last = batches.back();
        // The shape of a clipping may lie between them: then their triangles are no neighbours.
        if (last.first + last.count == end && last.texture == texture && last.effect == look.effect &&
            last.blend == look.blend && last.clipping == clipping && last.order == m_Order &&
            last.values == look.values && last.isSolid == isSolid) {
            return static_cast<std::uint32_t>(m_Data.corners.size());
        }
    }
    batches.push_back({texture, look.effect, look.blend, clipping, m_Order, look.values, isSolid, end, 0, {}});
    return static_cast<std::uint32_t>(m_Data.corners.size());
}

void DrawList::Corner(const Affine& world, Vector3 place, Vector2 uv, const Look& look) {
    Color tint = look.tint;
    tint.a *= m_Opacity;
    m_Data.corners.push_back(
        {world.Point(place), uv, DrawData::Bytes(tint), DrawData::Bytes(look.accent), look.amount, look.glow});
}

void DrawList::Box(const Affine& world, const Rect& rect, const Look& look) {
    if (look.effect == Effect::Hole) {
        // The hole is told in units from the rectangle's centre.
        Quad(world, rect, {-rect.width / 2, rect.height / 2, rect.width, -rect.height}, Texture::White(), look);
    } else if (look.effect == Effect::Ring) {
        Quad(world, rect, {-1, 1, 2, -2}, Texture::White(), look);
    } else if (IsUpright(world)) {
        Quad(world, rect, {0, 0, 1, 1}, Texture::White(), look);
    } else {
        const Vector2 low = rect.Min(), high = rect.Max();
        const Vertex corners[] = {{low, {}, {}}, {{high.x, low.y}, {}, {}}, {high, {}, {}}, {{low.x, high.y}, {}, {}}};
        const std::uint32_t triangles[] = {0, 1, 2, 0, 2, 3};
        Mesh(world, corners, triangles, nullptr, look);
    }
}

const std::shared_ptr<Texture>& DrawList::Sharp(const Affine& world, Vector2 shown, const Sprite& sprite) const {
    const float wide = world.x.Length() * shown.x / sprite.region.width,
                high = world.y.Length() * shown.y / sprite.region.height;
    const auto& finer = sprite.texture->Finer(std::max(wide, high) * m_Pixels);
    return finer ? finer : sprite.texture;
}

void DrawList::Picture(const Affine& world, const Rect& rect, const Sprite& sprite, const Look& look) {
    if (look.effect == Effect::Hole || look.effect == Effect::Ring) return Box(world, rect, look);
    const Rect uv = UvOf(sprite);
    const auto& texture = Sharp(world, rect.Size(), sprite);
    if (look.effect != Effect::Outline || sprite.region.IsEmpty()) {
        return Quad(world, rect, uv, texture, WithRegion(look, uv));
    }
    // The line stands outside the picture, so the quad must be larger than it.
    const float wide = look.amount * OutlinePixels / sprite.region.width,
                high = look.amount * OutlinePixels / sprite.region.height;
    const auto grown = [&](const Rect& r) {
        return Rect{r.x - r.width * wide, r.y - r.height * high, r.width * (1 + 2 * wide), r.height * (1 + 2 * high)};
    };
    Look seen = WithRegion(look, uv);
    seen.amount *= static_cast<float>(texture->Width()) / static_cast<float>(sprite.texture->Width());
    Quad(world, grown(rect), grown(uv), texture, seen);
}

void DrawList::Picture(const Affine& world, const Rect& rect, const std::shared_ptr<Texture>& texture,
                       const Look& look) {
    Picture(world, rect, Sprite({}, texture), look);
}

void DrawList::Sliced(const Affine& world, const Rect& rect, const Sprite& sprite, const Look& look,
                      float borderScale) {
    const auto& border = sprite.border;
    if (border == Border{} || look.effect == Effect::Hole || look.effect == Effect::Ring) {
        return Picture(world, rect, sprite, look);
    }
    const Rect whole = UvOf(sprite);
    const Look regional = WithRegion(look, whole);
    // A box smaller than its frame shrinks the frame.
    const float unit = borderScale / sprite.texture->Density();
    const auto& texture = Sharp(world, sprite.region.Size() * unit, sprite);
    const float fitX = std::min(1.0f, rect.width / std::max((border.left + border.right) * unit, 1e-6f)) * unit;
    const float fitY = std::min(1.0f, rect.height / std::max((border.top + border.bottom) * unit, 1e-6f)) * unit;
    const float x[4] = {rect.x, rect.x + border.left * fitX, rect.x + rect.width - border.right * fitX,
                        rect.x + rect.width};
    const float y[4] = {rect.y, rect.y + border.bottom * fitY, rect.y + rect.height - border.top * fitY,
                        rect.y + rect.height};
    const float perX = whole.width / sprite.region.width, perY = whole.height / sprite.region.height;
    // The middle is made to be stretched. Where it would be squeezed instead, less of it is shown: squeezing blurs.
    const auto leftOut = [&](float pixels, float shown) { return std::max(0.0f, pixels - shown / unit) / 2; };
    const float outX = leftOut(sprite.region.width - border.left - border.right, x[2] - x[1]) * perX;
    const float outY = leftOut(sprite.region.height - border.top - border.bottom, y[2] - y[1]) * perY;
    const float u[4] = {whole.x, whole.x + border.left * perX, whole.x + whole.width - border.right * perX,
                        whole.x + whole.width};
    const float v[4] = {whole.y + whole.height, whole.y + whole.height - border.bottom * perY,
                        whole.y + border.top * perY, whole.y};
    for (int row = 0; row < 3; ++row) {
        for (int column = 0; column < 3; ++column) {
            const Rect part{x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]};
            if (part.width <= 0 || part.height <= 0) continue;
            const float cutX = column == 1 ? outX : 0, cutY = row == 1 ? outY : 0;
            Quad(world, part,
                 {u[column] + cutX, v[row + 1] + cutY, u[column + 1] - u[column] - 2 * cutX,
                  v[row] - v[row + 1] - 2 * cutY},
                 texture, regional);
        }
    }
}

void DrawList::Filled(const Affine& world, const Rect& rect, const Sprite& sprite, Fill fill, float part,
                      const Look& look) {
    part = std::clamp(part, 0.0f, 1.0f);
    if (!(part > 0)) return;
    if (part == 1) return Picture(world, rect, sprite, look);
    Rect uv = UvOf(sprite), shown = rect;
    const auto& texture = Sharp(world, rect.Size(), sprite);
    const Look regional = WithRegion(look, uv);
    switch (fill) {
        case Fill::Leftwards:
            shown.x += rect.width * (1 - part);
            uv.x += uv.width * (1 - part);
            [[fallthrough]];
        case Fill::Rightwards:
            shown.width *= part;
            uv.width *= part;
            return Quad(world, shown, uv, texture, regional);
        case Fill::Upwards:
            uv.y += uv.height * (1 - part);
            uv.height *= part;
            shown.height *= part;
            return Quad(world, shown, uv, texture, regional);
        case Fill::Downwards:
            shown.y += rect.height * (1 - part);
            shown.height *= part;
            uv.height *= part;
            return Quad(world, shown, uv, texture, regional);
        default:
            break;
    }
    // A fan from the centre along the edge: its corners lie at eighths of a turn, the last one where the fill ends.
    const auto first = Start(texture, regional);
    const auto corner = [&](Vector2 at) {  // from -1, -1 to 1, 1
        if (fill == Fill::Anticlockwise) at.x = -at.x;
        const Vector2 share{(at.x + 1) / 2, (at.y + 1) / 2};
        Corner(world, rect.Min() + share * rect.Size(), {uv.x + share.x * uv.width, uv.y + (1 - share.y) * uv.height},
               regional);
    };
    const auto onEdge = [](float turn) {
        const Vector2 way{std::sin(turn * 2 * Pi), std::cos(turn * 2 * Pi)};
        return way / std::max(std::abs(way.x), std::abs(way.y));
    };
    corner({0, 0});
    corner({0, 1});
    std::uint32_t count = 1;
    for (int eighth = 1; eighth < 8 && eighth / 8.0f < part; eighth += 2, ++count) corner(onEdge(eighth / 8.0f));
    corner(onEdge(part));
    for (std::uint32_t i = 1; i <= count; ++i) {
        for (const std::uint32_t at : {0u, i, i + 1}) m_Data.triangles.push_back(first + at);
    }
    m_Data.batches.back().count += count * 3;
    m_Data.batches.back().traits.Include({.hasHardEdges = true, .shrunk = DrawData::Traits::NotMeasured});
}

void DrawList::Clip(const Affine& world, const Rect& rect) {
    DrawData::Clipping clipping;
    clipping.outer = m_Clips.empty() ? -1 : m_Clips.back();
    clipping.corners = {world.Point(rect.Min()), world.Point(Vector2{rect.x + rect.width, rect.y}),
                        world.Point(rect.Max()), world.Point(Vector2{rect.x, rect.y + rect.height})};
    clipping.texture = Texture::White();
    clipping.isShape = !IsUpright(world);
    ClipShape(clipping, [&] { Quad(world, rect, {0, 0, 1, 1}, Texture::White(), {}); });
}

void DrawList::Mask(const Affine& world, const Rect& rect, const Sprite& sprite, bool sliced) {
    DrawData::Clipping clipping;
    clipping.outer = m_Clips.empty() ? -1 : m_Clips.back();
    clipping.isMask = clipping.isShape = true;
    clipping.texture = sprite.texture;
    ClipShape(clipping, [&] {
        if (sliced) {
            Sliced(world, rect, sprite);
        } else {
            Picture(world, rect, sprite);
        }
    });
}

void DrawList::ClipShape(DrawData::Clipping& clipping, const std::function<void()>& draw) {
    // The shape is recorded like a picture and taken out of the batches again: only its triangles are wanted.
    auto batches = std::move(m_Data.batches);
    m_Data.batches.clear();
    clipping.first = static_cast<std::uint32_t>(m_Data.triangles.size());
    const float opacity = SetOpacity(1);
    draw();
    SetOpacity(opacity);
    clipping.count = static_cast<std::uint32_t>(m_Data.triangles.size()) - clipping.first;
    m_Data.batches = std::move(batches);
    clipping.isShape |= clipping.outer >= 0 && m_Data.clippings[clipping.outer].isShape;
    m_Clips.push_back(static_cast<int>(m_Data.clippings.size()));
    m_Data.clippings.push_back(std::move(clipping));
}

void DrawList::Unclip() {
    if (!m_Clips.empty()) m_Clips.pop_back();
}

const DrawData& DrawList::Finish() {
    auto& batches = m_Data.batches;
    const auto lower = [](const auto& a, const auto& b) { return a.order < b.order; };
    const bool isSorted = std::is_sorted(batches.begin(), batches.end(), lower);
    if (!isSorted) std::stable_sort(batches.begin(), batches.end(), lower);
    const auto lowest =
        std::find_if(batches.rbegin(), batches.rend(), [](const auto& b) { return b.traits.fillsView; });
    if (lowest != batches.rend()) batches.erase(batches.begin(), lowest.base() - 1);
    if (isSorted) return m_Data;
    // Put the triangles into the new order too, so that batches that now stand side by side become one.
    std::vector<std::uint32_t> triangles;
    triangles.reserve(m_Data.triangles.size());
    const auto move = [&](auto& part) {
        const auto from = m_Data.triangles.begin() + part.first;
        part.first = static_cast<std::uint32_t>(triangles.size());
        triangles.insert(triangles.end(), from, from + part.count);
    };
    for (auto& clipping : m_Data.clippings) move(clipping);
    std::vector<DrawData::Batch> joined;
    for (auto& batch : batches) {
        move(batch);
        if (!joined.empty() && joined.back().LooksLike(batch)) {
            joined.back().count += batch.count;
            joined.back().traits.Include(batch.traits);
        } else {
            joined.push_back(std::move(batch));
        }
    }
    batches = std::move(joined);
    m_Data.triangles = std::move(triangles);
    return m_Data;
}

}  // namespace engine
