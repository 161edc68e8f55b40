#pragma once

#include <algorithm>
#include <cstddef>

#include "game/data/run/SeededRandomManager.h"
#include "runtime/entry/CustomGameEntry.h"

/// How chance chooses between two cards that are merged. It is the run's own.
namespace game::MergeChance {

inline SeededRandomManager& Source() {
    return runtime::CustomGameEntry::Get<SeededRandomManager>();
}

/// From 0 up to, but never, 1.
inline float Draw() {
    return Source().Range(0.0f, 1.0f);
}
inline bool IsFirst() {
    return Draw() > 0.5f;
}
/// Both included.
inline int Between(int a, int b) {
    return Source().Range(std::min(a, b), std::max(a, b) + 1);
}
/// The list can't be empty.
inline int Index(std::size_t size) {
    return Source().Range(0, static_cast<int>(size));
}

}  // namespace game::MergeChance
