#pragma once

namespace game::Util {

// The battle's camera closes in on who fights, and opens again. That it stays as it is stands in for that.
inline void CameraZoomIn(float /*size*/) {}
inline void CameraZoomOut() {}

}  // namespace game::Util
