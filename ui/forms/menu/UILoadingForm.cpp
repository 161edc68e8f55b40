#include "ui/forms/menu/UILoadingForm.h"

#include "engine/ui/Parts.h"

namespace forms {

static const engine::Part<UILoadingForm> Known("UILoadingForm",
                                               [](auto& part) { part("m_Img_bg", &UILoadingForm::m_Img_bg); });

}  // namespace forms
