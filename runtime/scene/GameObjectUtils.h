#pragma once

#include "engine/math/Vector.h"

namespace engine {
class Object;
}

namespace runtime {

struct GameObjectUtils {
    /// A direction on the ground as the camera sees it: `dirX` to its right, `dirZ` away from it. Of length 1, or zero
    /// when there is no direction.
    static engine::Vector3 GetFrezzeModeDirection(float dirX, float dirZ, const engine::Object& camera);
};

}  // namespace runtime
