/*
 * Collects closures from other threads in one queue guarded by a mutex and runs them in the
 * component's step. Pushing also raises an atomic flag, which Created has the application watch so
 * that an idle component gets going again. Step takes one action at a time and runs it with the
 * lock released. EnqueueAsync wraps its action so that the outcome lands in a state shared with
 * the returned Result.
 */
#include "runtime/time/MainThreadDispatcherComponent.h"

#include <deque>
#include <mutex>

#include "engine/core/Application.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"

namespace runtime {

namespace {

struct ExecutionQueue {
    std::mutex lock;
    std::deque<std::function<void()>> actions;
    std::atomic<bool> hasSome = false;

    static ExecutionQueue& The() {
        static ExecutionQueue queue;
        return queue;
    }

    /// Empty when there is nothing left.
    std::function<void()> Take() {
        const std::lock_guard guard(lock);
        if (actions.empty()) return {};
        std::function<void()> first = std::move(actions.front());
        actions.pop_front();
        // Set under the same lock as in Push, so the flag can't say "empty" over an action that
        // was just added.
        hasSome = !actions.empty();
        return first;
    }
};

engine::Ref<MainThreadDispatcherComponent> TheInstance;

}  // namespace

bool MainThreadDispatcherComponent::Exists() {
    return static_cast<bool>(TheInstance);
}

MainThreadDispatcherComponent& MainThreadDispatcherComponent::Instance() {
    if (!TheInstance) throw engine::Error("There is no main-thread dispatcher: the scene needs one");
    return *TheInstance;
}

void MainThreadDispatcherComponent::Created() {
    if (!TheInstance) TheInstance = this;
    // Other threads can't wake it.
    engine::Application::The().Results().Watch(ExecutionQueue::The().hasSome, [self = engine::Ref(this)] {
        if (self) self->SetIdle(false);
    });
}

void MainThreadDispatcherComponent::Push(std::function<void()> action) {
    ExecutionQueue& queue = ExecutionQueue::The();
    const std::lock_guard guard(queue.lock);
    queue.actions.push_back(std::move(action));
    queue.hasSome = true;
}

MainThreadDispatcherComponent::Result MainThreadDispatcherComponent::EnqueueAsync(std::function<void()> action) {
    Result result;
    // The wrapper catches the error itself, so it reaches whoever awaits the Result and not the
    // log in Step.
    Push([state = result.m_State, action = std::move(action)] {
        try {
            action();
        } catch (...) {
            state->error = std::current_exception();
        }
        // Set last, after success and failure alike: whoever sees it true may read the error.
        state->done = true;
    });
    return result;
}

// Takes the state by value, so the waiting flow keeps it alive after the Result is gone.
engine::Task<> MainThreadDispatcherComponent::Result::Finished(std::shared_ptr<State> state) {
    if (!state->done) {
        std::function<bool()> done = [state] { return state->done.load(); };
        co_await engine::Until(std::move(done));
    }
    if (state->error) std::rethrow_exception(state->error);
}

void MainThreadDispatcherComponent::Step() {
    // Comes before the loop, so that a wake-up during the work isn't undone afterwards.
    SetIdle(true);
    // Not under the lock: work may wait for a thread that queues something itself.
    const engine::Scope::Use inside(WhileAlive());
    while (const auto action = ExecutionQueue::The().Take()) {
        try {
            action();
        } catch (...) {
            engine::Log::Failure("Queued work failed");
        }
    }
}

}  // namespace runtime
