/*
 * Stretches the holder of the texts on attachment and passes its list to `PutNearestOnTop` each
 * step.
 */
#include "tools/overhead/ShootTextRoot.h"

#include "engine/ui/RectTransform.h"
#include "tools/overhead/Followers.h"

namespace tools {

void ShootTextRoot::Attached() {
    engine::RectTransform::On(Owner()).Fill();
}

void ShootTextRoot::Step() {
    PutNearestOnTop(m_ShootText);
}

}  // namespace tools
