#pragma once

#include <coroutine>
#include <cstddef>
#include <cstdint>
#include <exception>
#include <functional>
#include <memory>
#include <new>
#include <optional>
#include <type_traits>
#include <utility>
#include <vector>

#ifdef __SANITIZE_ADDRESS__
#include <sanitizer/asan_interface.h>
#endif

#include "engine/core/Alarm.h"
#include "engine/core/Clock.h"
#include "engine/core/Error.h"
#include "engine/core/Held.h"
#include "engine/core/Link.h"
#include "engine/core/Scope.h"

/// Flows: long operations written as plain functions that return `Task<T>` and wait with `co_await`.
///
/// - A flow starts inside the call and runs to its first real wait. Awaiting something that has ended takes no frame.
/// - What completes a wait resumes the waiter there and then, before the completing code goes on.
/// - An error reaches whoever awaits the flow. Nobody does: it is logged, and ends that flow alone.
/// - Letting go of a Task lets the flow run on; say `Detach(...)` where that is meant. To end it, end its `Scope`.
///
/// This compiler destroys temporaries twice when one statement holds `co_await` and also makes a capturing lambda, a
/// braced value without a constructor or a `?:` of class type, or says `throw` or `new`. Name such values first and
/// move them in. Name results before a condition asks for them, too: `if (co_await Ask())` crashes,
/// `if (const bool yes = co_await Ask())` doesn't.
/// Parameters of flows go by value, or refer to what surely lives longer.

namespace engine {

template <class T = void>
class Task;
class CancelToken;

namespace flow {

struct Promise;
struct ScopeState;

struct InQueue;  // among the waits for one thing: a flow, a source, the frame loop
struct InToken;  // among the waits that carry one token
struct InScope;  // among the flows of one scope

/// One place where a flow stands still. It lives in the flow's frame, so it leaves every list when the flow ends.
struct Wait : Link<InQueue>, Link<InToken> {
    Wait() = default;
    explicit Wait(const CancelToken& token);
    virtual ~Wait() = default;

    /// The flow that it waits for, if it waits for one.
    virtual Promise* Producer() const { return nullptr; }
    void ThrowIfCancelled() const {
        if (cancelled) throw Cancelled{};
    }

    Promise* flow = nullptr;
    bool cancelled = false;
};

/// What becomes of a flow or a source: shared by all who may ask, until the last of them lets go.
struct Outcome : Counted {
    ~Outcome() override {
        if (error && !seen && !cancelled) LogError();
    }
    /// A flow's is the beginning of a larger piece of memory.
    static void operator delete(void* memory) { ::operator delete(memory); }

    /// Marks it as ended and resumes those who wait, in the order in which they came. The caller must hold it.
    void Finish();
    void FailWith(std::exception_ptr why);
    void LogError() const;

    bool done = false;
    bool finishing = false;
    bool cancelled = false;
    bool seen = false;
    std::exception_ptr error;
    Promise* producer = nullptr;
    Link<InQueue> waits;
};

template <class T>
struct OutcomeOf : Outcome {
    std::optional<T> value;

    /// The last one who can ask for the value gets it without a copy.
    T Take() {
        seen = true;
        if (error) std::rethrow_exception(error);
        if constexpr (std::is_copy_constructible_v<T>) {
            if (holders > (finishing ? 2 : 1)) return *value;
        }
        return std::move(*value);
    }
};

template <>
struct OutcomeOf<void> : Outcome {
    void Take() {
        seen = true;
        if (error) std::rethrow_exception(error);
    }
};

/// The part of a flow's frame that the engine knows.
struct Promise : Link<InScope> {
    Promise(std::coroutine_handle<> frame, Outcome* outcome);
    ~Promise();

    std::coroutine_handle<> frame;
    Outcome* outcome;
    Held<ScopeState> scope;
    Wait* wait = nullptr;  // none while it runs

    std::suspend_never initial_suspend() noexcept { return {}; }
    void unhandled_exception() { outcome->FailWith(std::current_exception()); }

    struct End {
        bool await_ready() noexcept { return false; }
        template <class P>
        void await_suspend(std::coroutine_handle<P> frame) noexcept {
            Promise::Close(frame.promise());
        }
        void await_resume() noexcept {}
    };
    End final_suspend() noexcept { return {}; }

    /// Frees the frame, then tells those who wait.
    static void Close(Promise& promise) noexcept;
    /// The flow stands at this wait. It may end right here, when its scope has ended.
    static void Suspend(Promise& promise, Wait& wait);
    /// Lets a flow go on, or ends it when its scope has ended. It may be gone afterwards.
    static void Resume(Promise& promise);
    /// Ends a waiting flow: its locals are destroyed, those who await it get `Cancelled`.
    static void Abandon(Promise& promise);
};

/// A flow's frame stands behind its outcome, in one piece of memory that lasts as long as the outcome.
template <class T>
struct PromiseWith : Promise {
    explicit PromiseWith(std::coroutine_handle<> frame) : Promise(frame, OutcomeOfFrame(frame.address())) {}
    Task<T> get_return_object() { return Task<T>(static_cast<OutcomeOf<T>*>(outcome)); }

    static void* operator new(std::size_t size) {
        void* const memory = ::operator new(Before + size);
        (new (memory) OutcomeOf<T>)->Hold();
        return static_cast<std::byte*>(memory) + Before;
    }
    static void operator delete(void* frame, std::size_t size) {
#ifdef __SANITIZE_ADDRESS__
        __asan_poison_memory_region(frame, size);  // nobody may look at a local now, though the memory lasts
#endif
        OutcomeOfFrame(frame)->LetGo();
    }

private:
    static constexpr std::size_t Unit = __STDCPP_DEFAULT_NEW_ALIGNMENT__;
    static constexpr std::size_t Before = (sizeof(OutcomeOf<T>) + Unit - 1) / Unit * Unit;
    static OutcomeOf<T>* OutcomeOfFrame(void* frame) {
        return reinterpret_cast<OutcomeOf<T>*>(static_cast<std::byte*>(frame) - Before);
    }
};

template <class T>
struct PromiseOf : PromiseWith<T> {
    PromiseOf() : PromiseWith<T>(std::coroutine_handle<PromiseOf>::from_promise(*this)) {}
    template <class From>
    void return_value(From&& value) {
        static_cast<OutcomeOf<T>*>(this->outcome)->value.emplace(std::forward<From>(value));
    }
};

template <>
struct PromiseOf<void> : PromiseWith<void> {
    PromiseOf() : PromiseWith(std::coroutine_handle<PromiseOf>::from_promise(*this)) {}
    void return_void() {}
};

/// Waits for a flow or a source.
template <class T>
struct OutcomeWait : Wait {
    OutcomeWait(Held<OutcomeOf<T>> outcome, const CancelToken& token) : Wait(token), outcome(std::move(outcome)) {}
    ~OutcomeWait() override { Link<InQueue>::Unlink(); }  // before the outcome may go
    Promise* Producer() const override { return outcome->producer; }

    bool await_ready() const { return outcome->done || cancelled; }
    template <class P>
    void await_suspend(std::coroutine_handle<P> frame) {
        Link<InQueue>::PutBefore(outcome->waits);
        Promise::Suspend(frame.promise(), *this);
    }
    T await_resume() {
        ThrowIfCancelled();
        return outcome->Take();
    }

    Held<OutcomeOf<T>> outcome;
};

}  // namespace flow

/// Ends single waits: whoever passed its token to a wait gets `Cancelled` there when the source fires. What that wait
/// was waiting for runs on.
class CancelToken {
public:
    CancelToken() = default;
    bool Fired() const;

private:
    friend class CancelSource;
    friend struct flow::Wait;
    struct State;
    void Mark(flow::Wait& wait) const;
    std::shared_ptr<State> m_State;
};

inline flow::Wait::Wait(const CancelToken& token) {
    if (token.m_State) token.Mark(*this);
}

class CancelSource {
public:
    CancelSource();
    /// Ends the waits that carry the token, in the order in which they began. Later waits with it end at once.
    void Fire();
    bool Fired() const { return m_Token.Fired(); }
    CancelToken Token() const { return m_Token; }

private:
    CancelToken m_Token;
};

/// A started flow, or the promise of a `Source`. Copies name the same flow; any number of others may await it.
template <class T>
class [[nodiscard]] Task {
public:
    using promise_type = flow::PromiseOf<T>;

    Task() = default;
    explicit Task(flow::OutcomeOf<T>* outcome) : m_Outcome(outcome) {}

    /// False for a Task that was never given a flow.
    explicit operator bool() const { return bool(m_Outcome); }
    bool Done() const { return m_Outcome && m_Outcome->done; }
    bool Failed() const { return Done() && m_Outcome->error; }
    /// The result of a flow that has ended; throws its error.
    T Result() const {
        const Task stays = *this;
        return m_Outcome->Take();
    }

    flow::OutcomeWait<T> operator co_await() const& { return flow::OutcomeWait<T>(m_Outcome, {}); }
    flow::OutcomeWait<T> operator co_await() && { return flow::OutcomeWait<T>(std::move(m_Outcome), {}); }
    /// Awaits it only until the token fires.
    flow::OutcomeWait<T> Until(const CancelToken& token) const { return flow::OutcomeWait<T>(m_Outcome, token); }

private:
    Held<flow::OutcomeOf<T>> m_Outcome;
};

/// Lets a flow run on by itself. Its error, if it ends with one, is logged.
template <class T>
void Detach(Task<T>&&) {}

/// Turns a callback into something to await: one side completes it, the other awaits `Wait()`.
template <class T = void>
class Source {
public:
    Source() = default;
    Source(const Source& other) = default;  // and no moves: every source has something to complete
    Source& operator=(const Source& other) = default;

    bool Done() const { return m_Outcome->done; }

    /// Resumes the waiters inside this call. False, and without effect, when it has been completed before.
    template <class... From>
    bool Complete(From&&... value) {
        if (m_Outcome->done) return false;
        if constexpr (!std::is_void_v<T>) m_Outcome->value.emplace(std::forward<From>(value)...);
        Finish();
        return true;
    }
    bool Fail(std::exception_ptr why) {
        if (m_Outcome->done) return false;
        m_Outcome->FailWith(std::move(why));
        Finish();
        return true;
    }
    bool Fail(const Error& why) { return Fail(std::make_exception_ptr(why)); }
    /// Ends the waiters as if their scope had been left.
    bool Cancel() { return Fail(std::make_exception_ptr(Cancelled{})); }

    Task<T> Wait() const { return Task<T>(m_Outcome.Get()); }

private:
    /// The source may be gone afterwards.
    void Finish() const {
        const auto outcome = m_Outcome;
        outcome->Finish();
    }

    Held<flow::OutcomeOf<T>> m_Outcome{new flow::OutcomeOf<T>};
};

namespace flow {

/// A wait that the frame loop ends, in a later frame than the one in which it began. Until the time is over that it
/// waits for, if any, no frame looks at it.
struct FrameWait : Wait {
    FrameWait(bool waits, TimeKind kind, Clock::Nanoseconds due, const CancelToken& token);
    FrameWait(std::function<bool()> condition, const CancelToken& token);

    bool await_ready() const { return cancelled || !waits; }
    template <class P>
    void await_suspend(std::coroutine_handle<P> frame) {
        Enter();
        Promise::Suspend(frame.promise(), *this);
    }
    void await_resume() const {
        ThrowIfCancelled();
        if (error) std::rethrow_exception(error);
    }
    void Enter();
    void Queue();
    bool Holds();

    bool waits = true;  // a delay of nothing takes no frame
    TimeKind kind = TimeKind::Game;
    Clock::Nanoseconds due = 0;
    std::int64_t begun = 0;
    Alarm over{[this] { Queue(); }};
    std::function<bool()> condition;
    std::exception_ptr error;  // of the condition
};

/// The clock by which flows wait, from now on.
void UseClock(Clock* clock);
/// Step 5 of a frame: resumes the flows whose waits are due, in the order in which those began.
void ResumeDue();

}  // namespace flow

/// Goes on in the next frame.
flow::FrameWait NextFrame(const CancelToken& token = {});
/// Goes on in the first later frame in which that much time has passed; 0 or less is no wait.
flow::FrameWait Delay(std::int64_t milliseconds, TimeKind kind = TimeKind::Game, const CancelToken& token = {});
/// Goes on in the first later frame in which the condition holds. It is asked once a frame, and only looks.
flow::FrameWait Until(std::function<bool()> condition, const CancelToken& token = {});

/// Waits until all have ended, then fails with the error of the first in the list that failed.
Task<> AllEnd(std::vector<Task<>> tasks);
Task<> AllEnd(Task<> one, Task<> other);
/// Waits until all have ended, or fails as soon as one of them does.
Task<> AllOrFirstError(std::vector<Task<>> tasks);

}  // namespace engine
