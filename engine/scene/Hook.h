#pragma once

#include "engine/core/Log.h"
#include "engine/scene/Component.h"

namespace engine {

/// Calls a hook of a component; its error is logged and stays with it.
template <class Method>
void RunHook(Component& component, Method method) {
    try {
        (component.*method)();
    } catch (...) {
        Log::Failure("An error in a component's hook");
    }
}

}  // namespace engine
