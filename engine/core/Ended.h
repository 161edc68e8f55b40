#pragma once

#include "engine/core/Flow.h"

namespace engine {

/// A flow that is over. What often has nothing to wait for returns it instead of beginning a flow that ends at once.
inline Task<> Ended() {
    static const Task<> ended = []() -> Task<> { co_return; }();
    return ended;
}
/// The same with a result: `Ended<true>()`.
template <auto Result>
Task<decltype(Result)> Ended() {
    static const Task<decltype(Result)> ended = []() -> Task<decltype(Result)> { co_return Result; }();
    return ended;
}

}  // namespace engine
