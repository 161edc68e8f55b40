#pragma once

#include <deque>

#include "engine/scene/Component.h"
#include "runtime/forms/UIFormData.h"

namespace runtime {

/// The common dialogs that were asked for while another one was up. Each is shown once the one before it has gone, so
/// nobody waits in vain for an answer.
class WaitingDialogs : public engine::FrameworkComponent {
public:
    void Add(UIFormDataPtr dialog) { m_Dialogs.push_back(std::move(dialog)); }
    void Step() override;

private:
    std::deque<UIFormDataPtr> m_Dialogs;
};

}  // namespace runtime
