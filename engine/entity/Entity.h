#pragma once

#include <concepts>
#include <memory>
#include <string>
#include <type_traits>
#include <typeinfo>
#include <vector>

#include "engine/core/Value.h"
#include "engine/scene/Object.h"

namespace engine {

class EntityComponent;
class EntityGroup;
class EntityLogic;
class PooledObject;

/// The entity manager's record of one entity, on the topmost object of its instance. The instance lasts and is shown
/// many times; a handle to this record lasts only from one show to its hide.
class Entity : public Component {
public:
    /// 0 while it is hidden.
    int Id() const { return m_Id; }
    EntityGroup& Group() const { return *m_Group; }
    EntityLogic& Logic() const { return *m_Logic; }
    /// The entity that this one is attached to, or null.
    Entity* ParentEntity() const { return m_Parent; }

    void Destroyed() override;

private:
    friend class EntityComponent;
    friend class EntityLogic;

    EntityLogic* m_Logic = nullptr;
    EntityGroup* m_Group = nullptr;
    const PooledObject* m_Instance = nullptr;  // as its group keeps it
    std::string m_AssetName;
    int m_Id = 0;
    bool m_Hides = false, m_Updates = false;
    Entity* m_Parent = nullptr;
    std::vector<Entity*> m_Children;
    std::unique_ptr<Scope> m_Show;
};

/// Base of the classes of entities. Which class an asset gets is said at each show; the layout may hold it already,
/// with fields that it sets.
///
/// `OnInit` comes once for an instance, all others at each show; the fields last from one show to the next. What the
/// hooks start belongs to `WhileShown()` and ends when the entity is hidden; what `OnHide` starts runs on. An error in
/// a hook is logged; only one in `OnInit` keeps the entity from being shown. Whoever overrides a hook calls that of its
/// base.
class EntityLogic : public Component {
public:
    engine::Entity& Entity() const { return *m_Entity; }
    std::string Name() const { return Owner().Name(); }
    /// Between its show and its hide.
    bool Available() const { return m_Available; }
    /// Shown, and its object active.
    bool Visible() const { return m_Available && m_Visible; }
    void SetVisible(bool visible);

    /// Flows started inside this scope end when the entity is hidden. A new one each show; that of the program while it
    /// is hidden.
    const Scope& WhileShown() const;
    /// The same: an entity's life is its show. So flows that its handlers start end with it.
    const Scope& WhileAlive() const { return WhileShown(); }

    virtual void OnInit(const Value& userData) {}
    /// After the hide, when the instance is about to be kept for later.
    virtual void OnRecycle() {}
    virtual void OnShow(const Value& userData);
    virtual void OnHide(bool isShutdown, const Value& userData);
    /// Another one was attached to this, below that object, or taken off.
    virtual void OnAttached(EntityLogic& childEntity, Object& parentTransform, const Value& userData) {}
    virtual void OnDetached(EntityLogic& childEntity, const Value& userData) {}
    virtual void OnAttachTo(EntityLogic& parentEntity, Object& parentTransform, const Value& userData) {}
    virtual void OnDetachFrom(EntityLogic& parentEntity, const Value& userData) {}
    /// Each frame while it is shown. Only a class that overrides it costs anything.
    virtual void OnUpdate(float elapseSeconds, float realElapseSeconds) {}

protected:
    virtual void InternalSetVisible(bool visible);

private:
    friend class EntityComponent;

    engine::Entity* m_Entity = nullptr;
    bool m_Available = false, m_Visible = false;
};

/// Names the class of an entity's logic to the entity manager: `EntityLogicType::Of<Soldier>()`.
struct EntityLogicType {
    const std::type_info* type = nullptr;
    EntityLogic& (*on)(Object& instance) = nullptr;  ///< the one that is there, or a new one
    bool updates = false;                            ///< it brings an `OnUpdate` itself

    template <std::derived_from<EntityLogic> T>
    static EntityLogicType Of() {
        return {&typeid(T), [](Object& instance) -> EntityLogic& { return instance.GetOrAdd<T>(); },
                !std::is_same_v<decltype(&T::OnUpdate), decltype(&EntityLogic::OnUpdate)>};
    }
};

/// An entity's logic for as long as the present show lasts. Use it for what may outlive the show: instances serve
/// somebody else afterwards.
template <class T>
class Shown {
public:
    Shown() = default;
    Shown(T* logic) : m_Entity(logic && logic->Available() ? &logic->Entity() : nullptr), m_Logic(logic) {}

    /// Null once it has been hidden.
    T* Get() const { return m_Entity ? m_Logic : nullptr; }
    explicit operator bool() const { return Get(); }
    T* operator->() const { return Get(); }
    T& operator*() const { return *Get(); }

private:
    Ref<Entity> m_Entity;
    T* m_Logic = nullptr;
};

}  // namespace engine
