#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/Error.h"
#include "engine/pool/ObjectPool.h"
#include "engine/scene/Component.h"

namespace engine {

/// Owns the object pools and lets them tidy up. A pool stays valid until the program ends.
class ObjectPoolComponent : public FrameworkComponent {
public:
    /// One user for each object at a time.
    template <class T>
    ObjectPool<T>& CreateSingleSpawn(std::string name, const PoolSettings& settings = {}) {
        return Create<T>(std::move(name), false, settings);
    }
    /// One object serves many users, who are counted.
    template <class T>
    ObjectPool<T>& CreateMultiSpawn(std::string name, const PoolSettings& settings = {}) {
        return Create<T>(std::move(name), true, settings);
    }
    /// Frees, in all pools, everything that nobody uses.
    void ReleaseAllUnused();

    void Step() override;
    void Destroyed() override;

private:
    template <class T>
    ObjectPool<T>& Create(std::string name, bool shared, const PoolSettings& settings) {
        for (const auto& pool : m_Pools) {
            if (pool->Name() == name) throw InvalidOperation("There is already a pool named " + name);
        }
        auto made = std::make_unique<ObjectPool<T>>(std::move(name), shared, settings);
        ObjectPool<T>& pool = *made;
        m_Pools.push_back(std::move(made));
        SetIdle(false);
        return pool;
    }

    std::vector<std::unique_ptr<ObjectPoolBase>> m_Pools;
};

}  // namespace engine
