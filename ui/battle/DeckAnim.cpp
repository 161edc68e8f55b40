#include "ui/battle/DeckAnim.h"

#include "engine/motion/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Parts.h"
#include "engine/ui/RectTransform.h"

namespace battle {

using engine::Tween;

static const engine::Part<DeckAnim> Known("DeckAnim", [](auto& part) {
    part("hidePoint", &DeckAnim::hidePoint)("duration", &DeckAnim::duration);
});

void DeckAnim::Created() {
    m_ShowPoint = engine::RectTransform::On(Owner()).AnchoredPosition();
}

void DeckAnim::Put(float shown) {
    m_Shown = shown;
    engine::RectTransform::On(Owner()).SetAnchoredPosition(m_ShowPoint + hidePoint * (1 - shown));
    Owner().GetOrAdd<engine::CanvasGroup>().opacity = shown;
}

engine::Task<> DeckAnim::Slide(bool isShown) {
    // From where it is: it may still be on its way.
    Tween::KillAll(*this);
    const Tween slides = Tween::Value(*this, m_Shown, isShown ? 1 : 0, duration, [this](float shown) {
                             Put(shown);
                         }).Ease(engine::Ease::OutCubic);
    co_await slides;
}

}  // namespace battle
