/*
 * Keeps the state of one floating text and plays its opening animation. `SetInfo` has to run
 * before `ChangeScale` and `ChangeAlpha`, as it fills the references and sizes that they use.
 */
#include "tools/overhead/ShootTextItem.h"

#include "engine/core/Application.h"
#include "engine/motion/Tween.h"

namespace tools {

using engine::Tween;

void ShootTextItem::SetInfo(const ShootTextInfo& info) {
    content = info.content;
    animationType = info.animationType;
    moveType = info.moveType;
    cacheTranform = info.cacheTranform;
    initializedVerticalPositionOffset = info.initializedVerticalPositionOffset;
    initializedHorizontalPositionOffset = info.initializedHorizontalPositionOffset;
    // The delay counts from here, so time spent in the queue is not part of it.
    delayMoveTime = engine::Application::The().Clock().Time() + info.delayMoveTime;
    canvasGroup = &Owner().GetOrAdd<engine::CanvasGroup>();
    rectTransform = &engine::RectTransform::On(Owner());
    for (auto* child : Owner().GetAllInChildren<engine::RectTransform>(true)) {
        if (child == rectTransform) continue;
        childTransformGroup.emplace_back(child);
        sizeDeltaGroup.push_back(child->Size());
    }
}

void ShootTextItem::Started() {
    engine::Sequence pop(this);
    // `None` takes the same branch as `Burst`.
    if (animationType == TextAnimationType::Normal) {
        Owner().SetScale({0.7f, 0.7f, 1});
    } else {
        pop.Append(Tween::Scale(&Owner(), {1.3f, 1.3f, 1}, 0.7f));
    }
    pop.Append(Tween::Scale(&Owner(), {1, 1, 1}, 1));
}

void ShootTextItem::ChangeScale(float scale) {
    for (std::size_t i = 0; i < childTransformGroup.size(); ++i) {
        // Multiplies the recorded size, not the current one, so calls in every frame do not add
        // up.
        if (childTransformGroup[i]) childTransformGroup[i]->SetSize(sizeDeltaGroup[i] * scale);
    }
}

}  // namespace tools
