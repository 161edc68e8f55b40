#pragma once

/// What fights do with the camera that sees the stage. Nothing happens while there is none.
namespace game::Util {

/// How much it sees at rest, whatever that is on a screen.
constexpr float cameraSize = 5;

void CameraShake(float duration = 0.5f, float strength = 0.1f);
void FinishShake();

/// It closes in on who fights, until it sees only that much. The ground stays where it is on the screen.
void CameraZoomIn(float cameraSizeSmall);
void CameraZoomOut();

}  // namespace game::Util
