/*
 * Appends a triangle mesh to the draw data, as corners in the world and indices into them. A shape
 * without a picture also gets a soft rim: the sides that belong to one triangle alone form its
 * outline, and along it a second, transparent ring of corners is joined to the first. Both rings
 * are shifted by the same outward directions, one inwards and one outwards.
 */
#include <algorithm>
#include <utility>

#include "engine/draw/DrawList.h"

namespace engine {

namespace {

/// A side that only one triangle has. What it bounds lies to its left.
struct Side {
    std::uint32_t from, to;
};

// Sides are matched by index, not by position, so where triangles repeat a corner instead of
// sharing its index, the seam between them counts as outline.
std::vector<Side> Outline(const std::vector<Vector2>& places, std::span<const std::uint32_t> triangles) {
    std::vector<Side> sides;
    for (std::size_t i = 0; i + 2 < triangles.size(); i += 3) {
        std::uint32_t a = triangles[i], b = triangles[i + 1], c = triangles[i + 2];
        const Vector2 ab = places[b] - places[a], ac = places[c] - places[a];
        // Makes the triangle run anticlockwise with y up, so that its inside lies left of its
        // sides: 0, 0 then 0, 1 then 1, 0 compares 0 < 1 and is swapped.
        if (ab.x * ac.y < ab.y * ac.x) std::swap(b, c);
        sides.insert(sides.end(), {{a, b}, {b, c}, {c, a}});
    }
    const auto ends = [](const Side& side) {
        return std::pair(std::min(side.from, side.to), std::max(side.from, side.to));
    };
    std::ranges::sort(sides, {}, ends);
    std::vector<Side> outline;
    for (std::size_t i = 0, next = 0; i < sides.size(); i = next) {
        while (next < sides.size() && ends(sides[next]) == ends(sides[i])) ++next;
        if (next == i + 1) outline.push_back(sides[i]);
    }
    return outline;
}

}  // namespace

void DrawList::Mesh(const Affine& world, std::span<const Vertex> vertices, std::span<const std::uint32_t> triangles,
                    const std::shared_ptr<Texture>& texture, const Look& look) {
    if (triangles.empty()) return;
    const bool isPlain = !texture || texture == Texture::White();
    const auto first = Start(isPlain ? Texture::White() : texture, look);
    Look tinted = look;
    const auto corner = [&](const Vertex& vertex, Vector2 aside, float opacity) {
        tinted.tint = look.tint * vertex.color;
        tinted.tint.a *= opacity;
        Corner(world, vertex.place, vertex.uv, tinted);
        auto& place = m_Data.corners.back().place;
        place = place + Vector3(aside);
    };
    auto& all = m_Data.triangles;
    const std::size_t before = all.size();
    for (const auto index : triangles) all.push_back(first + index);

    // The outline of a plain shape fades out over one pixel, half of it inside, so that it needs no further samples.
    std::vector<Vector2> outwards(vertices.size());
    if (isPlain) {
        std::vector<Vector2> places;
        for (const auto& vertex : vertices) places.push_back(world.Point(vertex.place).XY());
        const auto outline = Outline(places, triangles);
        for (const auto& [from, to] : outline) {
            const Vector2 way = places[to] - places[from];
            // This points right of the way, so outwards: a side along +x gives 0, -1. The lower
            // limit keeps a side without length from dividing by zero.
            const Vector2 aside = Vector2{way.y, -way.x} / std::max(way.Length(), 1e-6f);
            outwards[from] = outwards[from] + aside;
            outwards[to] = outwards[to] + aside;
        }
        // Where two sides meet, both are to move by half a pixel; sharp corners would run away.
        for (auto& sum : outwards) sum = sum / std::max(sum.Length() * sum.Length(), 0.5f) / m_Pixels;
        // The outer ring is numbered before its corners exist, so the loops below must add all
        // inner corners first and the outer ones right after. At a square corner, 1, 0 plus 0, 1
        // has become 0.5, 0.5 pixels, half a pixel for both sides.
        const auto outer = first + static_cast<std::uint32_t>(vertices.size());
        for (const auto& [from, to] : outline) {
            all.insert(all.end(), {first + from, first + to, outer + to, first + from, outer + to, outer + from});
        }
    }
    for (std::size_t i = 0; i < vertices.size(); ++i) corner(vertices[i], -outwards[i], 1);
    for (std::size_t i = 0; isPlain && i < vertices.size(); ++i) corner(vertices[i], outwards[i], 0);

    auto& batch = m_Data.batches.back();
    batch.count += static_cast<std::uint32_t>(all.size() - before);
    batch.traits.Include({.hasHardEdges = !isPlain, .shrunk = DrawData::Traits::NotMeasured});
}

}  // namespace engine
