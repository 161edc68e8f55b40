#include "runtime/scene/StageFrame.h"

#include "engine/core/Application.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Parts.h"
#include "engine/ui/RectTransform.h"
#include "runtime/scene/CameraComponent.h"

namespace runtime {

static const engine::Part<StageFrame> Known("StageFrame", [](auto&) {});

void StageFrame::LateStep() {
    if (engine::Get<engine::Screen>().Version() != m_Seen) Fit();
}

void StageFrame::Fit() {
    m_Seen = engine::Get<engine::Screen>().Version();
    const engine::Rect seen = CameraComponent::Sight();
    const float top = seen.y + seen.height, bottom = CameraComponent::StageEdge;
    auto& area = engine::RectTransform::On(Owner());
    area.SetSize({seen.width, top - bottom});
    area.SetAnchoredPosition({0, (top + bottom) / 2});
}

}  // namespace runtime
