/*
 * Sizes and centres its area by `CameraComponent::Sight`, once when enabled and again at each
 * `SightChanged` until disabled.
 */
#include "runtime/scene/StageFrame.h"

#include "engine/core/Application.h"
#include "engine/ui/Parts.h"
#include "engine/ui/RectTransform.h"
#include "runtime/scene/CameraComponent.h"

namespace runtime {

static const engine::Part<StageFrame> Known("StageFrame", [](auto&) {});

void StageFrame::Enabled() {
    if (auto* camera = engine::Find<CameraComponent>()) camera->SightChanged.Add(engine::On<&StageFrame::Fit>(this));
    // The signal comes only with a change, so the present sight must be fetched here.
    Fit();
}

void StageFrame::Disabled() {
    if (auto* camera = engine::Find<CameraComponent>()) camera->SightChanged.Remove(engine::On<&StageFrame::Fit>(this));
}

void StageFrame::Fit() {
    const engine::Rect seen = CameraComponent::Sight();
    const float top = seen.y + seen.height, bottom = CameraComponent::StageEdge;
    auto& area = engine::RectTransform::On(Owner());
    area.SetSize({seen.width, top - bottom});
    // With the top at 5 and the edge at -2.28, the area is 7.28 high and its centre lies at 1.36.
    area.SetAnchoredPosition({0, (top + bottom) / 2});
}

}  // namespace runtime
