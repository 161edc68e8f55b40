/*
 * Keeps running timers by id, paused ones in a second map, and an index from due time to ids that
 * tells Step what to fire. Step first reports the time left to update callbacks, then collects the
 * ids that are due and runs them. Adding, resuming, changing and repeating go through Schedule,
 * which enters the due time and wakes the component. The awaitable waits are built on the same
 * timers, with a guard object that cleans up when the flow ends.
 */
#include "runtime/time/TimerComponent.h"

#include <fmt/format.h>

#include "engine/core/Application.h"
#include "engine/core/Log.h"

namespace runtime {

namespace {

// The serial is shared by all timer components, so an id from one can't name a timer in another.
int NextId() {
    static int serial = 0;
    return serial++;
}

void NotThere(int id) {
    engine::Log::Print(engine::LogChannel::Error, fmt::format("Timer不存在 ID:{}", id));
}

// Only reports. A timer with a negative time is still added and is due in the next step.
void CheckTime(std::int64_t time) {
    if (time < 0) engine::Log::Print(engine::LogChannel::Error, fmt::format("new once time too small: {}", time));
}

template <class Call, class... Args>
void Guarded(int id, const Call& call, Args... args) {
    try {
        call(args...);
    } catch (...) {
        engine::Log::Failure(fmt::format("The callback of timer {} failed", id));
    }
}

}  // namespace

std::int64_t TimerTimeUtility::Now() {
    return engine::Application::The().Clock().UnixMilliseconds();
}

int TimerComponent::Add(Timer timer) {
    const int id = NextId();
    // Remembered here because the handler may turn empty when its owner goes; m_UpdateTimers must
    // later lose exactly what it gained.
    timer.tellsTime = bool(timer.updateCallBack);
    // Needs the timer's due time, so it comes before the timer is moved into the map.
    Schedule(id, timer);
    m_UpdateTimers += timer.tellsTime;
    m_Timers.emplace(id, std::move(timer));
    return id;
}

int TimerComponent::AddOnceTimer(std::int64_t time, Callback callback, UpdateCallback updateCallBack) {
    CheckTime(time);
    return Add({TimerType::Once, std::move(callback), std::move(updateCallBack), time, TimerTimeUtility::Now(), 1});
}

int TimerComponent::AddRepeatedTimer(std::int64_t time, int repeatCount, Callback callback,
                                     UpdateCallback updateCallback) {
    CheckTime(time);
    return Add({TimerType::Repeated, std::move(callback), std::move(updateCallback), time, TimerTimeUtility::Now(),
                repeatCount});
}

void TimerComponent::AddRepeatedTimer(int& id, std::int64_t time, int repeatCount, Callback callback,
                                      UpdateCallback updateCallback) {
    id = AddRepeatedTimer(time, repeatCount, std::move(callback), std::move(updateCallback));
}

int TimerComponent::AddFrameTimer(Callback callback) {
    // The type Once ends it after one call; the repeat count of 0 matters only to repeated timers.
    return Add({TimerType::Once, std::move(callback), {}, 1, TimerTimeUtility::Now(), 0});
}

/// A flow's hold on its timer. However the wait ends, no timer and no action on the token is left behind.
struct TimerComponent::Waiting {
    Waiting(TimerComponent* timers, std::shared_ptr<CancellationToken> token)
        : timers(timers), token(std::move(token)) {}
    Waiting(const Waiting&) = delete;
    // Runs when the coroutine's frame goes, also if the flow is dropped in the middle of its wait.
    // A timer that has fired is already gone, and the check avoids a log entry about a missing
    // one.
    ~Waiting() {
        if (token) token->Remove(key);
        if (timers && timers->IsExistTimer(id)) timers->CancelTimer(id);
    }

    engine::Ref<TimerComponent> timers;
    std::shared_ptr<CancellationToken> token;
    // No timer has this id, so the destructor cancels nothing if the wait ends before Add.
    int id = -1;
    int key = 0;
};

engine::Task<bool> TimerComponent::OnceTimerAsync(std::int64_t time,
                                                  std::shared_ptr<CancellationToken> cancellationToken) {
    // Tested before the token: a wait of no length counts as passed even if the token has fired.
    if (time < 1) co_return true;
    if (cancellationToken && cancellationToken->HasFired()) co_return false;
    engine::Source<bool> source;
    Waiting waiting(this, std::move(cancellationToken));
    Timer timer;
    timer.timerType = TimerType::OnceWait;
    timer.callback = engine::On([source]() mutable { source.Complete(true); });
    timer.time = time;
    timer.startTime = TimerTimeUtility::Now();
    waiting.id = Add(std::move(timer));
    if (waiting.token) {
        // Cancels the timer before completing the source, so the timer can't report success
        // afterwards. The id is captured by value and the component through a reference that can
        // be tested.
        waiting.key = waiting.token->Add([timers = waiting.timers, id = waiting.id, source]() mutable {
            if (timers && timers->IsExistTimer(id)) timers->CancelTimer(id);
            source.Complete(false);
        });
    }
    const bool passed = co_await source.Wait();
    co_return passed;
}

engine::Task<bool> TimerComponent::FrameAsync(std::shared_ptr<CancellationToken> cancellationToken) {
    return OnceTimerAsync(1, std::move(cancellationToken));
}

void TimerComponent::CancelTimer(int id) {
    // A paused timer has left the index and the update count, so erasing it is enough.
    if (!m_PausedTimer.erase(id)) RemoveTimer(id);
}

void TimerComponent::RemoveTimer(int id) {
    const auto found = m_Timers.find(id);
    if (found == m_Timers.end()) {
        engine::Log::Write(engine::LogLevel::Debug, fmt::format("删除了不存在的Timer ID:{}", id));
        return;
    }
    m_UpdateTimers -= found->second.tellsTime;
    m_Timers.erase(found);
}

void TimerComponent::PauseTimer(int id) {
    const auto found = m_Timers.find(id);
    if (found == m_Timers.end()) return NotThere(id);
    // The due time is the key of the index and must be read before the timer is moved away. If
    // Step has already taken the entry out, nothing is removed here, and Step skips the timer
    // because it is no longer in m_Timers.
    m_TimeId.Remove(found->second.Due(), id);
    m_UpdateTimers -= found->second.tellsTime;
    m_PausedTimer.emplace(id, PausedTimer{std::move(found->second), TimerTimeUtility::Now()});
    m_Timers.erase(found);
}

void TimerComponent::ResumeTimer(int id) {
    const auto found = m_PausedTimer.find(id);
    if (found == m_PausedTimer.end()) return NotThere(id);
    Timer timer = std::move(found->second.timer);
    // Shifts the start by the length of the pause. Started at 1000 for 500, paused at 1200 and
    // resumed at 3000, it starts at 2800 and is due at 3300: 300 ms are left, as before.
    timer.startTime += TimerTimeUtility::Now() - found->second.pausedTime;
    m_PausedTimer.erase(found);
    Schedule(id, timer);
    m_UpdateTimers += timer.tellsTime;
    m_Timers.emplace(id, std::move(timer));
}

void TimerComponent::ChangeTime(int id, std::int64_t time, bool isChangeRepeat) {
    if (const auto paused = m_PausedTimer.find(id); paused != m_PausedTimer.end()) {
        // Paused timers have no entry in the index; ResumeTimer makes one from the new time.
        paused->second.timer.time += time;
        return;
    }
    const auto found = m_Timers.find(id);
    if (found == m_Timers.end()) return NotThere(id);
    Timer& timer = found->second;
    // The old entry must go while Due() still gives its key. For a repeated timer with a period of
    // 1000 that began at 0, adding 200 makes it due at 1200 either way: a moved start leaves later
    // periods at 1000, a changed time makes them 1200.
    m_TimeId.Remove(timer.Due(), id);
    (timer.timerType != TimerType::Repeated || isChangeRepeat ? timer.time : timer.startTime) += time;
    Schedule(id, timer);
}

void TimerComponent::RunUpdateCallBack() {
    if (!m_UpdateTimers) return;
    const std::int64_t now = TimerTimeUtility::Now();
    // Ids are collected first, since a callback may erase timers and so break an iteration over
    // the map.
    std::vector<int> ids;
    for (const auto& [id, timer] : m_Timers) {
        if (timer.updateCallBack) ids.push_back(id);
    }
    for (const int id : ids) {
        const auto found = m_Timers.find(id);
        if (found == m_Timers.end()) continue;
        const UpdateCallback call = found->second.updateCallBack;  // it may remove its own timer
        // Can be zero or negative, because this runs before the due timers of the same step fire.
        Guarded(id, call, found->second.Due() - now);
    }
}

void TimerComponent::Step() {
    RunUpdateCallBack();
    // Every running timer has an entry here, so an empty index means that no update callback is
    // waiting either. Schedule ends the idling.
    if (m_TimeId.Empty()) return SetIdle(true);
    const std::int64_t now = TimerTimeUtility::Now();
    // Everything due is taken out before the first callback runs. A repeated timer with a period
    // of 0 is thus entered for a later step and can't keep this loop going for ever.
    std::vector<std::pair<std::int64_t, int>> due;
    while (!m_TimeId.Empty() && m_TimeId.First().first <= now) {
        const std::int64_t time = m_TimeId.First().first;
        for (const int id : m_TimeId.TakeFirst()) due.emplace_back(time, id);
    }
    for (const auto& [time, id] : due) {
        // A callback before it may have cancelled, paused or moved it.
        const auto found = m_Timers.find(id);
        if (found != m_Timers.end() && found->second.Due() == time) RunTimer(id);
    }
}

void TimerComponent::RunTimer(int id) {
    Timer& timer = m_Timers.at(id);
    // A copy, because RemoveTimer destroys the timer, and with it the original, before the call.
    const Callback call = timer.callback;
    // A repeated timer whose handlers have both gone empty isn't scheduled again.
    const bool isHeard = timer.callback || timer.updateCallBack;
    if (timer.timerType == TimerType::Repeated && timer.repeatCount != 1 && isHeard) {
        // A count of 3 goes to 2 and then to 1, and the third call takes the other branch, which
        // removes the timer. 0 is never counted down.
        if (timer.repeatCount > 1) --timer.repeatCount;
        // Counts from the actual call, so a long frame isn't followed by a burst of missed calls.
        timer.startTime = TimerTimeUtility::Now();
        Schedule(id, timer);
    } else {
        RemoveTimer(id);
    }
    // Last, so that the callback finds its timer already rescheduled or gone and may cancel or
    // change it.
    Guarded(id, call);
}

}  // namespace runtime
