#pragma once

#include <deque>
#include <utility>

#include "engine/scene/Component.h"
#include "runtime/forms/UIFormData.h"

namespace runtime {

/// The common dialogs that were asked for while another one was up. Each is shown once the one before it has gone, so
/// nobody waits in vain for an answer.
class WaitingDialogs : public engine::FrameworkComponent {
public:
    void Add(EUIFormId form, UIFormDataPtr data) { m_Dialogs.emplace_back(form, std::move(data)); }
    void Step() override;

private:
    std::deque<std::pair<EUIFormId, UIFormDataPtr>> m_Dialogs;
};

}  // namespace runtime
