#pragma once

#include "ui/toolkit/focus/HandleKey.h"

namespace toolkit {

/// Shows a tip also while its element has the focus, as if the pointer were over it.
class HandleKeyHoverTip : public engine::Component {
public:
    /// What shows the tip, and whose focus counts; this object when the layout names none.
    engine::Ref<engine::Object> hoverTipTrigger;
    engine::Ref<HandleKey> handleKey;

    void Enabled() override;
};

}  // namespace toolkit
