/*
 * Reuses an object's children by position: all are hidden first, then the wanted number is shown
 * again.
 */
#include "ui/toolkit/lists/SpawnChildren.h"

namespace toolkit {

void HideAllChildren(engine::Object& parent) {
    for (std::size_t i = 0; i < parent.Children().size(); ++i) parent.Children()[i]->SetActive(false);
}

void SpawnChildren(engine::Object& parent, const engine::Template& prefab, int count,
                   const std::function<void(int index, engine::Object& child)>& onSpawn) {
    HideAllChildren(parent);
    for (int i = 0; i < count; ++i) {
        // Asked in each round, since a child made here counts from then on: with 2 children and a
        // count of 3, only index 2 makes one.
        const bool exists = i < static_cast<int>(parent.Children().size());
        engine::Object& child = exists ? *parent.Children()[i] : prefab.Make(&parent);
        child.SetActive(true);
        if (onSpawn) onSpawn(i, child);
    }
}

}  // namespace toolkit
