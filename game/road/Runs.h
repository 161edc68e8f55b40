#pragma once

#include "game/road/Deal.h"
#include "game/util/LootRolls.h"

/// How runs begin and end, on the road and in the duel mode.
namespace game::Runs {

/// A hero sets out, as difficult as that. The run before is forgotten. `NotNow` while he is locked.
Deal Start(int heroId, int level);

/// What a run has left to its hero.
struct Lessons {
    int Exp = 0;     ///< that he had before
    int Gained = 0;  ///< in this run
    /// All that is in the packs which his level opens now.
    Util::Items Opened = {};
};
/// The run is over: he has learned from it, and it is gone.
Lessons End();

// The duel mode
void StartDuels(int heroId);
/// Whatever run was under way doesn't count.
void ForgetDuels();
/// The run is over and gone. The result is by how many cups the player has more, or less.
int EndDuels();

}  // namespace game::Runs
