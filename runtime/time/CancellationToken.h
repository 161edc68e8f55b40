#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>

#include "engine/core/Flow.h"

namespace runtime {

/// Ends waits of the timer service before their time: it holds the actions that do so and fires once, for good.
///
/// It belongs to the timers alone; the waits of flows have `engine::CancelToken`. Share it by `std::make_shared`.
class CancellationToken : public std::enable_shared_from_this<CancellationToken> {
public:
    using Action = std::function<void()>;

    /// Holds the action until the token fires. The returned key removes it again; a token that has fired keeps
    /// nothing and returns 0.
    int Add(Action callback);
    void Remove(int key) { m_Actions.erase(key); }

    /// Fires the token if it holds actions. Without any it stays usable.
    void Cancel();
    /// Fires the token. An action that fails is logged, and those behind it are not called.
    void Invoke();
    bool HasFired() const { return m_Fired; }

    /// Fires the token after that many milliseconds, unless it holds no action at the time of this call.
    engine::Task<> CancelAfter(std::int64_t afterTimeCancel);

private:
    std::map<int, Action> m_Actions;
    int m_LastKey = 0;
    bool m_Fired = false;
};

}  // namespace runtime
