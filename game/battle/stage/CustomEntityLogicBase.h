#pragma once

#include <functional>
#include <memory>
#include <typeinfo>
#include <vector>

#include "engine/core/Flow.h"
#include "engine/core/Reference.h"
#include "engine/ui/Picture.h"
#include "game/battle/behaviours/AbstractBehaviourBase.h"
#include "runtime/scene/EntityLogicBase.h"

namespace engine {
class Puppet;
}

namespace game {

/// Base of all that stands on the stage of a battle: soldiers, heroes, effects. It carries behaviours, at most one of
/// each class, which take their fixed steps in the order in which they were first added and go when it is hidden.
///
/// Asking for a behaviour that it doesn't carry changes nothing and is no error.
class CustomEntityLogicBase : public runtime::EntityLogicBase {
public:
    /// It has died. Soldiers set it, each show takes it back.
    bool IsDie = false;

    /// Adds a pooled one, or lets the one that is there begin anew; either way it is enabled.
    template <std::derived_from<AbstractBehaviourBase> T>
    T& AddBehaviour(const BehaviourDataBase& baseData, const engine::Value& data) {
        T* behaviour = Find<T>();
        if (!behaviour) {
            constexpr bool steps =
                !std::is_same_v<decltype(&T::OnFixedStep), decltype(&AbstractBehaviourBase::OnFixedStep)>;
            _behaviours.push_back({&typeid(T), engine::ReferencePool::Acquire<T>(), steps});
            if (steps) SetIdle(false);
            behaviour = static_cast<T*>(_behaviours.back().behaviour.get());
        }
        behaviour->IsDisEnable = false;
        behaviour->Run(*this, baseData, data);
        return *behaviour;
    }
    /// Disabled ones too; null when there is none.
    template <class T>
    T* Find() const {
        return static_cast<T*>(FindBehaviour(&typeid(T)));
    }
    template <class T>
    bool GetBehaviour(T*& behaviour) const {
        behaviour = Find<T>();
        return behaviour;
    }
    template <class T>
    bool IsEnableBehaviour() const {
        const T* behaviour = Find<T>();
        return behaviour && !behaviour->IsDisEnable;
    }
    template <class T>
    void SetEnableBehaviour(bool enable) {
        if (T* behaviour = Find<T>()) behaviour->IsDisEnable = !enable;
    }
    template <class T>
    void UpdateData(const engine::Value& data) {
        if (T* behaviour = Find<T>()) behaviour->UpdateData(data);
    }
    template <class T>
    void RemoveBehaviour() {
        RemoveBehaviour(&typeid(T));
    }
    void ClearBehaviour();
    void UpdateBehaviour(float fixedDeltaTime, float fixedTime);

    /// Something flies to it and lands after that many seconds. What it brings is done meanwhile, and seen then.
    void Expect(float seconds);
    /// Shows something that befalls it: now, or when that has landed.
    template <class Act>
    void OnceLanded(Act show) {
        if (!m_Flight || m_Flight.Done()) return show();
        ShowLater(std::move(show));
    }

    /// Whether the pointer finds it.
    void IsOpenCollider(bool isOpen);
    /// Hides it, with all that hangs on it.
    void Die();

    void OnInit(const engine::Value& userData) override;
    void OnShow(const engine::Value& userData) override;
    void OnHide(bool isShutdown, const engine::Value& userData) override;
    void FixedStep() override;

protected:
    /// Figures whose parts flew apart in their last battle stand again.
    virtual void RestFigures();
    static void Rest(engine::Puppet& figure);

private:
    struct Held {
        const std::type_info* type;
        std::shared_ptr<AbstractBehaviourBase> behaviour;
        bool steps;  // its class does something in fixed steps
    };

    void ShowLater(std::function<void()> show);
    AbstractBehaviourBase* FindBehaviour(const std::type_info* type) const;
    void RemoveBehaviour(const std::type_info* type);

    std::vector<Held> _behaviours;  // in the order in which they take their steps; idle while none does any
    engine::Ref<engine::TouchArea> _collider2D;
    engine::Task<> m_Flight;  // the last one to it in this show; whoever waits for it has his turn in that order
};

/// An entity for as long as its present show lasts.
using ShownEntity = engine::Shown<CustomEntityLogicBase>;

/// Short ways to add behaviours.
struct CustomEntityLogicBaseExtension {
    template <class T>
    static T& AddCustomBehaviour(CustomEntityLogicBase& entity, const engine::Value& userData = {}) {
        return entity.AddBehaviour<T>({}, userData);
    }
    static void AddMoveBehaviour(CustomEntityLogicBase& entity);
    /// It dies after that many seconds of fixed steps.
    static void AddLifeTimeBehaviour(CustomEntityLogicBase& entity, float lifeTime, const engine::Value& userData = {});
};

}  // namespace game
