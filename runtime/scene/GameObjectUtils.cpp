/*
 * Turns a two-axis input into a direction on the ground, relative to where a camera looks.
 */
#include "runtime/scene/GameObjectUtils.h"

#include "engine/scene/Object.h"

namespace runtime {

namespace {

engine::Vector3 Normalised(engine::Vector3 v) {
    const float length = v.Length();
    // A camera looking straight down has no forward on the ground; zero comes out instead of a
    // division by almost nothing.
    return length > 1e-5f ? v / length : engine::Vector3();
}

}  // namespace

engine::Vector3 GameObjectUtils::GetFrezzeModeDirection(float dirX, float dirZ, const engine::Object& camera) {
    engine::Vector3 forward = camera.World().z;
    forward.y = 0;
    forward = Normalised(forward);
    // A quarter turn on the ground: forward (0, 0, 1) gives right (1, 0, 0).
    const engine::Vector3 right(forward.z, 0, -forward.x);
    return Normalised(right * dirX + forward * dirZ);
}

}  // namespace runtime
