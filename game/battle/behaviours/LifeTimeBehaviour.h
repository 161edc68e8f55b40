#pragma once

#include "game/battle/behaviours/AbstractBehaviourBase.h"

namespace game {

struct LifeTimeBehaviourData : engine::Shared {
    LifeTimeBehaviourData(float lifeTime, engine::Value userData) : LifeTime(lifeTime), UserData(std::move(userData)) {}
    float LifeTime;  ///< in seconds
    engine::Value UserData;
};

/// Ends its entity after a time. Adding it again begins to count anew.
class LifeTimeBehaviour : public AbstractBehaviourBase {
public:
    void Run(CustomEntityLogicBase& entityLogic, const game::BehaviourDataBase& baseData,
             const engine::Value& data) override;
    /// Another base record.
    void UpdateData(const engine::Value& data) override;
    void OnFixedStep(float fixedDeltaTime, float fixedTime) override;

private:
    game::BehaviourDataBase InitBehaviourDataBase;
    std::shared_ptr<LifeTimeBehaviourData> _lifeTimeBehaviourData;
    float lifeTime = 0;
};

}  // namespace game
