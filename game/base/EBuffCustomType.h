#pragma once

#include "engine/data/Enum.h"

namespace game {

/// What a buff is shown as when it acts.
ENUM(EBuffCustomType, Default, Damage, Health, Coin, AttackStrength, AttackDown);

}  // namespace game
