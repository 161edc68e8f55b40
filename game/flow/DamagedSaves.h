#pragma once

namespace game {

/// Saved values that turned out to be damaged, or that these tables don't know. The game does without them, which the
/// player has to know.
struct DamagedSaves {
    /// In a dialog for each of the two, which names all that was left out since the last time; none when nothing was.
    /// Needs the tables.
    static void Tell();
};

}  // namespace game
