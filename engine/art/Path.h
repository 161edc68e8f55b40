#pragma once

#include <string>
#include <string_view>

#include "engine/math/Rect.h"

namespace engine {

/// The outline of a drawn shape, checked and ready to be painted.
///
/// It is written with the absolute commands M L C Q A Z of SVG, and "O x y rx ry" for an ellipse. y grows downwards.
struct Path {
    std::string svg;  ///< the same with the ellipses turned into arcs
    Rect extent;      ///< what the line itself covers, without its width

    /// Throws `Error` that names what is wrong; the caller adds file and line.
    static Path Parse(std::string_view text);
};

}  // namespace engine
