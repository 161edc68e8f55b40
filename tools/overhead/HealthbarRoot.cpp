/*
 * Stretches the holder of the bars on attachment and passes their list to `PutNearestOnTop` each
 * step.
 */
#include "tools/overhead/HealthbarRoot.h"

#include "engine/ui/RectTransform.h"
#include "tools/overhead/Followers.h"

namespace tools {

void HealthbarRoot::Attached() {
    engine::RectTransform::On(Owner()).Fill();
}

void HealthbarRoot::Step() {
    PutNearestOnTop(healthBars);
}

}  // namespace tools
