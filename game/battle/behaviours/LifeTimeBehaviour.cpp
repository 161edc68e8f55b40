/*
 * Counts fixed steps and lets the entity die once its life time is exceeded. Run stores the limit
 * and sets the count to 0.
 */
#include "game/battle/behaviours/LifeTimeBehaviour.h"

#include "game/battle/stage/CustomEntityLogicBase.h"

namespace game {

void LifeTimeBehaviour::Run(CustomEntityLogicBase& entityLogic, const game::BehaviourDataBase& baseData,
                            const engine::Value& data) {
    AbstractBehaviourBase::Run(entityLogic, baseData, data);
    InitBehaviourDataBase = baseData;
    _lifeTimeBehaviourData = data.As<LifeTimeBehaviourData>();
    lifeTime = 0;
}

void LifeTimeBehaviour::UpdateData(const engine::Value& data) {
    if (const auto* base = data.Find<engine::Boxed<game::BehaviourDataBase>>()) BehaviourDataBase = base->value;
}

void LifeTimeBehaviour::OnFixedStep(float fixedDeltaTime, float) {
    // Compared before the step is added: a life of 1 s at steps of 0.5 s ends on the fourth step,
    // when the count is 1.5.
    if (_lifeTimeBehaviourData->LifeTime < lifeTime) {
        lifeTime = 0;
        EntityLogic()->Die();  // gives this back
        return;
    }
    lifeTime += fixedDeltaTime;
}

}  // namespace game
