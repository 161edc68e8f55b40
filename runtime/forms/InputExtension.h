#pragma once

#include <string>

#include "engine/math/Vector.h"

namespace runtime {

/// Whether the mouse or a touch is over elements of the screen whose names begin with `filter`. Points are pixels from
/// the lower left corner. All are false while there are no elements at all.
class InputExtension {
public:
    /// The topmost element has another name. So it is never true with an empty filter.
    static bool IsRaycastUI(engine::Vector2 touch, const std::string& filter) {
        return Raycast(touch.x, touch.y, filter);
    }
    static bool IsMouseRaycastUI(const std::string& filter) { return IsRaycastUI(Mouse(), filter); }

    /// Any element under the point has such a name.
    static bool IsRaycastFilterUI(engine::Vector2 touch, const std::string& filter) {
        return RaycastFilter(touch.x, touch.y, filter);
    }
    static bool IsMouseRaycastFilterUI(const std::string& filter) { return IsRaycastFilterUI(Mouse(), filter); }

    /// The topmost element has such a name.
    static bool IsRaycastFirstFilterUI(engine::Vector2 touch, const std::string& filter) {
        return RaycastFirstFilter(touch.x, touch.y, filter);
    }
    static bool IsMouseRaycastFirstFilterUI(const std::string& filter) {
        return IsRaycastFirstFilterUI(Mouse(), filter);
    }

    static bool Raycast(float x, float y, const std::string& filter);
    static bool RaycastFilter(float x, float y, const std::string& filter);
    static bool RaycastFirstFilter(float x, float y, const std::string& filter);

private:
    static engine::Vector2 Mouse();
};

}  // namespace runtime
