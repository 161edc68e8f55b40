#pragma once

#include "engine/core/Flow.h"
#include "game/battle/behaviours/AbstractBehaviourBase.h"

namespace game {

/// Walks or jumps an entity to a point of the world.
class MoveToPointBehaviour : public AbstractBehaviourBase {
public:
    engine::Task<> MoveTo(engine::Vector3 desPos, float duration);
    /// Takes a fifth longer than `duration`.
    engine::Task<> JumpTo(engine::Vector3 desPos, float duration);
    /// With the running pose on the way. An entity that has no animations stays where it is.
    engine::Task<> MoveToWithAnimation(engine::Vector3 desPos, float duration, bool isJump);
};

}  // namespace game
