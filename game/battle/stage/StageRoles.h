#pragma once

#include <functional>
#include <string>

#include "engine/scene/Object.h"
#include "game/battle/stage/CampType.h"

namespace game {

// What the pieces of the stage ask of soldiers, heroes and what stands behind them. Those derive from these.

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

/// What the stage asks of the screen, which puts its answers here when it is there. Without one, that part isn't seen.
struct StageNeighbours {
    /// The element on which the screen shows what a side's hero gets.
    std::function<engine::Object*(CampType camp)> placeOnScreen;
    /// The shown points of a side run to that number while the great glasses clash.
    std::function<void(CampType camp, int points, float seconds)> countPoints;
};
StageNeighbours& TheNeighbours();

}  // namespace game
