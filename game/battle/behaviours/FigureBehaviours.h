#pragma once

#include "engine/scene/Object.h"
#include "game/battle/stage/CustomEntityLogicBase.h"

namespace game {

/// What soldiers and heroes can do on the stage: walk, strike, be struck, fade, have effects.
struct FigureBehaviours {
    static void AddTo(CustomEntityLogicBase& who);
    /// What moves when he does: the figure that he has, or another one from now on. Null changes nothing.
    static void Use(CustomEntityLogicBase& who, const engine::Object* figure);
};

}  // namespace game
