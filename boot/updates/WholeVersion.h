#pragma once

#include "engine/core/Flow.h"

namespace boot {

/// The last version that the game has stood on: tables, assets and modules of one version, since they name each other.
///
/// "WholeVersion.json" holds its version lists. A newer one takes its place in one write, once the player has seen the
/// main menu with it, and no file is ever replaced by another version of it. So an update that is cancelled or fails
/// changes nothing, a start without a connection finds the last whole version as it was, and so does a start after an
/// update that the game can't read.
class WholeVersion {
public:
    /// Puts it in force. When there is none for this program, or one of its files is missing or damaged, that is what
    /// came with the program.
    static engine::Task<> Use();

    // The way of a newer version, which is in force already. Anything else in force isn't touched by these.
    /// All of its files are there, and the game is about to go on with them, to the main menu.
    static void Try();
    /// It has come to where it waits for the player: when he goes no further, nobody can hold that against the version.
    /// True when it has to be tried again once he does.
    static bool Rest();
    /// The main menu stands: keeps it, and deletes the files that it doesn't need.
    static void Keep();
    /// The game can't start on it. False when it is none of these.
    static bool GiveUp();
    /// Whether that is so, or whether several starts haven't come to the menu, for whatever reason.
    static bool IsGivenUp();
};

}  // namespace boot
