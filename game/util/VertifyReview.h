#pragma once

#include "engine/scene/Object.h"
#include "game/util/ConfigBranches.h"

namespace game {

/// On objects that the store shouldn't see when it looks at the game: its build hides them.
class VertifyReview : public engine::Component {
public:
    void Enabled() override { Owner().SetActive(!MacroDefine::IsVertifyVersion()); }
};
/// On objects that every build shows. They do so by themselves; layouts only say that it is meant.
class NonVertifyReview : public engine::Component {};

}  // namespace game
