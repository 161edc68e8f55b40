#include "ui/toolkit/tips/HoverEventComponent.h"

#include "engine/ui/Parts.h"

namespace toolkit {

static const engine::Part<HoverEventComponent> Known("HoverEventComponent", [](auto& part) {
    part("HoverTime", &HoverEventComponent::HoverTime);
});

void HoverEventComponent::SetHoverCallback(Callback callback, engine::Value data) {
    OnHoverEnter = std::move(callback);
    _enterData = std::move(data);
}

void HoverEventComponent::SetHoverExitCallback(Callback callback, engine::Value data) {
    OnHoverExit = std::move(callback);
    _exitData = std::move(data);
}

void HoverEventComponent::OnPointerEnter(engine::PointerEvent&) {
    Leave();                   // another pointer may rest here already
    if (!IsEnabled()) return;  // keys point at whatever has the focus
    const engine::Scope::Use alive(WhileAwake());
    m_Waiting = engine::Scope();
    const engine::Scope::Use inside(m_Waiting);
    engine::Detach(Wait());
}

engine::Task<> HoverEventComponent::Wait() {
    co_await engine::Delay(HoverTime, engine::TimeKind::Unscaled);
    _isHoverEnterTriggered = true;
    if (OnHoverEnter) OnHoverEnter(_enterData);
}

void HoverEventComponent::OnPointerExit(engine::PointerEvent&) {
    Leave();
}

void HoverEventComponent::Disabled() {
    Leave();
}

void HoverEventComponent::Leave() {
    m_Waiting.End();
    if (std::exchange(_isHoverEnterTriggered, false) && OnHoverExit) OnHoverExit(_exitData);
}

}  // namespace toolkit
