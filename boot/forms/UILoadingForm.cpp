/*
 * Turns a pair of numbers into the launch curtain's bar. RefreshProgress fades the bar in whenever
 * it finds it hidden, sets the filled share, and hides it again once the share is full, so a later
 * call with less begins a new fade.
 */
#include "boot/forms/UILoadingForm.h"

#include <algorithm>

#include "engine/motion/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Parts.h"

namespace boot {

static const engine::Part<UILoadingForm> Known("LaunchLoading", [](engine::Part<UILoadingForm>& part) {
    part("m_Img_Background", &UILoadingForm::m_Img_Background)("m_Trans_Progress", &UILoadingForm::m_Trans_Progress)(
        "m_Img_ProgressValue", &UILoadingForm::m_Img_ProgressValue)("m_TxtM_Tips", &UILoadingForm::m_TxtM_Tips);
    part("Runners", &UILoadingForm::m_Runners).Optional();
});

void UILoadingForm::RefreshProgress(float curProgress, float totalProgress, const std::string& tips) {
    if (!m_Trans_Progress->IsActive()) FadeIn();
    // A total of zero or less counts as finished, which also avoids the division. 3 of 4 gives
    // 0.75, and 5 of 4 is cut to 1.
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

/// So softly that a quick start doesn't flicker.
void UILoadingForm::FadeIn() {
    m_Trans_Progress->SetActive(true);
    const engine::Ref<engine::CanvasGroup> group = &m_Trans_Progress->GetOrAdd<engine::CanvasGroup>();
    const auto show = [group](float opacity) { group->opacity = opacity; };
    // The bar can go and come back within 0.4 seconds; without this, the older fade would write
    // the same opacity.
    engine::Tween::KillAll(group);
    engine::Tween::Value<float>(group, 0, 1, 0.4f, show).Ease(engine::Ease::InQuad).Unscaled();
}

}  // namespace boot
