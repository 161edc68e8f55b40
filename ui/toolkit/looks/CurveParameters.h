#pragma once

#include "engine/core/Value.h"
#include "engine/motion/Curve.h"

namespace toolkit {

/// How the cards of a hand lie. The curves go from the first card (0) to the last one (1); what they say grows with the
/// number of cards.
struct CurveParameters : engine::Shared {
    /// How much higher a card lies.
    engine::Curve positioning = engine::Curve::Through({{0, 0}, {0.5f, 1}, {1, 0}});
    float positioningInfluence = 0.1f;
    /// How far it is turned, in degrees.
    engine::Curve rotation = engine::Curve::Through({{0, 0.3f}, {0.5f, 0}, {1, -0.3f}});
    float rotationInfluence = 10;
};

}  // namespace toolkit
