/*
 * Moves the three kinds of time on once a frame, then rings the alarms that are due. A virtual
 * clock counts ticks, the other reads the system's steady clock. The speed set here scales game
 * time and decides how many frames share a picture.
 */
#include "engine/core/Clock.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <ctime>

#include "engine/core/Alarm.h"

namespace engine {

namespace {

/// A frame that took longer (a breakpoint, a dragged window) counts as this much game time.
constexpr Clock::Nanoseconds LongestFrame = 200'000'000;
// Each count up to this must divide `TicksAPicture`: with 4, a frame would get 1 tick and the
// picture lose 2.
constexpr int MostFramesAPicture = 3;
/// Virtual time passes in these: a picture's can be shared out among 1, 2 or 3 frames.
constexpr int TicksAPicture = 6, TicksASecond = 60 * TicksAPicture;
/// Where virtual time begins: 2026-01-05 08:00 UTC, a Monday.
constexpr std::int64_t VirtualDate = 1'767'600'000'000;

Clock::Nanoseconds SystemTime() {
    return std::chrono::steady_clock::now().time_since_epoch() / std::chrono::nanoseconds(1);
}

std::int64_t SystemDate() {
    return std::chrono::system_clock::now().time_since_epoch() / std::chrono::milliseconds(1);
}

}  // namespace

Clock::Clock(bool isVirtual) : m_IsVirtual(isVirtual), m_Wall(SystemDate()), m_Start(isVirtual ? 0 : SystemTime()) {}

void Clock::NextFrame() {
    ++m_Frame;
    m_Ticks += TicksAPicture / FramesAPicture();
    // Worked out from the total each time, so rounding doesn't add up: 6 ticks give 16,666,666 ns,
    // 18 give exactly 50,000,000.
    const Nanoseconds now = m_IsVirtual ? m_Ticks * Second / TicksASecond : SystemTime() - m_Start;
    const Nanoseconds passed = now - Now(TimeKind::Real), frame = std::min(passed, LongestFrame);
    Of(TimeKind::Real).GoOn(passed);
    Of(TimeKind::Unscaled).GoOn(frame);
    Of(TimeKind::Game).GoOn(m_Speed == 1 ? frame : std::llround(static_cast<double>(frame) * m_Speed));
    if (!m_IsVirtual) m_Wall = SystemDate();
    for (Passing& time : m_Passing) {
        while (!time.alarms.Alone() && Alarm::At(*time.alarms.after).m_Moment <= time.now) {
            Alarm& alarm = Alarm::At(*time.alarms.after);
            // Out of the list before it rings, so the ring may set it again. The loop then reads
            // the first alarm anew.
            alarm.Stop();
            alarm.m_Ring();
        }
    }
}

std::int64_t Clock::UnixMilliseconds() const {
    return m_IsVirtual ? VirtualDate + Now(TimeKind::Real) / 1'000'000 : m_Wall;
}

int Clock::ZoneMinutes(std::int64_t unixMilliseconds) const {
    if (m_IsVirtual) return 0;
    const std::time_t seconds = unixMilliseconds / 1000;
    std::tm local{};
    localtime_r(&seconds, &local);
    return static_cast<int>(local.tm_gmtoff / 60);
}

void Clock::SetSpeed(float speed) {
    m_Speed = std::max(speed, 0.0f);
    // Clamped before the cast cuts off the fraction: 0.5 gives 1, 2.9 gives 2, 10 gives 3.
    m_FramesAPicture = static_cast<int>(std::clamp(m_Speed, 1.0f, static_cast<float>(MostFramesAPicture)));
}

}  // namespace engine
