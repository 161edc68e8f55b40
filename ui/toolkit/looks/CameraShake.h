#pragma once

#include "engine/data/Enum.h"
#include "engine/math/Vector.h"
#include "engine/scene/Component.h"

namespace toolkit {

/// On a camera: lets its picture jitter for a while, always as strongly. The camera itself stays where it is, so it may
/// move and zoom meanwhile. It waits while the game speed is 0.
class CameraShake : public engine::Component {
public:
    /// A new one takes the place of a running one.
    void Shake(float duration, float magnitude);
    void FinishShake();
    bool IsShaking() const { return isShaking; }

    float dampingSpeed = 1;  ///< how fast the time runs down

    void Attached() override { SetIdle(true); }
    void Step() override;
    void Disabled() override { FinishShake(); }

private:
    void Move(engine::Vector2 offset);

    float shakeDuration = 0, shakeMagnitude = 0.1f;
    bool isShaking = false;
};

ENUM(ShakeDirection, X, Y, Z, All);
ENUM(CameraMode, Orthographic, Perspective);

/// A shake of a designer's making: so many times, weaker and weaker, in some directions. Unlike the other one it moves
/// the camera's object, and puts it back.
class CameraShakeArt : public engine::Component {
public:
    ShakeDirection shakeDirection = ShakeDirection::All;
    float amplitude = 1, frequency = 1;
    float duration = 1;  ///< of one time, in seconds
    float decay = 0.1f;
    int shakeCount = 3;
    CameraMode cameraMode = CameraMode::Perspective;  ///< a flat one moves sideways only and never turns
    bool triggerShake = false;                        ///< set from outside, starts it in the next frame

    /// Nothing while it shakes.
    void StartShake();
    void StopShake();
    bool IsShaking() const { return isShaking; }

    void Started() override { Remember(); }
    void Step() override;
    void Disabled() override { StopShake(); }

private:
    void Remember();
    void Restore();
    engine::Vector3 Offset(float strength) const;

    engine::Vector3 originalPosition, originalRotation;
    bool isShaking = false;
    float m_Elapsed = 0;
    int m_Cycles = 0;
};

}  // namespace toolkit
