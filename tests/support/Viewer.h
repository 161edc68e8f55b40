#pragma once

#include "engine/draw/Renderer.h"

namespace tests {

/// Somebody who wants pictures, and gets none: whatever is only made to be seen is made for him, and nothing is drawn.
struct Viewer : engine::Renderer {
    bool Draws() const override { return true; }
};

}  // namespace tests
