#include "ui/battle/duel/DeckAnim.h"

#include "engine/core/Application.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Parts.h"
#include "engine/ui/RectTransform.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/scene/CameraComponent.h"

namespace battle {

using engine::Tween;

static const engine::Part<DeckAnim> Known("DeckAnim", [](auto& part) {
    part("hidePoint", &DeckAnim::hidePoint)("duration", &DeckAnim::duration);
    part("fades", &DeckAnim::fades);
});
static const engine::Part<SinkingTable> KnownTable("SinkingTable", [](auto& part) {
    part("hidePoint", &SinkingTable::hidePoint)("fades", &SinkingTable::fades);
});

void DeckAnim::Created() {
    m_ShowPoint = engine::RectTransform::On(Owner()).AnchoredPosition();
}

void DeckAnim::Put(float shown) {
    m_Shown = shown;
    engine::RectTransform::On(Owner()).SetAnchoredPosition(m_ShowPoint + hidePoint * (1 - shown));
    auto& group = Owner().GetOrAdd<engine::CanvasGroup>();
    group.opacity = fades ? shown : 1;
    group.catchesPointer = shown > 0.9f;  // no tips of what slides under a pointer that rests
}

void SinkingTable::Put(float shown) {
    DeckAnim::Put(shown);
    runtime::GameEntry::Camera().SinkTable((1 - shown) * -hidePoint.y);
}

void SinkingTable::Disabled() {
    if (auto* camera = engine::Find<runtime::CameraComponent>()) camera->SinkTable(0);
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
