#pragma once

#include "engine/ui/Selectable.h"

namespace toolkit {

/// One button of a row of tabs, beside the button itself.
class BarBtn : public engine::Component {
public:
    /// Seen behind the tab that is open.
    engine::Ref<engine::Object> m_ActiveBg;

    /// The open tab can't be clicked.
    void RefreshActive(bool isActive);
};

}  // namespace toolkit
