#include "ui/toolkit/looks/BarBtn.h"

#include "engine/ui/Parts.h"

namespace toolkit {

static const engine::Part<BarBtn> Known("BarBtn", [](auto& part) { part("m_ActiveBg", &BarBtn::m_ActiveBg); });

void BarBtn::RefreshActive(bool isActive) {
    // Switched off rather than barred: the open tab has no lock.
    Owner().Get<engine::Button>()->SetEnabled(!isActive);
    m_ActiveBg->SetActive(isActive);
}

}  // namespace toolkit
