#pragma once

/// What fights do with the camera that sees the stage. Nothing happens while there is none.
namespace game::Util {

/// Half of the height that it sees at rest, in world units.
constexpr float cameraSize = 5.4f;

void CameraShake(float duration = 0.5f, float strength = 0.1f);
void FinishShake();

/// It closes in on who fights, until it sees half that height; the ground stays where it is on the screen.
void CameraZoomIn(float cameraSizeSmall);
void CameraZoomOut();

}  // namespace game::Util
