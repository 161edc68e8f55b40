#pragma once

#include <algorithm>
#include <memory>
#include <vector>

#include "engine/core/Error.h"
#include "engine/ui/Layouts.h"

namespace toolkit {

/// Components made from one template and used again. What it hands out sits on an object of its own, the slot, which
/// goes wherever its component goes; for a component on the slot itself give `isCustomParent`.
template <class T>
class SimplePool {
public:
    SimplePool() = default;
    explicit SimplePool(std::shared_ptr<engine::Template> prefab) : m_Prefab(std::move(prefab)) {}

    void SetPrefab(std::shared_ptr<engine::Template> prefab) { m_Prefab = std::move(prefab); }
    /// In the order in which they were handed out.
    const std::vector<engine::Ref<T>>& Using() const { return m_Using; }

    /// Only a new one is put below `parent`; the caller places those that were used before. Throws without a template.
    T& Get(engine::Object* parent) {
        std::erase_if(m_Pool, [](const auto& item) { return !item; });
        if (m_Pool.empty()) {
            if (!m_Prefab) throw engine::Error("Prefab is null");
            engine::Object& made = m_Prefab->Make(parent);
            T* item = made.template GetInChildren<T>(true);
            if (!item) throw engine::Error("'" + made.Name() + "' has not what its pool is for");
            m_Using.push_back(item);
            return *item;
        }
        const engine::Ref<T> item = m_Pool.back();
        m_Pool.pop_back();
        m_Using.push_back(item);
        return *item;
    }

    /// Takes it back. It stays active; its slot is taken out of the tree around it unless its caller has a place for
    /// it.
    void Release(const engine::Ref<T>& item, bool isCustomParent = false) {
        std::erase(m_Using, item);
        if (!item) return;
        if (!isCustomParent) {
            if (engine::Object* slot = item->Owner().Parent()) slot->SetParent(nullptr);
        }
        if (std::ranges::find(m_Pool, item) == m_Pool.end()) m_Pool.push_back(item);
    }
    void ReturnAllToPool() {
        while (!m_Using.empty()) Release(engine::Ref<T>(m_Using.back()), false);
    }
    /// Destroys those that nobody uses.
    void ReleaseAll() {
        for (const auto& item : std::exchange(m_Pool, {})) {
            if (!item) continue;
            engine::Object* slot = item->Owner().Parent();
            (slot ? *slot : item->Owner()).Destroy();
        }
    }

private:
    std::shared_ptr<engine::Template> m_Prefab;
    std::vector<engine::Ref<T>> m_Pool, m_Using;
};

}  // namespace toolkit
