#pragma once

#include <string>
#include <vector>

#include "engine/core/Flow.h"
#include "engine/motion/Animator.h"
#include "game/battle/behaviours/AbstractBehaviourBase.h"

namespace toolkit {
class SelectByMaterial;
}

namespace game {

/// Plays animations by their names, on the figure itself or on what comes over it, and lets others wait as long as they
/// last. Without a figure, or without such a clip, nothing happens and nothing takes time.
class SoldierAnimationBehaviour : public AbstractBehaviourBase {
public:
    void Run(CustomEntityLogicBase& entityLogic, const game::BehaviourDataBase& baseData,
             const engine::Value& data) override;
    /// The figure's animator; without one, that of the entity's own object.
    void UpdateData(const engine::Value& data) override;

    /// A trigger ends with its clip. A bool takes `triggerValue`; with a duration it ends then and is false again, else
    /// it ends at once. What comes over the figure has times of its own.
    engine::Task<> PlayAnimation(std::string animationName, float boolDuration, bool triggerValue,
                                 float animationSpeed);
    engine::Task<> Birth();

    void SetAnimationSpeed(float speed);
    const engine::AnimationClip* GetAnimationClip(const std::string& clipName) const;
    /// In seconds; 0 for a clip that the figure doesn't have.
    float GetClipDuration(const std::string& clipName) const;

private:
    /// What comes over the figure, looked for when it is first asked for.
    const std::vector<engine::Ref<engine::Animator>>& HitAnimators();

    engine::Ref<engine::Animator> _animator;
    engine::Ref<toolkit::SelectByMaterial> _hitEffects;
};

}  // namespace game
