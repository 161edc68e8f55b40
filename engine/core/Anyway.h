#pragma once

#include "engine/core/Flow.h"
#include "engine/core/Log.h"

namespace engine {

/// Waits for the end of a step that must hold nobody up: when it fails, that is logged, and whoever waits goes on.
template <class T>
Task<> Anyway(Task<T> step) {
    try {
        co_await step;
    } catch (const Cancelled&) {
        throw;
    } catch (...) {
        Log::Failure("A step failed, and what follows it begins");
    }
}

}  // namespace engine
