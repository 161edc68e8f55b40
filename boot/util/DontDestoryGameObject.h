#pragma once

#include "engine/scene/Object.h"

namespace boot {

/// Keeps its object when the scene changes, by taking it out of the scene.
class DontDestoryGameObject : public engine::Component {
public:
    // Not in Created: the tree must not change while it is being switched on.
    void Started() override { Owner().SetParent(nullptr); }
};

}  // namespace boot
