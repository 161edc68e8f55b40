#pragma once

#include "engine/scene/Component.h"

namespace runtime {

/// An area of the stage, from the stage's lower edge to the upper edge of the screen and as wide as that. What is
/// anchored in it, such as curtains, holds on to the screen's edges whatever its shape.
class StageFrame : public engine::Component {
public:
    void Enabled() override;
    void Disabled() override;

private:
    void Fit();
};

}  // namespace runtime
