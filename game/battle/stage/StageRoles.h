#pragma once

#include <functional>
#include <string>

#include "engine/scene/Object.h"
#include "game/battle/stage/CampType.h"

namespace game {

class Observer;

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
    /// Shows a tip of a title and a text, by their keys, over something on the stage; hides it again.
    std::function<void(engine::Object& over, const std::string& title, const std::string& text, float offset)> showTip;
    std::function<void()> hideTip;
    /// Hangs a tip of a title and a text, by their keys, on an element of a figure's panel.
    std::function<void(engine::Object& element, const std::string& title, const std::string& text,
                       engine::Object& panel)>
        attachTip;
    /// The same with all that is to be told of a soldier or a hero, each time as he is then.
    std::function<void(Observer& who, engine::Object& element)> attachObserverTip;
};
StageNeighbours& TheNeighbours();

}  // namespace game
