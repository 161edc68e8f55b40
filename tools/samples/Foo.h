#pragma once

#include "engine/scene/Component.h"

namespace Example {

/// Tells whether something may be dragged: while a button of the mouse is held, begun beside all elements of the
/// screen.
class Foo : public engine::Component {
public:
    int button = 0;  ///< 0 is the left one
    bool canmove = false;

    void Step() override;
};

}  // namespace Example
