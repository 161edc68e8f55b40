#pragma once

#include "engine/core/Flow.h"

namespace engine {

/// To await the end of a step that must hold nobody up: its error is logged, and whoever waits goes on.
///
///     co_await Anyway(table.Clear());
template <class T>
class Anyway : public flow::OutcomeWait<T> {
public:
    explicit Anyway(const Task<T>& step) : flow::OutcomeWait<T>(step.operator co_await().outcome, {}) {}

    /// The error stays where nobody has asked for it, and is logged with the flow's end.
    void await_resume() const {
        this->ThrowIfCancelled();
        if (this->outcome->cancelled) throw Cancelled{};
    }
};

}  // namespace engine
