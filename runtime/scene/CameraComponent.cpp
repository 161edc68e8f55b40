/*
 * Works out which part of the world's plane the screen shows and moves the parent of the main
 * camera to match. A resize or `SinkTable` only wakes the component; `LateStep` then fits once,
 * however many changes came before it, and calls `SightChanged` when the new values are in place.
 * `Sight` is the one source of the numbers, for the camera as for the listeners, and takes the
 * table as not sunk while there is no component.
 */
#include "runtime/scene/CameraComponent.h"

#include <algorithm>

#include "boot/forms/UIExtension.h"
#include "engine/core/Application.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Parts.h"
#include "engine/ui/Ui.h"
#include "engine/window/Input.h"

namespace runtime {

static const engine::Part<engine::Camera> KnownCamera("Camera", [](engine::Part<engine::Camera>& part) {
    part("perspective", &engine::Camera::perspective)("fieldOfView", &engine::Camera::fieldOfView);
    part("size", &engine::Camera::size)("depth", &engine::Camera::depth)("background", &engine::Camera::background);
});
static const engine::Part<CameraComponent> Known("CameraComponent", [](engine::Part<CameraComponent>& part) {
    part("referenceResolution", &CameraComponent::referenceResolution);
    part("CameraSensitivity", &CameraComponent::CameraSensitivity);
});

engine::Rect CameraComponent::Sight() {
    constexpr float height = 312, width = 1920;  // of the table on a screen of 16 : 9
    constexpr float nearest = 200;               // it has sunk so much
    const auto* self = engine::Find<CameraComponent>();
    const float sunk = self ? self->m_Sunk : 0;
    const engine::Vector2 screen = engine::Get<engine::Screen>().Units();
    // The view narrows only on screens wider than 1920 units, and by half of the surplus at a
    // sinking of 200. For 2400 units, 1920 / 2400 is 0.8, the share is 200 / 200 / 2 = 0.5, and
    // the factor becomes 0.9. Not sunk, it is 1.
    const float nearer = engine::Lerp(1, std::min(width / screen.x, 1.0f), sunk / nearest / 2) / engine::UnitsPerWorld;
    const engine::Vector2 seen = screen * nearer;
    const float table = (height - sunk) * boot::UIExtension::GetCanvasScalar().Scale() * nearer;
    // The view's lower edge lies below the stage's edge by the table's height, which keeps that
    // edge on the table at all shapes.
    return {-seen.x / 2, StageEdge - table, seen.x, seen.y};
}

void CameraComponent::Created() {
    m_UICamera = &boot::UIExtension::GetUICamera();
    const engine::Object* eye = Owner().Find("Eye/MainCamera");
    // Both start as the same camera, but `SetMainCamera` later changes only the first.
    m_MainCamera = m_CurUseCamera = eye ? eye->Get<engine::Camera>() : nullptr;
    if (!m_MainCamera) throw engine::Error("There is no MainCamera");
    m_MainCamera->fieldOfView = FieldOfView;
    engine::Get<engine::Ui>().SetMainCamera(m_MainCamera.Get());
    engine::Get<engine::Screen>().Resized.Add(engine::On(this, [this] { SetIdle(false); }));
    Fit();
}

void CameraComponent::SinkTable(float by) {
    m_Sunk = by;
    SetIdle(false);
}

void CameraComponent::LateStep() {
    // Idle comes before the handlers: one of them may call `SinkTable`, and its waking must not be
    // undone.
    SetIdle(true);
    if (engine::Get<engine::Screen>().Version() == m_Seen && m_Sunk == m_SeenSunk) return;
    Fit();
    for (const auto& handler : SightChanged.Snapshot()) handler();
}

/// Fights move the camera itself, up and back to 0; this moves what it stands on.
void CameraComponent::Fit() {
    m_Seen = engine::Get<engine::Screen>().Version();
    m_SeenSunk = m_Sunk;
    const engine::Rect seen = Sight();
    const float height = m_IsCutScene ? 1 : seen.y + seen.height / 2;
    const float whole = engine::Get<engine::Screen>().Units().y / engine::UnitsPerWorld;
    // In perspective the visible height grows with the distance. A view of 0.9 of the whole height
    // thus needs a step forward of 0.1 of the full distance; with the whole height it is 0.
    const float nearer = (1 - seen.height / whole) * engine::View::DistanceFor(engine::View().size, FieldOfView);
    if (m_MainCamera) m_MainCamera->Owner().Parent()->SetPosition({0, height, nearer});
}

// Needs a main camera. `Sight` doesn't depend on cut-scenes, so the camera is fitted at once and
// `SightChanged` isn't called.
void CameraComponent::SeeCutScene(bool isCutScene) {
    m_IsCutScene = isCutScene;
    m_MainCamera->perspective = !isCutScene;
    m_MainCamera->size = isCutScene ? 5.8f : 5;
    Fit();
}

float CameraComponent::GetAxisCustom(const std::string& axisName) const {
    const auto& input = engine::Get<engine::Input>();
    if (!input.IsDown(engine::PointerButton::Left)) return 0;
    // At a sensitivity of 0.1, 30 pixels count as 3.
    if (axisName == "Mouse X") return input.PointerDelta().x * CameraSensitivity;
    if (axisName == "Mouse Y") return input.PointerDelta().y * CameraSensitivity;
    return 0;
}

}  // namespace runtime
