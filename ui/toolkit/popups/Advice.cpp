#include "ui/toolkit/popups/Advice.h"

#include "engine/ui/Parts.h"
#include "runtime/forms/UIExtension.h"

namespace toolkit {

static const engine::Part<Advice> Known("Advice", [](auto& part) {
    part("m_ContentGo", &Advice::m_ContentGo);
    part.Calls("OnShowAdviceDetail", &Advice::OnShowAdviceDetail);
});

void Advice::OnShowAdviceDetail() {
    runtime::UIExtension::OpenUI(runtime::EUIFormId::UIAdviceDetailForm);
}

}  // namespace toolkit
