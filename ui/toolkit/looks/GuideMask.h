#pragma once

#include <memory>

#include "engine/draw/Camera.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Graphic.h"

namespace toolkit {

/// On a dark picture over the whole screen: leaves a hole in it, with a gold line around, where the player shall look.
///
/// Places and sizes are those of what is shown, in units from the picture's centre; the hole keeps a little distance.
/// It closes in on it from all sides, in half a second that no pause stops. Clicks reach the target and nothing else.
class GuideMask : public engine::Component, public engine::PointerFilter {
public:
    /// What lets clicks through. Without it the mask takes all of them.
    engine::Ref<const engine::RectTransform> target;

    void CreateRectangleMask(engine::Vector2 pos, engine::Vector2 widthAndHeight);
    void CreateCircleRectangleMask(engine::Vector2 pos, engine::Vector2 widthAndHeight, float raid);
    /// The second circle is there at once; one without a radius isn't.
    void CreateCircleMask(engine::Vector3 pos, float rad, engine::Vector3 pos1, float rad1);
    /// All dark again.
    void ResetMask();
    void SetTargetImage(const engine::RectTransform* tg) { target = tg; }

    /// Whether the mask takes a click at that point of the screen.
    bool IsRaycastLocationValid(engine::Vector2 sp, const engine::Camera& eventCamera) const;
    bool Accepts(engine::Vector2 screen, engine::Vector2 local) const override;

    void Created() override;

private:
    enum class Shape { Circle, Rectangle, RoundedRectangle };

    void CloseIn(Shape shape, engine::Vector4 from, engine::Vector4 to);

    engine::Ref<engine::Graphic> _Mask;
    std::shared_ptr<engine::Material> _materia;
    engine::Tween m_Closing;
};

}  // namespace toolkit
