#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/Color.h"

namespace engine {

/// Pixels in memory: red, green, blue, opacity in a byte each (colours not multiplied by the opacity), rows from the
/// top. Needs no window.
struct Image {
    int width = 0, height = 0;
    std::vector<std::uint8_t> pixels;

    Image() = default;
    Image(int width, int height, Color fill = {0, 0, 0, 0});

    bool IsEmpty() const { return pixels.empty(); }
    const std::uint8_t* At(int x, int y) const { return &pixels[(std::size_t(y) * width + x) * 4]; }
    std::uint8_t* At(int x, int y) { return &pixels[(std::size_t(y) * width + x) * 4]; }

    /// PNG, JPEG or SVG, told apart by their first bytes. `scale` is for SVG only: pixels a unit of the drawing.
    /// Throws `Error` when the bytes are none of them or damaged.
    static Image Decode(std::string_view bytes, float scale = 1);

    struct Extent {
        int width = 0, height = 0;
    };
    /// The size that `Decode` would give, read from the first bytes without decoding; 0 x 0 when they tell nothing.
    static Extent Measure(std::string_view bytes, float scale = 1);

    std::string EncodePng() const;
    std::string EncodeJpeg(int quality = 90) const;

    /// That part of it, measured from the top left; what lies outside is transparent.
    Image Cut(int x, int y, int width, int height) const;
};

}  // namespace engine
