#include "runtime/forms/WaitingDialogs.h"

#include "runtime/forms/UIExtension.h"

namespace runtime {

void WaitingDialogs::Step() {
    if (m_Dialogs.empty() || UIExtension::IsOpenOrLoading(m_Dialogs.front().first)) return;
    const auto [form, data] = std::move(m_Dialogs.front());
    m_Dialogs.pop_front();
    UIExtension::OpenUI(form, data);
}

}  // namespace runtime
