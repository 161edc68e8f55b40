#pragma once

#include <string>

#include "engine/draw/Camera.h"
#include "engine/math/Vector.h"
#include "engine/scene/Component.h"

namespace runtime {

/// The cameras of the game: the one that sees the stage, and the one that sees the forms. On screens narrower than the
/// reference the stage keeps its width, as the forms do, so that both stay in line.
class CameraComponent : public engine::FrameworkComponent {
public:
    /// From bottom to top, in degrees, on a screen of the reference's shape.
    static constexpr float FieldOfView = 40;

    engine::Camera* MainCamera() const { return m_MainCamera.Get(); }
    void SetMainCamera(engine::Camera* camera) { m_MainCamera = camera; }
    engine::Camera* CurUseCamera() const { return m_CurUseCamera.Get(); }
    engine::Camera* UICamera() const { return m_UICamera.Get(); }

    /// How far "Mouse X" or "Mouse Y" moved in this frame while the left button is held; 0 for any other name.
    float GetAxisCustom(const std::string& axisName) const;

    void Created() override;

    engine::Vector2 referenceResolution{1920, 1080};
    /// What one pixel of the mouse counts.
    float CameraSensitivity = 0.1f;

private:
    engine::Ref<engine::Camera> m_MainCamera, m_CurUseCamera, m_UICamera;
};

}  // namespace runtime
