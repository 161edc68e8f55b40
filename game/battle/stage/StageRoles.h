#pragma once

#include <string>

#include "game/base/CampType.h"

namespace game {

// What the pieces of the stage ask of soldiers and heroes, which derive from these.

/// On the entity of a soldier.
struct SoldierRole {
    virtual ~SoldierRole() = default;
    virtual std::string SoldierName() const = 0;
};

/// On the entity of a hero, an enemy or somebody met on the way.
struct CharacterRole {
    virtual ~CharacterRole() = default;
    virtual CampType CharacterCamp() const = 0;
};

}  // namespace game
