/*
 * Gives a group's object a canvas with an order of its own, 10000 plus the depth: depth 3 lies at
 * 10003.
 */
#include "boot/forms/ZorvUIGroupHelper.h"

#include "engine/scene/Object.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"

namespace boot {

void ZorvUIGroupHelper::Created() {
    Owner().SetPosition({});
    engine::RectTransform::On(Owner()).Fill();
    // Applies a depth that was set earlier, or else 0.
    SetDepth(m_Depth);
}

void ZorvUIGroupHelper::SetDepth(int depth) {
    m_Depth = depth;
    auto& canvas = Owner().GetOrAdd<engine::Canvas>();
    canvas.ownOrder = true;
    canvas.order = DepthFactor + depth;
}

}  // namespace boot
