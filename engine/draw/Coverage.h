#pragma once

#include <memory>
#include <vector>

namespace engine {

struct Image;

/// Where a picture hides all that lies behind it, where it shows nothing, and where it has to be mixed with what is
/// there. Mixing is what costs most when large pictures are drawn.
struct Coverage {
    struct Part {
        float left, top, right, bottom;  ///< from 0, 0 at the picture's upper left to 1, 1
        bool isSolid;
    };
    /// All of the picture but its empty parts; nothing for small ones, where it isn't worth it.
    std::vector<Part> parts;
    /// Whether its edge is seen when it is turned.
    bool reachesEdge = false;

    /// How much a picture may be shrunk when it is drawn in parts.
    static constexpr float MostShrunk = 2;

    static Coverage Of(const Image& image);
};

}  // namespace engine
