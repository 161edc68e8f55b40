#include "runtime/scene/CameraComponent.h"

#include "boot/forms/UIExtension.h"
#include "engine/core/Application.h"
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

void CameraComponent::Created() {
    m_UICamera = &boot::UIExtension::GetUICamera();
    const engine::Object* eye = Owner().Find("MainCamera");
    m_MainCamera = m_CurUseCamera = eye ? eye->Get<engine::Camera>() : nullptr;
    if (!m_MainCamera) throw engine::Error("There is no MainCamera");
    m_MainCamera->fieldOfView = FieldOfView;
    engine::Get<engine::Ui>().SetMainCamera(m_MainCamera.Get());
}

float CameraComponent::GetAxisCustom(const std::string& axisName) const {
    const auto& input = engine::Get<engine::Input>();
    if (!input.IsDown(engine::PointerButton::Left)) return 0;
    if (axisName == "Mouse X") return input.PointerDelta().x * CameraSensitivity;
    if (axisName == "Mouse Y") return input.PointerDelta().y * CameraSensitivity;
    return 0;
}

}  // namespace runtime
