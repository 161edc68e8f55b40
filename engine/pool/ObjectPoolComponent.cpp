#include "engine/pool/ObjectPoolComponent.h"

#include <algorithm>

namespace engine {

void ObjectPoolComponent::Step() {
    float next = PoolSettings().autoReleaseInterval;
    for (std::size_t i = 0; i < m_Pools.size(); ++i) next = std::min(next, m_Pools[i]->Tidy());
    Sleep(next);
}

void ObjectPoolComponent::ReleaseAllUnused() {
    std::vector<ObjectPoolBase*> pools;
    for (const auto& pool : m_Pools) pools.push_back(pool.get());
    std::ranges::stable_sort(pools, {}, [](const ObjectPoolBase* pool) { return pool->settings.priority; });
    for (ObjectPoolBase* pool : pools) pool->ReleaseAllUnused();
}

void ObjectPoolComponent::Destroyed() {
    for (const auto& pool : m_Pools) pool->Shutdown();
}

}  // namespace engine
