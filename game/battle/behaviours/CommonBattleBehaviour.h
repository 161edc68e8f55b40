#pragma once

#include <string>
#include <vector>

#include "engine/core/Flow.h"
#include "engine/motion/Tween.h"
#include "game/battle/behaviours/AbstractBehaviourBase.h"

namespace game {

/// The moments of a fight, put together from animations, effects, feedbacks and movement: a blow, a death, a stun.
/// Whatever a figure lacks is left out and takes no time.
class CommonBattleBehaviour : public AbstractBehaviourBase {
public:
    /// Gives the entity a new animation behaviour for that animator, or for the one on the entity's own object.
    void UpdateData(const engine::Value& data) override;

    engine::Task<> PlayAnimation(std::string animationName, float boolDuration, bool triggerValue,
                                 float animationSpeed);
    engine::Task<> Impact() { return PlayAnimation("impact", 0, true, 1); }

    /// A soldier is struck. Only blows throw it back, and only that is waited for.
    engine::Task<> Hit(bool isDie, bool buffHit, bool hitBack, float speed, float backDuration);
    /// The parts of a soldier's figure fly apart.
    engine::Task<> SoldierDieEffect();

    engine::Task<> CharacterHit(float attackHp, float speed);
    engine::Task<> CharacterDieAnim() { return PlayAnimation("4_Death", 0, true, 1); }
    engine::Task<> CharacterDieEffect() { return PlayAnimation("death", 0, true, 1); }
    engine::Task<> CharacterStun(bool isStun) { return PlayAnimation("3_Debuff_Stun", 0, isStun, 1); }
    engine::Task<> CharacterCallSoldier() { return PlayAnimation("2_Attack_Bow", 0, true, 1); }

    /// Parts fly no longer than their entity is shown.
    void Clear() override;

private:
    void Scatter(CustomEntityLogicBase& entity);

    std::vector<engine::Tween> _flights;
};

}  // namespace game
