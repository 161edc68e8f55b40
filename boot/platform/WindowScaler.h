#pragma once

#include "engine/scene/Component.h"

namespace boot {

/// The smallest size of the window.
class WindowScaler : public engine::Component {
public:
    static inline int MinWidth = 1920;
    static inline int MinHeight = 1080;
};

}  // namespace boot
