#pragma once

#include "engine/core/Value.h"

namespace game {

/// What the map, `EUIFormId::UIRouteChoiceForm`, is opened with.
class RouteChoiceData : public engine::Shared {
public:
    /// The player only looks at the way on which he is.
    bool IsInBattle = false;
};

}  // namespace game
