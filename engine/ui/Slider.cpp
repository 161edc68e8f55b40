#include "engine/ui/Slider.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Application.h"
#include "engine/ui/Ui.h"

namespace engine {

namespace {

float Axis(const Vector2& v, bool vertical) {
    return vertical ? v.y : v.x;
}

/// Where the pointer is on an element, as shares of its size.
std::optional<Vector2> ShareOf(const RectTransform& area, Vector2 screen) {
    Camera* camera = Get<Ui>().CameraOf(area.Owner());
    const auto point = camera ? camera->View().OnPlane(screen, area.Owner().World()) : std::nullopt;
    if (!point || area.Local().IsEmpty()) return std::nullopt;
    const Vector2 inside = *point - area.Local().Min();
    return Vector2{inside.x / area.Width(), inside.y / area.Height()};
}

}  // namespace

void Slider::SetQuietly(float value) {
    if (std::isnan(value)) return;
    value = std::clamp(value, std::min(min, max), std::max(min, max));
    m_Value = wholeNumbers ? std::round(value) : value;
    Refresh();
}

void Slider::Set(float value) {
    const float before = m_Value;
    SetQuietly(value);
    if (m_Value != before) Changed(m_Value);
}

void Slider::Refresh() {
    const float share = Share();
    if (bar) {
        bar->SetAnchors({0, 0}, vertical ? Vector2{1, share} : Vector2{share, 1});
    }
    if (knob) {
        const Vector2 at = vertical ? Vector2{0.5f, share} : Vector2{share, 0.5f};
        knob->SetAnchors(at, at);
    }
}

void Slider::OnPointerDown(PointerEvent& event) {
    if (!takesPointer) return;
    Selectable::OnPointerDown(event);
    if (IsHeld()) Follow(event);
}

void Slider::OnDrag(PointerEvent& event) {
    if (IsHeld() && CanAct()) Follow(event);
}

void Slider::Follow(const PointerEvent& event) {
    // The line on which the knob runs may be shorter than the slider itself.
    const RectTransform* line = knob ? knob->Outer() : bar ? bar->Outer() : nullptr;
    if (const auto share = ShareOf(line ? *line : RectTransform::On(Owner()), event.place)) {
        Set(Lerp(min, max, std::clamp(Axis(*share, vertical), 0.0f, 1.0f)));
    }
}

void Scrollbar::Refresh() {
    if (!handle) return;
    const float start = m_Value * (1 - m_Part);
    handle->SetAnchors(vertical ? Vector2{0, start} : Vector2{start, 0},
                       vertical ? Vector2{1, start + m_Part} : Vector2{start + m_Part, 1});
}

void Scrollbar::SetQuietly(float value) {
    if (std::isnan(value)) return;
    m_Value = std::clamp(value, 0.0f, 1.0f);
    Refresh();
}

void Scrollbar::Set(float value) {
    const float before = m_Value;
    SetQuietly(value);
    if (m_Value != before) Changed(m_Value);
}

void Scrollbar::SetPart(float part) {
    m_Part = std::clamp(part, 0.05f, 1.0f);
    Refresh();
}

float Scrollbar::At(const PointerEvent& event) const {
    const RectTransform* line = handle ? handle->Outer() : nullptr;
    const auto share = ShareOf(line ? *line : RectTransform::On(Owner()), event.place);
    return share ? Axis(*share, vertical) : 0;
}

void Scrollbar::OnPointerDown(PointerEvent& event) {
    Selectable::OnPointerDown(event);
    if (!IsHeld()) return;
    const float start = m_Value * (1 - m_Part), at = At(event);
    // Beside the handle: it jumps there. On it: it keeps its grip.
    if (at < start || at > start + m_Part) {
        m_Grip = m_Part / 2;
        if (m_Part < 1) Set((at - m_Grip) / (1 - m_Part));
    } else {
        m_Grip = at - start;
    }
}

void Scrollbar::OnDrag(PointerEvent& event) {
    if (IsHeld() && m_Part < 1) Set((At(event) - m_Grip) / (1 - m_Part));
}

}  // namespace engine
