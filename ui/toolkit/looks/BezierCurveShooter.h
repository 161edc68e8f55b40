#pragma once

#include <memory>

#include "engine/core/Flow.h"
#include "engine/ui/Layouts.h"

namespace toolkit {

/// Shoots a copy of something in a high bow at a target, turning, to try out how that looks: set `fire`.
class BezierCurveShooter : public engine::Component {
public:
    engine::Ref<engine::Object> targetObject;
    std::shared_ptr<engine::Template> firedObjectPrefab;
    /// How far the middle of the bow lies above its higher end, and how much of the straight way is done in a second;
    /// in units of the world.
    float curveHeight = 6, speed = 15;
    /// Degrees in a flight.
    float rotationAngle = 90;
    bool fire = false;

    void Step() override;

private:
    engine::Task<> Shoot() const;
};

}  // namespace toolkit
