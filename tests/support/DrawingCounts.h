#pragma once

#include "engine/draw/GlRenderer.h"

namespace tests {

/// What a frame asks of the graphics card. Unlike times, these figures are the same on any machine.
struct DrawingCounts {
    int draws = 0;    ///< calls that draw triangles
    int batches = 0;  ///< what they were before similar ones were drawn together
    int triangles = 0;
    double fill = 0;   ///< drawn area, in screens
    double mixed = 0;  ///< the part of it that is mixed with what is there
    bool isFine = false;
};

/// Draws as usual and counts the last frame.
class CountingRenderer : public engine::GlRenderer {
public:
    using GlRenderer::GlRenderer;

    DrawingCounts counts;

    void Begin(int width, int height, float time, bool isFine, engine::Texture* target) override;
    void Draw(const engine::View& view, const engine::DrawData& data) override;
    void End() override;

private:
    bool m_IsScreen = true;
};

}  // namespace tests
