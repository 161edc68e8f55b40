#pragma once

#include "engine/core/Flow.h"
#include "engine/core/Handle.h"
#include "engine/core/Reference.h"
#include "engine/math/Vector.h"

namespace game {

class CustomEntityLogicBase;

/// Goes with a behaviour when it is added.
struct BehaviourDataBase {
    float Speed = 0;
    engine::Vector3 Position, Rotation, Scale;
};

/// One kind of presentation or motion of an entity: its animation, its effects, a limited life.
struct IBehaviourBase {
    virtual ~IBehaviourBase() = default;

    /// Binds it to its entity; also called for one that is bound already, which then begins anew.
    virtual void Run(CustomEntityLogicBase& entityLogic, const BehaviourDataBase& baseData,
                     const engine::Value& data) = 0;
    virtual void UpdateData(const engine::Value& data) = 0;
    virtual void OnFixedStep(float fixedDeltaTime, float fixedTime) = 0;
};

/// Base of all behaviours. They are pooled by class: an entity has them from `AddBehaviour` until it is hidden.
///
/// Their flows may last longer. So after a wait they look only at their own locals and at a `ShownEntity`: the
/// behaviour may serve somebody else by then, and so may the entity.
class AbstractBehaviourBase : public IBehaviourBase, public engine::Reference {
public:
    game::BehaviourDataBase BehaviourDataBase;
    /// True: its fixed steps rest. Its operations work all the same.
    bool IsDisEnable = false;

    /// The owner; null once it has been given back.
    CustomEntityLogicBase* EntityLogic() const { return m_EntityLogic.Get(); }

    void Run(CustomEntityLogicBase& entityLogic, const game::BehaviourDataBase& baseData,
             const engine::Value& data) override;
    void UpdateData(const engine::Value&) override {}
    void OnFixedStep(float, float) override {}
    void Clear() override { m_EntityLogic = nullptr; }

private:
    engine::Ref<CustomEntityLogicBase> m_EntityLogic;
};

}  // namespace game
