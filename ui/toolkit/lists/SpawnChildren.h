#pragma once

#include <functional>

#include "engine/ui/Layouts.h"

namespace toolkit {

void HideAllChildren(engine::Object& parent);

/// Shows that many children of an object, each given to `onSpawn` with its index. Missing ones are made from the
/// template, those beyond the number are hidden.
void SpawnChildren(engine::Object& parent, const engine::Template& prefab, int count,
                   const std::function<void(int index, engine::Object& child)>& onSpawn = nullptr);

}  // namespace toolkit
