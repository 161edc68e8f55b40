#include "runtime/forms/WaitingDialogs.h"

#include "runtime/forms/UIExtension.h"

namespace runtime {

void WaitingDialogs::Step() {
    if (m_Dialogs.empty() || UIExtension::IsOpenOrLoading(EUIFormId::UIDialogForm)) return;
    const UIFormDataPtr next = std::move(m_Dialogs.front());
    m_Dialogs.pop_front();
    UIExtension::OpenUI(EUIFormId::UIDialogForm, next);
}

}  // namespace runtime
