#pragma once

#include <cstddef>
#include <functional>
#include <memory>
#include <string>

#include "config/Enums.h"
#include "engine/core/Ended.h"
#include "engine/core/Value.h"
#include "engine/data/Enum.h"
#include "game/base/CampType.h"

namespace engine {
class Object;
}

/// Who takes part in the rules. Heroes, cards, soldiers and the run itself are `Observer`s: events are about them, they
/// have skills, and they carry buffs. Whoever remembers one holds an `ObserverRef`.
namespace game {

class BuffBase;
class BuffStartExcuteEventArgs;
class Observer;
class SkillBase;

/// The names are part of keys in saves.
ENUM(TriggerObserverType, Character, Poker, Soldier, GameBuffOwner);
ENUM(BuffOrSKillOwnerType, Player, Enemy, Remains, PlayerPoker, EnemyPoker, PlayerSoldier, EnemySoldier);

/// Who has a skill.
struct SkillOwner {
    SkillOwner(BuffOrSKillOwnerType ownerType, Observer* ownerObj);

    BuffOrSKillOwnerType OwnerType;
    Observer* OwnerObj;
    game::CampType CampType;  ///< of such an owner
};

/// Who carries a buff, and where he is: a card in the range of its pile, a soldier on the field.
struct BuffOwner {
    config::TargetRangeType OwnerType;
    Observer* OwnerObj;
    game::CampType CampType;
};

/// What an event can be about.
class ITriggerObserver {
public:
    virtual ~ITriggerObserver() = default;

    virtual CampType TriggerObserverCampType() const = 0;
    virtual TriggerObserverType GetTriggerObserverType() const = 0;
    /// Its own part of the key.
    virtual std::string LocalizationId() const = 0;
    /// "Player+Poker+17": by this, saves find it again.
    std::string TriggerObserverUniqueID(const std::string& split = "+") const;
    /// Where it is to be seen, on the stage or on the screen; null for what has no place.
    virtual engine::Object* GetTransform(bool is3D) const = 0;
};

/// What can have skills. The hooks tell it about its own.
class ISkillObserver {
public:
    virtual ~ISkillObserver() = default;

    virtual engine::Task<> BeforeSkillExecute(SkillBase& skill) { return engine::Ended(); }
    /// Before a buff acts that this one has given.
    virtual engine::Task<> BeforeSkillAddBuffExecute(SkillBase& skill, BuffBase& buff) { return engine::Ended(); }
    /// Such a buff begins to act on those whom the event names.
    virtual engine::Task<> OnSkillOwnerBuffPlay(std::shared_ptr<BuffStartExcuteEventArgs> buffStartExcuteEventArgs) {
        co_return;
    }
    virtual void OnSkillExecute(SkillBase& skill) {}
    virtual void OnSkillExecuteDone(SkillBase& skill) {}

    virtual SkillOwner GetSkillOwner() const = 0;
    /// Registers its skills; the old ones go first if asked.
    virtual void InitSkill(bool removeSkill) = 0;
    /// Skills of others neither wait nor run.
    virtual bool IsSkillObserverActive() const = 0;
};

/// What can carry buffs. The hooks tell it about those that it carries.
class IBuffObserver {
public:
    virtual ~IBuffObserver() = default;

    virtual BuffOwner GetBuffOwner() const = 0;
    /// Whether it still takes part.
    virtual bool IsBuffObserverActive() const = 0;

    virtual engine::Task<> OnAddNewBuff(std::shared_ptr<BuffBase> buff) { return engine::Ended(); }
    /// Another one of its kind went up in `buff`.
    virtual engine::Task<> OnBuffMerge(std::shared_ptr<BuffBase> buff) { return engine::Ended(); }
    virtual engine::Task<> OnTriggerBuff(std::shared_ptr<BuffBase> buff) { return engine::Ended(); }
    virtual engine::Task<> OnTriggerBuffDone(std::shared_ptr<BuffBase> buff) { return engine::Ended(); }
    virtual engine::Task<> OnRemoveBuff(std::shared_ptr<BuffBase> buff) { return engine::Ended(); }
};

class Observer : public ITriggerObserver, public ISkillObserver, public IBuffObserver {
public:
    Observer() = default;
    Observer(const Observer&) = delete;
    ~Observer() override { BeginAnotherLife(); }

protected:
    /// For instances that serve again, as soldiers do: whoever remembers the former one finds him gone.
    void BeginAnotherLife();

private:
    friend class ObserverRef;
    struct Life : engine::Shared {
        Observer* who;
    };
    mutable std::shared_ptr<Life> m_Life;
};

/// Remembers an observer without keeping it alive. Two are equal when they name the same one in the same life, so a
/// gone one differs from all others. It travels in a `Value`.
class ObserverRef {
public:
    ObserverRef() = default;
    ObserverRef(std::nullptr_t) {}
    ObserverRef(const Observer* who);
    /// Empty when the value holds no observer.
    explicit ObserverRef(const engine::Value& value)
        : m_Life(value.Is<Observer::Life>() ? value.As<Observer::Life>() : nullptr) {}
    operator engine::Value() const { return engine::Value(m_Life); }

    /// Null when there is none, or it is gone.
    Observer* Get() const { return m_Life ? m_Life->who : nullptr; }
    /// The same when it is a `Poker`, a `Soldier` …, else null.
    template <class T>
    T* As() const {
        return engine::CastTo<T>(Get());
    }
    explicit operator bool() const { return Get(); }
    Observer* operator->() const { return Get(); }
    Observer& operator*() const { return *Get(); }

    friend bool operator==(const ObserverRef& a, const ObserverRef& b) { return a.m_Life == b.m_Life; }

private:
    friend struct std::hash<ObserverRef>;

    std::shared_ptr<Observer::Life> m_Life;
};

}  // namespace game

template <>
struct std::hash<game::ObserverRef> {
    std::size_t operator()(const game::ObserverRef& ref) const { return std::hash<void*>()(ref.m_Life.get()); }
};
