#pragma once

#include <memory>

#include "engine/draw/Look.h"
#include "engine/math/Vector.h"
#include "engine/scene/Component.h"

namespace toolkit {

/// Sends a ring over the whole picture each time it is asked to. It sits on a graphic that is drawn with a ring
/// (`Effect::Ring`).
class ShockWaveScreenController : public engine::Component {
public:
    bool loop = false;

    /// In its next step, or once the present wave has ended.
    void RequestWave();
    /// At once, also during another wave.
    void StartAnimation();
    void SetAnimationTime(float time) { animationTime = time; }
    bool IsAnimating() const { return isAnimating; }
    /// Where the ring is, from -0.01 in the middle to 1.
    float Distance() const;

    void Started() override;
    void Step() override;

private:
    std::shared_ptr<engine::Material> material;
    float animationTime = 0.7f, animationProgress = 0;
    bool isAnimating = false, enableWave = false;
};

/// Stretches a background so that it covers screens of every shape. 16 : 9 shows it as it is.
class ImageAdapt : public engine::Component {
public:
    engine::Vector2 referenceResolution{1920, 1080};

    void AdaptImageToScreen();

    void Started() override;
    void Step() override;

private:
    engine::Vector2 lastResolution;
    engine::Vector3 initialScale{1, 1, 1};
};

}  // namespace toolkit
