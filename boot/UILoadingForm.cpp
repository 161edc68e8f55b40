#include "boot/UILoadingForm.h"

#include <algorithm>

#include "engine/ui/Parts.h"

namespace boot {

static const engine::Part<UILoadingForm> Known("LaunchLoading", [](engine::Part<UILoadingForm>& part) {
    part("m_Img_Background", &UILoadingForm::m_Img_Background)("m_Trans_Progress", &UILoadingForm::m_Trans_Progress)(
        "m_Img_ProgressValue", &UILoadingForm::m_Img_ProgressValue)("m_TxtM_Tips", &UILoadingForm::m_TxtM_Tips);
    part("Runners", &UILoadingForm::m_Runners).Optional();
});

void UILoadingForm::RefreshProgress(float curProgress, float totalProgress, const std::string& tips) {
    m_Trans_Progress->SetActive(true);
    const float share = totalProgress > 0 ? std::clamp(curProgress / totalProgress, 0.0f, 1.0f) : 1;
    m_Img_ProgressValue->amount = share;
    if (m_Runners) {
        auto& place = engine::RectTransform::On(*m_Runners);
        place.SetAnchors({share, 0}, {share, 0});
    }
    if (share >= 1) {
        m_Trans_Progress->SetActive(false);
        return;
    }
    m_TxtM_Tips->SetText(tips);
}

}  // namespace boot
