#pragma once

#include "engine/core/Flow.h"
#include "game/base/CampType.h"

namespace game {

class CustomEntityLogicBase;

/// The great glasses behind both heroes, as the steps of a duel need them. Where a hero has none, those steps take no
/// time.
struct Phantoms {
    /// A cycle begins.
    static engine::Task<> Birth();
    /// They take the size of the points.
    static engine::Task<> ShowPoints();
    /// The points are compared: they clash, or a side that has too many loses its glass.
    static engine::Task<> Compare();
    /// That side's glass strikes; goes on when it lands. False when it lacks the parts for that.
    static engine::Task<bool> Strike(CampType side, CustomEntityLogicBase* target);
    static void Hide();
};

}  // namespace game
