#include "ui/toolkit/popups/UIClickForm.h"

#include "boot/forms/UIExtension.h"
#include "engine/core/Application.h"
#include "engine/draw/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/window/Input.h"

namespace toolkit {

using engine::Input;
using engine::InputEvent;

static const runtime::FormPart<UIClickForm> Known([](auto& part) { part("parClick", &UIClickForm::parClick); });

void UIClickForm::OnInit(const engine::Value& userData) {
    UIFixBaseForm::OnInit(userData);
    Group().catchesPointer = false;
}

void UIClickForm::OnUpdate(float elapseSeconds, float realElapseSeconds) {
    UIFixBaseForm::OnUpdate(elapseSeconds, realElapseSeconds);
    constexpr int Mouse = -1, FirstTouch = 0;
    for (const InputEvent& event : engine::Get<Input>().Events()) {
        const bool tapped = event.kind == InputEvent::Kind::PointerUp && event.pointer == FirstTouch;
        const bool clicked = event.kind == InputEvent::Kind::PointerDown && event.pointer == Mouse &&
                             event.button == engine::PointerButton::Left;
        if (tapped || clicked) TriggerParticleEffect(event.place.x, event.place.y);
    }
}

void UIClickForm::TriggerParticleEffect(float x, float y) {
    const engine::View view = boot::UIExtension::GetUICamera().View();
    const float depth = Owner().WorldPosition().z - view.place.z;
    parClick->Owner().SetWorldPosition(view.ToWorld({x, y, depth}));
    parClick->Play();
}

}  // namespace toolkit
