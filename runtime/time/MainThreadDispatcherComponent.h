#pragma once

#include <atomic>
#include <exception>
#include <functional>
#include <memory>
#include <type_traits>
#include <utility>

#include "engine/core/Flow.h"
#include "engine/scene/Component.h"

namespace runtime {

/// Hands work from any thread to the main thread: the only place where another thread may meet the game.
///
/// There is one queue for the whole program. The component empties it in its step, first in, first out; what running
/// work queues still runs in the same step. Work queued while there is no dispatcher waits for the next one.
/// An error in queued work is logged and holds up nothing else.
class MainThreadDispatcherComponent : public engine::FrameworkComponent {
public:
    /// What became of queued work. Any thread may hold it; only flows of the main thread await it.
    class Result {
    public:
        bool Done() const { return m_State->done; }
        /// Ends when the work has run, with the work's error if it had one.
        engine::Task<> Wait() const { return Finished(m_State); }
        auto operator co_await() const { return Wait().operator co_await(); }

    private:
        friend class MainThreadDispatcherComponent;
        struct State {
            std::atomic<bool> done = false;
            std::exception_ptr error;
        };
        static engine::Task<> Finished(std::shared_ptr<State> state);

        std::shared_ptr<State> m_State = std::make_shared<State>();
    };

    static bool Exists();
    /// Throws when there is none.
    static MainThreadDispatcherComponent& Instance();

    /// Runs an action in the next step. A function that returns a `Task<>` starts a flow that ends with the dispatcher.
    template <class Work>
    void Enqueue(Work work) {
        if constexpr (std::is_void_v<std::invoke_result_t<Work&>>) {
            Push(std::move(work));
        } else {
            Push([work = std::move(work)]() mutable { engine::Detach(work()); });
        }
    }
    Result EnqueueAsync(std::function<void()> action);

    void Created() override;
    void Step() override;

private:
    static void Push(std::function<void()> action);
};

}  // namespace runtime
