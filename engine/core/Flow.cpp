/*
 * Carries coroutines from one wait to the next and ends them with their scope. A suspended flow is
 * reached through its Wait: Outcome::Finish, ResumeDue and CancelSource::Fire take that out of its
 * lists and call Promise::Resume, which swaps in the flow's scope and lets it run, or abandons it
 * when that scope has ended. The current scope, the clock and the frame queue are shared without a
 * lock, so all calls belong on one thread. Resumed code runs inside the completing call and may
 * destroy the caller's objects, so what is needed afterwards is held first.
 */
#include "engine/core/Flow.h"

#include "engine/core/Log.h"

namespace engine {

namespace flow {

struct InParent;  // among the scopes opened inside one scope

struct ScopeState : Counted, Link<InParent> {
    bool ended = false;
    // Owns nothing. It stays valid because a dying state hands its children its own `around`.
    ScopeState* around = nullptr;
    // Let go with the state, not by End: every flow's promise holds the state too.
    std::vector<std::shared_ptr<void>> kept;
    Link<InScope> flows;  // oldest first
    Link<InParent> scopes;

    /// Once nobody holds it and its flows are over, those inside belong to the one around.
    ~ScopeState() override {
        while (!scopes.Alone()) {
            static_cast<ScopeState*>(scopes.after)->around = around;
            scopes.after->PutBefore(*this);
        }
    }

    // The mark comes first: a nested call then returns at once, and a flow that is running just
    // now is abandoned at its next wait.
    void End() {
        if (ended) return;
        ended = true;
        Link<InParent> next;
        for (Link<InParent>* at = scopes.before; at != &scopes; at = next.before) {
            next.PutBefore(*at);
            Held(static_cast<ScopeState*>(at))->End();
        }
        // Newest first, so that a flow ends before the one that awaits it. A flow that awaits one which runs just now,
        // further up on the stack, is ended by that one's end.
        Link<InScope> place;
        // Say A started B and awaits it, both in this scope. B is newer and is abandoned first;
        // its Finish reaches A, which is abandoned in turn. The older neighbour may thus vanish
        // during the call, so `place` keeps the position.
        for (Link<InScope>* at = flows.before; at != &flows;) {
            auto& promise = static_cast<Promise&>(*at);
            Promise* producer = promise.wait ? promise.wait->Producer() : nullptr;
            if (!promise.wait || (producer && producer->scope->ended)) {
                at = at->before;
                continue;
            }
            place.PutBefore(*at);
            Promise::Abandon(promise);
            at = place.before;
            place.Unlink();
        }
    }
};

namespace {

constinit Held<ScopeState> TheCurrent;

Held<ScopeState>& Current() {
    if (!TheCurrent) TheCurrent = Held(new ScopeState);
    return TheCurrent;
}

Clock* TheClock = nullptr;

/// What the frame loop looks at in each frame, in the order in which it began.
constinit Link<InQueue> TheQueue;

/// Waits are numbered as they begin; from the first of the frame on they aren't looked at before the next one.
constinit std::int64_t TheNextWait = 0, TheFirstOfFrame = 0, TheFrame = 0;

FrameWait& At(Link<InQueue>& place) {
    return static_cast<FrameWait&>(static_cast<Wait&>(place));
}

}  // namespace

void Outcome::LogError() const {
    try {
        std::rethrow_exception(error);
    } catch (...) {
        Log::Failure("A flow ended with an error");
    }
}

// An exception_ptr can't be asked for its type, so it is thrown once to recognise Cancelled, which
// ~Outcome doesn't log.
void Outcome::FailWith(std::exception_ptr why) {
    error = std::move(why);
    try {
        std::rethrow_exception(error);
    } catch (const Cancelled&) {
        cancelled = true;
    } catch (...) {
    }
}

// `finishing` tells Take that the caller's hold counts as well. When a flow ends whose only Task
// was awaited as a temporary, there are two holders, the caller and the wait, and the value is
// moved; a third holder makes it a copy.
void Outcome::Finish() {
    done = finishing = true;
    while (!waits.Alone()) {
        auto* wait = static_cast<Wait*>(waits.after);
        wait->Link<InQueue>::Unlink();
        Promise::Resume(*wait->flow);
    }
    finishing = false;
}

Promise::Promise(std::coroutine_handle<> frame, Outcome* outcome) : frame(frame), outcome(outcome), scope(Current()) {
    outcome->producer = this;
    PutBefore(scope->flows);
}

// Defined here because ScopeState is incomplete in the header.
Promise::~Promise() = default;

// Destroying the frame ends the promise and the frame's own hold on the outcome, so the outcome is
// held beforehand and `promise` isn't touched afterwards. Waiters run only once the flow's locals
// are gone.
void Promise::Close(Promise& promise) noexcept {
    const Held<Outcome> outcome(promise.outcome);
    outcome->producer = nullptr;
    promise.frame.destroy();
    outcome->Finish();
}

void Promise::Abandon(Promise& promise) {
    static const std::exception_ptr cancelled = std::make_exception_ptr(Cancelled{});
    promise.outcome->error = cancelled;
    promise.outcome->cancelled = true;
    Close(promise);
}

void Promise::Suspend(Promise& promise, Wait& wait) {
    wait.flow = &promise;
    promise.wait = &wait;
    if (promise.scope->ended) Abandon(promise);
}

void Promise::Resume(Promise& promise) {
    if (promise.scope->ended) {
        Abandon(promise);
        return;
    }
    if (promise.wait) promise.wait->Link<InToken>::Unlink();
    promise.wait = nullptr;
    // A copy, since the flow may end in resume() and take its promise along. The second swap gives
    // the caller its scope back.
    auto inside = promise.scope;
    std::swap(TheCurrent, inside);
    promise.frame.resume();
    std::swap(TheCurrent, inside);
}

FrameWait::FrameWait(bool waits, TimeKind kind, Clock::Nanoseconds due, const CancelToken& token)
    : Wait(token), waits(waits), kind(kind), due(due) {}

FrameWait::FrameWait(std::function<bool()> condition, const CancelToken& token)
    : Wait(token), condition(std::move(condition)) {}

// The number is taken when the wait begins, not when a delay is over, so a delay keeps its rank
// among older and newer waits. Without a clock, a delay is queued at once.
void FrameWait::Enter() {
    const std::int64_t frame = TheClock ? TheClock->Frame() : 0;
    if (TheFrame != frame) {
        TheFrame = frame;
        TheFirstOfFrame = TheNextWait;
    }
    begun = TheNextWait++;
    if (due > 0 && TheClock) {
        over.Set(*TheClock, kind, due);
    } else {
        Queue();
    }
}

/// Most belong to its end, where the search begins.
void FrameWait::Queue() {
    Link<InQueue>* before = TheQueue.before;
    while (before != &TheQueue && At(*before).begun > begun) before = before->before;
    Link<InQueue>::PutBefore(*before->after);
}

// A condition that throws counts as fulfilled, so that the flow resumes and await_resume throws
// the error there.
bool FrameWait::Holds() {
    try {
        return condition();
    } catch (...) {
        error = std::current_exception();
        return true;
    }
}

void UseClock(Clock* clock) {
    TheClock = clock;
}

void ResumeDue() {
    if (TheQueue.Alone()) return;
    // Say waits 10 and 11 began in the last frame and none in this one: the end is 12. If 10
    // resumes and waits again, it gets number 12 and stays for the next frame.
    const std::int64_t end = TheFrame == TheClock->Frame() ? TheFirstOfFrame : TheNextWait;
    Link<InQueue> place;
    for (Link<InQueue>* at = TheQueue.after; at != &TheQueue && At(*at).begun < end;) {
        FrameWait& wait = At(*at);
        if (wait.condition && !wait.Holds()) {
            at = at->after;
            continue;
        }
        place.PutBefore(*at->after);
        wait.Link<InQueue>::Unlink();
        Promise::Resume(*wait.flow);
        at = place.after;
        place.Unlink();
    }
}

}  // namespace flow

// A scope opened inside an ended one is ended from the start, so its flows get no further than
// their first wait. Only Use makes it current.
Scope::Scope() : m_State(new flow::ScopeState) {
    flow::ScopeState* const around = flow::Current().Get();
    m_State->Link<flow::InParent>::PutBefore(around->scopes);
    m_State->ended = around->ended;
    m_State->around = around;
}

Scope::~Scope() {
    End();
}

Scope::Scope(Scope&& other) noexcept = default;

Scope& Scope::operator=(Scope&& other) noexcept {
    End();
    m_State = std::move(other.m_State);
    return *this;
}

void Scope::End() {
    // The state is held here: the scope itself may be a member of something that its flows destroy.
    if (auto state = m_State) state->End();
}

// Ends nothing: the flows hold the state and run on, and the end of an outer scope still reaches
// them.
void Scope::Release() {
    m_State = {};
}

void Scope::Keep(std::shared_ptr<void> what) {
    if (m_State) m_State->kept.push_back(std::move(what));
}

bool Scope::Ended() const {
    return !m_State || m_State->ended;
}

bool Scope::IsCurrent() const {
    for (const auto* at = flow::Current().Get(); at; at = at->around) {
        if (at == m_State.Get()) return true;
    }
    return false;
}

// m_Before brings the new scope in and leaves with the old one. Uses must end in reverse order.
Scope::Use::Use(const Scope& scope) : m_Before(scope.m_State) {
    std::swap(m_Before, flow::TheCurrent);
}

Scope::Use::~Use() {
    flow::TheCurrent = std::move(m_Before);
}

struct CancelToken::State {
    bool fired = false;
    Link<flow::InToken> waits;
};

bool CancelToken::Fired() const {
    return m_State && m_State->fired;
}

CancelSource::CancelSource() {
    m_Token.m_State = std::make_shared<CancelToken::State>();
}

void CancelSource::Fire() {
    // A resumed flow may destroy this source. As `fired` is set first, waits made meanwhile don't
    // join the list, and the loop ends.
    const auto state = m_Token.m_State;
    state->fired = true;
    while (!state->waits.Alone()) {
        auto* wait = static_cast<flow::Wait*>(state->waits.after);
        wait->Link<flow::InToken>::Unlink();
        wait->Link<flow::InQueue>::Unlink();
        wait->cancelled = true;
        if (wait->flow) flow::Promise::Resume(*wait->flow);  // else it has not begun yet
    }
}

void CancelToken::Mark(flow::Wait& wait) const {
    wait.cancelled = m_State->fired;
    if (!wait.cancelled) wait.Link<flow::InToken>::PutBefore(m_State->waits);
}

flow::FrameWait NextFrame(const CancelToken& token) {
    return flow::FrameWait(true, TimeKind::Real, 0, token);
}

// Time counts from this call, not from the co_await. Thirty frames of 16,666,666 ns make
// 499,999,980 ns: short of 500 ms, but past the due time of 499,999,000 ns.
flow::FrameWait Delay(std::int64_t milliseconds, TimeKind kind, const CancelToken& token) {
    const Clock::Nanoseconds now = flow::TheClock ? flow::TheClock->Now(kind) : 0;
    // A microsecond less, since the lengths of frames are rounded: 500 ms are 30 frames of 1/60 s at any game speed.
    return flow::FrameWait(milliseconds > 0, kind, now + milliseconds * 1'000'000 - 1'000, token);
}

flow::FrameWait Until(std::function<bool()> condition, const CancelToken& token) {
    return flow::FrameWait(std::move(condition), token);
}

namespace {

// The tasks run already, so awaiting them in turn takes as long as the slowest.
Task<> AllOfMany(std::vector<Task<>> tasks) {
    std::exception_ptr first;
    for (const Task<>& task : tasks) {
        try {
            co_await task;
        } catch (...) {
            if (!first) first = std::current_exception();
        }
    }
    if (first) std::rethrow_exception(first);
}

}  // namespace

Task<> AllEnd(std::vector<Task<>> tasks) {
    return tasks.size() == 1 ? tasks.front() : AllOfMany(std::move(tasks));
}

Task<> AllEnd(Task<> one, Task<> other) {
    return AllEnd({std::move(one), std::move(other)});
}

namespace {

// If the second of three fails, the waiter resumes at once. The count still falls to 0, but
// completing `all` again has no effect, and later errors are dropped.
Task<> Count(Task<> task, Source<> all, std::shared_ptr<std::size_t> left) {
    try {
        co_await task;
    } catch (...) {
        all.Fail(std::current_exception());
    }
    if (--*left == 0) all.Complete();
}

}  // namespace

Task<> AllOrFirstError(std::vector<Task<>> tasks) {
    // With no task, nothing would ever complete `all`.
    if (tasks.empty()) co_return;
    Source<> all;
    // Set to the full number before the loop, because a Count whose task is already over runs to
    // its end inside Detach's argument.
    const auto left = std::make_shared<std::size_t>(tasks.size());
    for (const Task<>& task : tasks) Detach(Count(task, all, left));
    co_await all.Wait();
}

}  // namespace engine
