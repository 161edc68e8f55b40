#pragma once

#include "engine/data/Enum.h"

namespace game {

/// From which table a skill comes. Saves hold the numbers.
ENUM(SkillConfigType, MonsterSkill = 1, GameSkill);

}  // namespace game
