/*
 * Flies a fresh copy of a template along a curve to a target, in three tweens that are awaited in
 * turn: grow, fly, shrink. Whatever a flight needs from the component is read before the first
 * wait, so later changes affect only the next shot.
 */
#include "ui/toolkit/looks/BezierCurveShooter.h"

#include <algorithm>

#include "boot/log/Logger.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Parts.h"

namespace toolkit {

using engine::Ease;
using engine::Ref;
using engine::Tween;
using engine::Vector3;

static const engine::Part<BezierCurveShooter> Known("BezierCurveShooter", [](auto& part) {
    using Shooter = BezierCurveShooter;
    part("targetObject", &Shooter::targetObject).Optional();
    part("firedObjectPrefab", &Shooter::firedObjectPrefab).Optional();
    part("curveHeight", &Shooter::curveHeight)("speed", &Shooter::speed);
    part("rotationAngle", &Shooter::rotationAngle)("fire", &Shooter::fire);
});

void BezierCurveShooter::Step() {
    // The flag is cleared as it is read, so setting it once gives one shot.
    if (std::exchange(fire, false)) Detach(Shoot());
}

engine::Task<> BezierCurveShooter::Shoot() const {
    if (!targetObject) {
        boot::Logger::Error("Target Object is not assigned!");
        co_return;
    }
    if (!firedObjectPrefab) {
        boot::Logger::Error("Fired Object Prefab is not assigned!");
        co_return;
    }
    constexpr float Growing = 0.1f;
    const Vector3 from = Owner().WorldPosition(), to = targetObject->WorldPosition();
    // A control point, which the curve is drawn towards but doesn't reach: between two ends at
    // height 0, a `curveHeight` of 6 lifts the middle of the flight to 3.
    const Vector3 top{(from.x + to.x) / 2, std::max(from.y, to.y) + curveHeight, (from.z + to.z) / 2};
    // Time follows from the straight distance, not the longer curve: 30 units at a speed of 15
    // take 2 seconds.
    const float seconds = (to - from).Length() / speed, turn = rotationAngle;
    const Ref<engine::Object> fired = &firedObjectPrefab->Make(nullptr);
    const Vector3 size = fired->Scale();
    fired->SetWorldPosition(from);
    fired->SetScale({});
    const Tween grows = Tween::Scale(fired, size, Growing).Ease(Ease::Linear);
    co_await grows;
    const auto fly = [=](float at) {
        fired->SetWorldPosition(Lerp(Lerp(from, top, at), Lerp(top, to, at), at));
        fired->SetEuler({0, 0, turn * at});
    };
    const Tween flies = Tween::Value(fired, 0.0f, 1.0f, seconds, fly).Ease(Ease::Linear);
    co_await flies;
    const Tween shrinks = Tween::Scale(fired, 0, Growing).Ease(Ease::Linear);
    co_await shrinks;
    // The copy may have been destroyed by others during the waits.
    if (fired) fired->Destroy();
}

}  // namespace toolkit
