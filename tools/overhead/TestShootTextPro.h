#pragma once

#include "engine/scene/Component.h"

namespace tools {

/// Beside a `ShootText`: the key 1 sends a large text over its own object, the key 2 a plain one.
class TestShootTextPro : public engine::Component {
public:
    void Step() override;
};

}  // namespace tools
