/*
 * Shakes the stage camera and moves it nearer or back. The camera is looked up anew on each call,
 * and without one the calls do nothing. Both zooms share one calculation, in which the part of the
 * resting distance decides depth and height together.
 */
#include "game/battle/stage/Camera.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Application.h"
#include "engine/draw/Camera.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Ui.h"
#include "runtime/scene/CameraComponent.h"
#include "ui/toolkit/looks/CameraShake.h"

namespace game {

static engine::Camera* StageCamera() {
    return engine::Get<engine::Ui>().MainCamera();
}

void Util::CameraShake(float duration, float strength) {
    if (engine::Camera* camera = StageCamera()) {
        camera->Owner().GetOrAdd<toolkit::CameraShake>().Shake(duration, strength);
    }
}

// Looks for the shake component without adding one, unlike CameraShake.
void Util::FinishShake() {
    auto* shake = StageCamera() ? StageCamera()->Owner().Get<toolkit::CameraShake>() : nullptr;
    if (shake) shake->FinishShake();
}

void Util::CameraZoomIn(float cameraSizeSmall) {
    engine::Camera* camera = StageCamera();
    if (!camera) return;
    engine::Object& eye = camera->Owner();
    // It comes nearer, and as much lower as the ground would move down.
    constexpr float FromHeroToHero = 18.4f;
    // The second limit keeps the way between the heroes in sight. A size of 3 asks for 3 / 5 =
    // 0.6, but with a sight 23 wide 18.4 / 23 = 0.8 wins.
    const float part = std::max(cameraSizeSmall / cameraSize,
                                std::min(FromHeroToHero / runtime::CameraComponent::Sight().width, 1.0f));
    const engine::Vector3 stand = eye.Parent() ? eye.Parent()->WorldPosition() : engine::Vector3();
    const float whole = engine::View::DistanceFor(engine::View().size, camera->fieldOfView) - stand.z;
    const float away = -part * whole - stand.z;
    const float ground = runtime::CameraComponent::StageEdge - stand.y;
    // At a part of 0.8 the camera sinks by 0.2 of the ground's offset. The remaining 0.8 of it,
    // seen from 0.8 of the distance, appears at the same height on the screen.
    const float height = ground * (1 - part);
    engine::Tween::KillAll(eye);
    // Tested after the kill, so an earlier move is stopped even when the camera is already deep
    // enough.
    if (std::abs(eye.Position().z - away) < 0.01f) return;
    constexpr float seconds = 0.8f;
    engine::Tween::MoveZ(eye, away, seconds).ForShow();
    engine::Tween::MoveY(eye, height, seconds).Ease(engine::Ease::OutCubic).ForShow();
}

void Util::CameraZoomOut() {
    // The full size makes the part 1, which gives the resting distance and a height of 0.
    CameraZoomIn(cameraSize);
}

}  // namespace game
