#pragma once

#include <functional>
#include <string>

#include "engine/core/Flow.h"
#include "engine/scene/Object.h"
#include "game/battle/stage/CampType.h"

namespace game {

class CustomEntityLogicBase;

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

/// Answers that other parts of the game put here when they have them. Without one, nobody stands behind the heroes, and
/// no tip is shown.
struct StageNeighbours {
    /// Whether that side has a phantom figure.
    std::function<bool(CampType camp)> checkPhantom;
    /// Its figure strikes; false when it lacks the parts for that.
    std::function<engine::Task<bool>(CampType camp, CustomEntityLogicBase* target)> phantomAttack;
    /// Shows a tip of a title and a text, by their keys, over something on the stage; hides it again.
    std::function<void(engine::Object& over, const std::string& title, const std::string& text, float offset)> showTip;
    std::function<void()> hideTip;
    /// Hangs a tip of a title and a text, by their keys, on an element of a figure's panel.
    std::function<void(engine::Object& element, const std::string& title, const std::string& text,
                       engine::Object& panel)>
        attachTip;
};
StageNeighbours& TheNeighbours();

}  // namespace game
