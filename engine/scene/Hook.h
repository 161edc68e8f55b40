#pragma once

#include "engine/scene/Component.h"

namespace engine {

void LogHookFailure();

/// Calls a hook of a component; its error is logged and stays with it.
inline void RunHook(Component& component, void (Component::*hook)()) {
    try {
        (component.*hook)();
    } catch (...) {
        LogHookFailure();
    }
}

}  // namespace engine
