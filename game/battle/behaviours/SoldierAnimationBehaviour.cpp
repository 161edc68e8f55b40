/*
 * Turns an animation's name into triggers and bools of animators and waits as long as it takes.
 * CustomAnimationManager decides from the name whether the figure's own animator plays it or those
 * over the figure. UpdateData must have set the animator before; Run does so. Since the entity can
 * change during a wait, what is needed afterwards is held in references and checked again.
 */
#include "game/battle/behaviours/SoldierAnimationBehaviour.h"

#include <cmath>

#include "game/battle/effects/CustomAnimationManager.h"
#include "game/battle/stage/CustomEntityLogicBase.h"
#include "ui/toolkit/looks/SelectByMaterial.h"

namespace game {

using engine::Animator;

void SoldierAnimationBehaviour::Run(CustomEntityLogicBase& entityLogic, const game::BehaviourDataBase& baseData,
                                    const engine::Value& data) {
    AbstractBehaviourBase::Run(entityLogic, baseData, data);
    UpdateData(data);
}

void SoldierAnimationBehaviour::UpdateData(const engine::Value& data) {
    _animator = data.Find<Animator>();
    if (!_animator) _animator = EntityLogic()->Owner().Get<Animator>();
    // They belonged to the former figure; HitAnimators looks for those of the new one.
    _hitEffects = nullptr;
}

const std::vector<engine::Ref<Animator>>& SoldierAnimationBehaviour::HitAnimators() {
    if (!_hitEffects && _animator) _hitEffects = _animator->Owner().GetInChildren<toolkit::SelectByMaterial>();
    if (!_hitEffects) {
        static const std::vector<engine::Ref<Animator>> none;
        return none;
    }
    // One that has just been made has not looked for them yet.
    if (_hitEffects->GetAnimators().empty()) _hitEffects->SelectObjectsWithMaterial();
    return _hitEffects->GetAnimators();
}

engine::Task<> SoldierAnimationBehaviour::PlayAnimation(std::string animationName, float boolDuration,
                                                        bool triggerValue, float animationSpeed) {
    // The result holds views into `animationName`. That is taken by value, so it lives as long as
    // this coroutine, waits included.
    const auto animation = CustomAnimationManager::CreateAnimationBase(animationName);
    const bool isTrigger = animation.animationParamsType == CustomAnimationManager::AnimationParamsType::IsTrigger;
    if (animation.animationController != CustomAnimationManager::CommonAnimationController) {
        if (HitAnimators().empty()) co_return;
        for (const auto& animator : HitAnimators()) {
            if (!animator) continue;
            if (isTrigger) {
                animator->SetTrigger(animation.triggerValue);
            } else {
                animator->SetBool(std::string(animation.name), animation.boolValue);
            }
        }
        // The table's own time, such as 1000 ms for "impact"; `boolDuration`, `triggerValue` and
        // `animationSpeed` don't count here.
        co_await engine::Delay(animation.delayMs);
        co_return;
    }
    if (!_animator) co_return;
    // Written this way round, it catches NaN as well as 0 and less; the length is divided by it
    // below.
    if (!(animationSpeed > 0)) animationSpeed = 1;
    // After a wait `_animator` may be another figure's. These two remember whom this animation
    // began on.
    const ShownEntity entity(EntityLogic());
    const engine::Ref<Animator> animator = _animator;
    const engine::AnimationClip* clip = GetAnimationClip(animationName);
    animator->SetSpeed(animationSpeed);
    if (isTrigger) {
        if (clip) animator->SetTrigger(animationName);
        const float length = clip ? clip->length : 0;
        // A clip of 1.5 s at speed 2 waits 750 ms; without a clip the delay is 0.
        co_await engine::Delay(static_cast<int>(length / animationSpeed * 1000));
    } else if (clip) {
        // The caller's value counts here, not the `boolValue` of the table.
        animator->SetBool(animationName, triggerValue);
        if (boolDuration > 0) {
            co_await engine::Delay(std::lrint(boolDuration * 1000));
            if (entity && animator) animator->SetBool(animationName, false);
        }
    }
    // The speed holds for the whole animator, so it goes back to 1 for what is played next.
    if (entity && animator) animator->SetSpeed(1);
}

// Ends the running pose, then plays "0_idle". The table doesn't know that name, so it is a
// trigger, and Birth lasts until its clip is over.
engine::Task<> SoldierAnimationBehaviour::Birth() {
    const ShownEntity entity(EntityLogic());
    co_await PlayAnimation("1_Run", 0, false, 1);
    // Looked up anew: the entity may be gone by now, or may no longer have this behaviour.
    SoldierAnimationBehaviour* self = entity ? entity->Find<SoldierAnimationBehaviour>() : nullptr;
    if (self) co_await self->PlayAnimation("0_idle", 0, true, 1);
}

void SoldierAnimationBehaviour::SetAnimationSpeed(float speed) {
    if (_animator) _animator->SetSpeed(speed);
}

const engine::AnimationClip* SoldierAnimationBehaviour::GetAnimationClip(const std::string& clipName) const {
    return _animator && _animator->Controller() ? _animator->Controller()->Find(clipName) : nullptr;
}

float SoldierAnimationBehaviour::GetClipDuration(const std::string& clipName) const {
    const engine::AnimationClip* clip = GetAnimationClip(clipName);
    return clip ? clip->length : 0;
}

}  // namespace game
