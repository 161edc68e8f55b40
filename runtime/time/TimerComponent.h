#pragma once

#include <cstdint>
#include <map>
#include <memory>

#include "engine/core/Flow.h"
#include "engine/core/Handler.h"
#include "engine/scene/Component.h"
#include "runtime/time/CancellationToken.h"
#include "runtime/util/MultiMap.h"

namespace runtime {

/// The clock of the timers: milliseconds since 1970 in UTC. It follows the device's clock: set forward, pending timers
/// are due at once; set back, they are late by as much.
struct TimerTimeUtility {
    static std::int64_t Now();
};

/// The game's timers, in milliseconds of the device's clock: neither the game speed nor a pause touches them.
///
/// Timers that are due fire in the component's step, by due time, then in the order in which they were scheduled. A
/// callback may add, cancel, pause and change timers; one added by a callback fires in a later step at the earliest.
/// A callback that fails is logged and holds up no other timer. Ids are never reused; -1 names no timer.
///
///     timers.AddOnceTimer(500, On<&HoverTip::Show>(this));
///
/// A callback ends with its owner, and its timer ends with the last callback.
class TimerComponent : public engine::FrameworkComponent {
public:
    using Callback = engine::Handler<void()>;
    /// Hears once a frame how many milliseconds are left until the timer is due.
    using UpdateCallback = engine::Handler<void(std::int64_t left)>;

    enum class TimerType { None, OnceWait, Once, Repeated };

    int AddOnceTimer(std::int64_t time, Callback callback, UpdateCallback updateCallBack = {});
    /// Calls it each period, that many times or, with 0, for ever. A period begins when the last call was made.
    int AddRepeatedTimer(std::int64_t time, int repeatCount, Callback callback, UpdateCallback updateCallback = {});
    /// The same; `id` is set before the timer can fire.
    void AddRepeatedTimer(int& id, std::int64_t time, int repeatCount, Callback callback,
                          UpdateCallback updateCallback = {});
    /// Calls it in the next frame.
    int AddFrameTimer(Callback callback);

    /// True when the time has passed, false when the token fired first. Less than 1 ms is no wait.
    engine::Task<bool> OnceTimerAsync(std::int64_t time, std::shared_ptr<CancellationToken> cancellationToken = {});
    engine::Task<bool> FrameAsync(std::shared_ptr<CancellationToken> cancellationToken = {});

    void CancelTimer(int id);
    /// Running or paused.
    bool IsExistTimer(int id) const { return m_Timers.contains(id) || m_PausedTimer.contains(id); }
    void PauseTimer(int id);
    /// Goes on with the time that was left.
    void ResumeTimer(int id);
    /// Moves the due time by `time`. Of a repeated timer, only the running period changes unless `isChangeRepeat`; of
    /// a paused one, always the period.
    void ChangeTime(int id, std::int64_t time, bool isChangeRepeat);

    void Step() override;

private:
    struct Timer {
        TimerComponent::TimerType timerType = TimerType::None;
        Callback callback;
        UpdateCallback updateCallBack;
        std::int64_t time = 0;
        std::int64_t startTime = 0;
        int repeatCount = 0;
        bool tellsTime = false;  ///< made with an update callback, whether its owner still lives or not

        std::int64_t Due() const { return startTime + time; }
    };
    struct PausedTimer {
        TimerComponent::Timer timer;
        std::int64_t pausedTime = 0;
    };
    struct Waiting;

    int Add(Timer timer);
    void Schedule(int id, const Timer& timer) {
        m_TimeId.Add(timer.Due(), id);
        SetIdle(false);
    }
    void RemoveTimer(int id);
    void RunTimer(int id);
    void RunUpdateCallBack();

    std::map<int, Timer> m_Timers;
    std::map<int, PausedTimer> m_PausedTimer;
    /// By due time. A cancelled timer's entry stays until then and is skipped.
    MultiMap<std::int64_t, int> m_TimeId;
    int m_UpdateTimers = 0;  // running ones with an update callback
};

}  // namespace runtime
