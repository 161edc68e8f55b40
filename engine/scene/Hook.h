#pragma once

#include <exception>
#include <string>

#include "engine/core/Log.h"
#include "engine/scene/Component.h"

namespace engine {

/// Calls a hook of a component; its error is logged and stays with it.
template <class Method>
void RunHook(Component& component, Method method) {
    try {
        (component.*method)();
    } catch (const std::exception& why) {
        Log::Write(LogLevel::Error, std::string("An error in a component's hook: ") + why.what());
    }
}

}  // namespace engine
