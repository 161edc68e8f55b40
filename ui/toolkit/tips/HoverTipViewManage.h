#pragma once

#include "engine/scene/Object.h"
#include "ui/toolkit/tips/HoverTipDetailData.h"

namespace toolkit {

/// Shows tips in the one panel that all of them share: `CustomGameEntry::Get<HoverTipViewManage>()`. A new tip takes the
/// place of the one before, and every form that opens or closes hides it. Elements have theirs by a `HoverTipTrigger`.
class HoverTipViewManage : public engine::FrameworkComponent {
public:
    /// Beside an element of the screen or of the stage.
    void CreateHoverTip(HoverTipEntries data, engine::Object& element);
    void HideTip();
};

}  // namespace toolkit
