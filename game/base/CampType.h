#pragma once

#include "engine/data/Enum.h"

namespace game {

/// The side of whoever takes part. Several rules treat every side other than the player's as the enemy's. The names are
/// part of keys and saved records.
ENUM(CampType, None, Player, Enemy, Npc);

}  // namespace game
