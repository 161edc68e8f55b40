/*
 * Holds two ways to shake. `CameraShake` leaves its object in place and shifts only the camera's
 * offset until its time has run out. `CameraShakeArt` moves the object itself, in cycles that
 * fade, and so has to remember where it stood and put it back.
 */
#include "ui/toolkit/looks/CameraShake.h"

#include <cmath>

#include "engine/core/Application.h"
#include "engine/core/Random.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Parts.h"

namespace toolkit {

namespace {

engine::Clock& TheClock() {
    return engine::Application::The().Clock();
}

// Draws points in a cube until one lies within the unit sphere, which spreads them evenly: (1, 1,
// 0) has a squared length of 2 and is thrown away.
engine::Vector3 InsideSphere() {
    auto& random = engine::RandomOf(engine::RandomStream::Pictures);
    for (;;) {
        const float x = random.Range(-1.0f, 1.0f), y = random.Range(-1.0f, 1.0f), z = random.Range(-1.0f, 1.0f);
        if (x * x + y * y + z * z <= 1) return {x, y, z};
    }
}

}  // namespace

// A call during a shake replaces its remaining time and strength; nothing is added up.
void CameraShake::Shake(float duration, float magnitude) {
    shakeDuration = duration;
    shakeMagnitude = magnitude;
    isShaking = true;
    SetIdle(false);
}

void CameraShake::FinishShake() {
    shakeDuration = 0;
    isShaking = false;
    SetIdle(true);
    Move({});
}

void CameraShake::Move(engine::Vector2 offset) {
    if (auto* camera = Owner().Get<engine::Camera>()) camera->offset = offset;
}

void CameraShake::Step() {
    // While the clock stands still the shake is held, neither moving nor running out.
    if (TheClock().Speed() <= 0) return;
    if (shakeDuration <= 0) return FinishShake();
    if (engine::Screen::IsSeen()) Move(InsideSphere().XY() * shakeMagnitude);
    // Counts down even when the screen isn't seen, so a shake doesn't wait for it.
    shakeDuration -= TheClock().Delta() * dampingSpeed;
}

void CameraShakeArt::Remember() {
    originalPosition = Owner().Position();
    originalRotation = Owner().Rotation().ToEuler();
}

void CameraShakeArt::Restore() {
    Owner().SetPosition(originalPosition);
    Owner().SetEuler(originalRotation);
}

void CameraShakeArt::StartShake() {
    // A second start must not get through: it would remember a shaken place as the original one.
    if (isShaking) return;
    Remember();
    isShaking = true;
    m_Elapsed = 0;
    m_Cycles = 0;
}

void CameraShakeArt::StopShake() {
    if (!isShaking) return;
    isShaking = false;
    Restore();
}

// Each axis that takes part draws its own random number; the others stay 0.
engine::Vector3 CameraShakeArt::Offset(float strength) const {
    const auto along = [&](ShakeDirection axis) {
        if (shakeDirection != ShakeDirection::All && shakeDirection != axis) return 0.0f;
        return engine::RandomOf(engine::RandomStream::Pictures).Range(-1.0f, 1.0f) * amplitude * strength;
    };
    const float x = along(ShakeDirection::X), y = along(ShakeDirection::Y), z = along(ShakeDirection::Z);
    return {x, y, z};
}

void CameraShakeArt::Step() {
    if (std::exchange(triggerShake, false)) StartShake();
    if (!isShaking) return;
    // Checked before moving, so the last offset stays until the next step, which puts the object
    // back.
    if (m_Cycles >= shakeCount) return StopShake();
    // Elapsed time is scaled by `frequency`: with a `duration` of 1 and a `frequency` of 10, a
    // cycle lasts a tenth of a second.
    m_Elapsed += TheClock().Delta() * frequency;
    // Falls from about 1 within a cycle when `decay` is positive, and starts high again in the
    // next, as `m_Elapsed` returns to 0.
    const float strength = std::exp(-decay * m_Elapsed);
    const engine::Vector3 offset = Offset(strength);
    if (cameraMode == CameraMode::Perspective) {
        Owner().SetPosition(originalPosition + offset);
        // A second draw, so that the turn doesn't follow the shift.
        Owner().SetEuler(originalRotation + Offset(strength));
    } else {
        Owner().SetPosition(originalPosition + engine::Vector3{offset.x, offset.y});
    }
    if (m_Elapsed >= duration) {
        m_Elapsed = 0;
        ++m_Cycles;
    }
}

static const engine::Part<CameraShakeArt> Known("CameraShakeArt", [](engine::Part<CameraShakeArt>& part) {
    part("shakeDirection", &CameraShakeArt::shakeDirection)("amplitude", &CameraShakeArt::amplitude)(
        "frequency", &CameraShakeArt::frequency)("duration", &CameraShakeArt::duration)(
        "decay", &CameraShakeArt::decay)("shakeCount", &CameraShakeArt::shakeCount)("cameraMode",
                                                                                    &CameraShakeArt::cameraMode);
});

}  // namespace toolkit
