#include "runtime/scene/StageFrame.h"

#include "engine/ui/Parts.h"
#include "engine/ui/RectTransform.h"
#include "runtime/scene/CameraComponent.h"

namespace runtime {

static const engine::Part<StageFrame> Known("StageFrame", [](auto&) {});

void StageFrame::LateStep() {
    if (CameraComponent::Sight() != m_Seen) Fit();
}

void StageFrame::Fit() {
    m_Seen = CameraComponent::Sight();
    const float top = m_Seen.y + m_Seen.height, bottom = CameraComponent::StageEdge;
    auto& area = engine::RectTransform::On(Owner());
    area.SetSize({m_Seen.width, top - bottom});
    area.SetAnchoredPosition({0, (top + bottom) / 2});
}

}  // namespace runtime
