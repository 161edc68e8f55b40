#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <vector>

#include "engine/draw/Look.h"
#include "engine/draw/Texture.h"
#include "engine/math/Vector.h"

namespace engine {

/// What a draw list holds, in the form in which the graphics card takes it. Only the back end and the list itself read
/// this.
struct DrawData {
    struct Corner {
        Vector3 place;  // in the world
        Vector2 uv;
        std::uint32_t tint, accent;  // bytes r, g, b, a; not multiplied by the opacity
        float amount, glow;
    };

    /// A rectangle or picture that limits what is drawn, inside an outer one.
    struct Clipping {
        int outer = -1;
        bool isMask = false;
        std::array<Vector3, 4> corners;
        std::shared_ptr<Texture> texture;
        std::uint32_t first = 0, count = 0;  // its triangles
    };

    /// Triangles that are drawn in one go.
    struct Batch {
        std::shared_ptr<Texture> texture;
        Effect effect = Effect::Plain;
        Blend blend = Blend::Normal;
        int clipping = -1;
        int order = 0;
        std::array<Vector4, 3> values{};
        std::uint32_t first = 0, count = 0;

        bool LooksLike(const Batch& o) const {
            return texture == o.texture && effect == o.effect && blend == o.blend && clipping == o.clipping &&
                   order == o.order && values == o.values;
        }
    };

    std::vector<Corner> corners;
    std::vector<std::uint32_t> triangles;
    std::vector<Clipping> clippings;
    std::vector<Batch> batches;
};

}  // namespace engine
