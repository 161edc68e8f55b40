#pragma once

#include <functional>
#include <utility>

#include "engine/core/Clock.h"
#include "engine/core/Link.h"

namespace engine {

/// Rings once, as the first thing in the frame that reaches its moment. Whoever has nothing to do before then rests,
/// and costs the frames until then nothing.
class Alarm : Link<Alarm> {
public:
    /// It only ends the rest: what there is to do has its own turn in the frame.
    explicit Alarm(std::function<void()> ring) : m_Ring(std::move(ring)) {}

    /// In place of the moment that was set before. One that has passed is reached by the next frame.
    void Set(Clock& clock, TimeKind kind, Clock::Nanoseconds moment);
    void Stop() { Unlink(); }

private:
    friend class Clock;
    static Alarm& At(Link& place) { return static_cast<Alarm&>(place); }

    Clock::Nanoseconds m_Moment = 0;
    std::function<void()> m_Ring;
};

}  // namespace engine
