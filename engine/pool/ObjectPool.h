#pragma once

#include <concepts>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Reference.h"

namespace engine {

/// Something costly that a pool keeps for its next user: an instance, a texture, a collection. The target is what users
/// get to see, the name is what they ask for.
class PooledObject : public Reference {
public:
    const std::string& Name() const { return m_Name; }
    const Value& Target() const { return m_Target; }

    /// Frees the target. Afterwards the record is cleared and may serve for another one.
    virtual void Release(bool isShutdown) = 0;
    void Clear() override {
        m_Name.clear();
        m_Target = {};
    }

protected:
    void Initialize(std::string name, Value target) {
        m_Name = std::move(name);
        m_Target = std::move(target);
    }

private:
    std::string m_Name;
    Value m_Target;
};

/// What a pool keeps, and how long. Seconds are unscaled.
struct PoolSettings {
    float autoReleaseInterval = 60;
    int capacity = 16;
    float expireTime = 60;
    int priority = 0;  ///< pools of lower priority are emptied first
};

/// Keeps objects between their users. Made by `ObjectPoolComponent`, which owns it.
///
/// Every `autoReleaseInterval` it frees the objects that nobody uses and that have lain idle longer than `expireTime`,
/// and those beyond the capacity, the longest idle first. Objects in use are never freed before the end. One whose
/// target somebody has destroyed is nobody's any more: it is not given out, and goes with the next that are freed.
class ObjectPoolBase {
public:
    PoolSettings settings;

    ObjectPoolBase(std::string name, bool shared, const PoolSettings& settings);
    virtual ~ObjectPoolBase() { Shutdown(); }
    ObjectPoolBase(const ObjectPoolBase&) = delete;

    const std::string& Name() const { return m_Name; }
    int Count() const { return static_cast<int>(m_Entries.size()); }
    /// Uses of all objects together.
    int UseCount() const;

    /// Whether `Spawn` would give one.
    bool CanSpawn(const std::string& name) const;
    /// Ends one use of the object with that target. Throws when the pool has none, or none in use.
    void Unspawn(const Value& target);
    void Unspawn(const PooledObject& object);
    /// Frees everything that nobody uses.
    void ReleaseAllUnused();
    /// Frees what has lain idle for too long, if it is time to look. The result: seconds until the next time.
    float Tidy();
    void Shutdown();

protected:
    void Register(std::shared_ptr<PooledObject> object, bool inUse);
    std::shared_ptr<PooledObject> Spawn(const std::string& name);

private:
    struct Entry {
        std::shared_ptr<PooledObject> object;
        int uses;
        double idleSince;
    };

    /// Whether that object may be given out under that name.
    bool Serves(const Entry& entry, const std::string& name) const;
    void EndUse(std::vector<Entry>::iterator found);
    template <class Choice>
    void ReleaseWhere(Choice&& goes);
    void Release(std::vector<Entry> entries, bool isShutdown);

    std::string m_Name;
    bool m_Shared;

    std::vector<Entry> m_Entries;  // the longest idle first
    double m_Tidied;               // when it looked last
};

template <std::derived_from<PooledObject> T>
class ObjectPool : public ObjectPoolBase {
public:
    using ObjectPoolBase::ObjectPoolBase;

    void Register(std::shared_ptr<T> object, bool inUse) { ObjectPoolBase::Register(std::move(object), inUse); }
    /// The object of that name for one more use, or null: a single-spawn pool gives only what is free.
    std::shared_ptr<T> Spawn(const std::string& name) {
        return std::static_pointer_cast<T>(ObjectPoolBase::Spawn(name));
    }
};

}  // namespace engine
