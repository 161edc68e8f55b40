#pragma once

#include <vector>

#include "engine/math/Vector.h"
#include "engine/scene/Object.h"

/// Elements of the screen that stay over things of the world.
namespace tools {

/// On such an element: what it stays over.
struct Follower : engine::Component {
    engine::Ref<engine::Object> followed;
};

/// Elements of nearer things cover those of farther ones. Those that are gone leave the list.
void PutNearestOnTop(std::vector<engine::Ref<engine::Object>>& elements);

/// The highest and the lowest point of a thing in the middle of its touch area; its own place when it has none.
struct Heights {
    engine::Vector3 top, bottom;
};
Heights HeightsOf(engine::Object& thing);

}  // namespace tools
