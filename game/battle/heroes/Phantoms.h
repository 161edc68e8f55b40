#pragma once

#include "engine/core/Flow.h"

namespace game {

/// The great glasses behind both heroes. They show how full each hand is, clash when the points are compared, and
/// strike for a line that can't. That nothing happens and nothing takes time stands in for them.
struct Phantoms {
    /// A cycle begins.
    static engine::Task<> Birth() { co_return; }
    /// They take the size of the points.
    static engine::Task<> ShowPoints() { co_return; }
    /// The points are compared: they clash, or a side that has too many loses its glass.
    static engine::Task<> Compare() { co_return; }
    static void Hide() {}
};

}  // namespace game
