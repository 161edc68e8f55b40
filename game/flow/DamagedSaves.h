#pragma once

namespace game {

/// Saved values that turned out to be damaged. They are set aside and the game begins anew without them, which the
/// player has to know.
struct DamagedSaves {
    /// In a dialog that names all that was lost since the last time; none when nothing was. Needs the tables.
    static void Tell();
};

}  // namespace game
