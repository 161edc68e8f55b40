#pragma once

#include "game/data/records/PersistenceData.h"

namespace game {

/// Another player's run becomes rows of tables, names of files and texts on the screen. This is the one place that
/// decides what it may hold, wherever it comes from.
///
/// Throws `engine::Error`, naming the place, at what no game ever sends: numbers and lists beyond all measure, marks
/// that texts and paths give a meaning to, merged cards in somebody else's numbers, a hero whom nobody knows. What
/// another version of the game may have more than this one is left out, with one line in the log.
void CheckSnapshot(PvpEnemyPersistenceData& enemy);

}  // namespace game
