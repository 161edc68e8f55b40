#include "support/DrawingCounts.h"

#include <vector>

namespace tests {

using namespace engine;

namespace {

/// What is left of a polygon on one side of a line across the screen.
std::vector<Vector2> Cut(const std::vector<Vector2>& shape, float Vector2::*axis, float limit, float side) {
    std::vector<Vector2> inside;
    for (std::size_t i = 0; i < shape.size(); ++i) {
        const Vector2 a = shape[i], b = shape[(i + 1) % shape.size()];
        const float fromA = (a.*axis - limit) * side, fromB = (b.*axis - limit) * side;
        if (fromA >= 0) inside.push_back(a);
        if ((fromA >= 0) != (fromB >= 0)) inside.push_back(a + (b - a) * (fromA / (fromA - fromB)));
    }
    return inside;
}

/// The seen part of a triangle, in pixels.
double SeenArea(std::vector<Vector2> shape, Vector2 screen) {
    shape = Cut(shape, &Vector2::x, 0, 1);
    shape = Cut(shape, &Vector2::x, screen.x, -1);
    shape = Cut(shape, &Vector2::y, 0, 1);
    shape = Cut(shape, &Vector2::y, screen.y, -1);
    double doubled = 0;
    for (std::size_t i = 0; i < shape.size(); ++i) {
        const Vector2 a = shape[i], b = shape[(i + 1) % shape.size()];
        doubled += double(a.x) * b.y - double(b.x) * a.y;
    }
    return std::abs(doubled) / 2;
}

}  // namespace

void CountingRenderer::Begin(int width, int height, float time, bool isFine, Texture* target) {
    m_IsScreen = !target;
    if (m_IsScreen) counts = {.isFine = isFine};
    GlRenderer::Begin(width, height, time, isFine, target);
}

void CountingRenderer::Draw(const View& view, const DrawData& data) {
    for (const auto& batch : data.batches) {
        ++counts.batches;
        counts.triangles += static_cast<int>(batch.count) / 3;
        double area = 0;
        for (std::uint32_t i = batch.first; i < batch.first + batch.count; i += 3) {
            std::vector<Vector2> corners;
            for (int k = 0; k < 3; ++k) {
                corners.push_back(view.ToScreen(data.corners[data.triangles[i + k]].place).XY());
            }
            area += SeenArea(std::move(corners), view.pixels);
        }
        area /= view.pixels.x * view.pixels.y;
        counts.fill += area;
        if (!batch.isSolid) counts.mixed += area;
    }
    GlRenderer::Draw(view, data);
}

void CountingRenderer::End() {
    if (m_IsScreen) counts.draws = Calls();
    GlRenderer::End();
}

}  // namespace tests
