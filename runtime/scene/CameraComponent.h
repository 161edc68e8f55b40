#pragma once

#include <string>

#include "engine/core/HandlerList.h"
#include "engine/draw/Camera.h"
#include "engine/math/Rect.h"
#include "engine/scene/Component.h"

namespace runtime {

/// The cameras of the game: the one that sees the stage, and the one that sees the forms.
///
/// On all screens the stage's lower edge meets the upper edge of the table that forms put before it. Forms have the
/// same width on nearly all, so longer screens show a higher table and less sky, squarer ones more sky.
class CameraComponent : public engine::FrameworkComponent {
public:
    /// From bottom to top, in degrees, on a screen of the reference's shape.
    static constexpr float FieldOfView = 40;
    /// Where the stage ends and the table begins, in the world.
    static constexpr float StageEdge = -2.28f;

    /// What this screen sees of the world's plane while nothing shakes the camera or brings it nearer for a moment.
    static engine::Rect Sight();
    /// Called late in a frame in which it has.
    engine::HandlerList<void()> SightChanged;

    /// A table that nobody needs may sink, by so many UI units. The stage has more room then, and long screens see it
    /// from nearer.
    void SinkTable(float by);

    /// Cut-scenes have no table before them: they are seen flat, from a little higher and further away.
    void SeeCutScene(bool isCutScene);

    engine::Camera* MainCamera() const { return m_MainCamera.Get(); }
    void SetMainCamera(engine::Camera* camera) { m_MainCamera = camera; }
    engine::Camera* CurUseCamera() const { return m_CurUseCamera.Get(); }
    engine::Camera* UICamera() const { return m_UICamera.Get(); }

    /// How far "Mouse X" or "Mouse Y" moved in this frame while the left button is held; 0 for any other name.
    float GetAxisCustom(const std::string& axisName) const;

    void Created() override;
    void LateStep() override;

    engine::Vector2 referenceResolution{1920, 1080};
    /// What one pixel of the mouse counts.
    float CameraSensitivity = 0.1f;

private:
    void Fit();

    engine::Ref<engine::Camera> m_MainCamera, m_CurUseCamera, m_UICamera;
    int m_Seen = 0;
    float m_Sunk = 0, m_SeenSunk = 0;
    bool m_IsCutScene = false;
};

}  // namespace runtime
