#pragma once

#include <string>

#include "engine/data/Json.h"

namespace tools {

/// All cards of a troupe with their creatures, abilities, triggers, buffs and effects, each in full where it is named:
/// to read a troupe in one piece, or to compare two states of the tables. A row that leads back to itself is written
/// there as its id alone. Rows that are missing say so, and in the log.
///
/// Null when a card's creature is missing.
engine::Json DumpCards(int raceId);

/// The same as a file. False when nothing was written.
bool TestAllCard(int raceId, const std::string& path);

}  // namespace tools
