/*
 * Moves an entity through tweens at an even pace and hands their end to whoever waits. Without an
 * entity the tasks are over at once.
 */
#include "game/battle/behaviours/MoveToPointBehaviour.h"

#include "engine/core/Ended.h"
#include "engine/motion/Tween.h"
#include "game/battle/behaviours/SoldierAnimationBehaviour.h"
#include "game/battle/stage/CustomEntityLogicBase.h"

namespace game {

using engine::Tween;

engine::Task<> MoveToPointBehaviour::MoveTo(engine::Vector3 desPos, float duration) {
    if (!EntityLogic()) return engine::Ended();
    return Tween::MoveWorld(EntityLogic()->Owner(), desPos, duration).Ease(engine::Ease::Linear).Wait();
}

engine::Task<> MoveToPointBehaviour::JumpTo(engine::Vector3 desPos, float duration) {
    if (!EntityLogic()) return engine::Ended();
    // One jump, 1.5 high; a duration of 1 s takes 1.2 s.
    return Tween::JumpWorld(EntityLogic()->Owner(), desPos, 1.5f, 1, duration * 1.2f).Ease(engine::Ease::Linear).Wait();
}

engine::Task<> MoveToPointBehaviour::MoveToWithAnimation(engine::Vector3 desPos, float duration, bool isJump) {
    auto* animation = EntityLogic() ? EntityLogic()->Find<SoldierAnimationBehaviour>() : nullptr;
    if (!animation) return engine::Ended();
    // Detached, so that the pose runs beside the movement instead of before it. PlayAnimation ends
    // the pose after `duration`, while a jump still has its last fifth to go.
    Detach(animation->PlayAnimation("1_Run", duration, true, 1));
    return isJump ? JumpTo(desPos, duration) : MoveTo(desPos, duration);
}

}  // namespace game
