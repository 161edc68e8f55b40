#pragma once

#include "config/rows/EnemyRows.h"
#include "engine/core/Flow.h"
#include "game/base/CampType.h"
#include "game/battle/behaviours/AbstractBehaviourBase.h"

namespace game {

/// Asks for the effects of an entity's blows and buffs. A target that isn't named is the entity itself; the number 0 is
/// no effect.
class CommonEffectBehaviour : public AbstractBehaviourBase {
public:
    /// Waits for the life time; the effect goes on by itself.
    engine::Task<> AddAttackEffect(int effectId, CustomEntityLogicBase* target, CampType targetCamp, float lifeTime,
                                   float speed);
    engine::Task<> AddEffect(const config::EntityDataConfig* entityData, float lifeTime, CustomEntityLogicBase* target,
                             CampType targetCamp, float speed);

    // Of a buff, on somebody or over the whole stage. Both wait until it lands.
    engine::Task<> AddBuffEffect(int effectId, CampType campType, float delay, CustomEntityLogicBase* target,
                                 engine::Value effectParams);
    engine::Task<> AddBuffGlobalEffect(int effectId, CampType campType, CustomEntityLogicBase* target, float delay,
                                       engine::Value effectParams);
};

}  // namespace game
