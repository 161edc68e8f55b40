#include "engine/core/Clock.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <ctime>

namespace engine {

namespace {

constexpr Clock::Nanoseconds Second = 1'000'000'000;
/// A frame that took longer (a breakpoint, a dragged window) counts as this much game time.
constexpr Clock::Nanoseconds LongestFrame = Second / 5;
/// Where virtual time begins: 2026-01-05 08:00 UTC, a Monday.
constexpr std::int64_t VirtualDate = 1'767'600'000'000;

Clock::Nanoseconds SystemTime() {
    return std::chrono::steady_clock::now().time_since_epoch() / std::chrono::nanoseconds(1);
}

std::int64_t SystemDate() {
    return std::chrono::system_clock::now().time_since_epoch() / std::chrono::milliseconds(1);
}

}  // namespace

Clock::Clock(bool isVirtual)
    : m_IsVirtual(isVirtual), m_Wall(isVirtual ? VirtualDate : SystemDate()), m_Start(isVirtual ? 0 : SystemTime()) {}

void Clock::NextFrame() {
    ++m_Frame;
    const Nanoseconds now = m_IsVirtual ? m_Frame * Second / 60 : SystemTime() - m_Start;
    m_RealDelta = now - m_Real;
    m_Real = now;
    m_UnscaledDelta = std::min(m_RealDelta, LongestFrame);
    m_Unscaled += m_UnscaledDelta;
    m_GameDelta = m_Speed == 1 ? m_UnscaledDelta : std::llround(static_cast<double>(m_UnscaledDelta) * m_Speed);
    m_Game += m_GameDelta;
    m_Wall = m_IsVirtual ? VirtualDate + now / 1'000'000 : SystemDate();
}

Clock::Nanoseconds Clock::Now(TimeKind kind) const {
    return kind == TimeKind::Game ? m_Game : kind == TimeKind::Unscaled ? m_Unscaled : m_Real;
}

double Clock::Time(TimeKind kind) const {
    return static_cast<double>(Now(kind)) / Second;
}

float Clock::Delta(TimeKind kind) const {
    const Nanoseconds delta = kind == TimeKind::Game       ? m_GameDelta
                              : kind == TimeKind::Unscaled ? m_UnscaledDelta
                                                           : m_RealDelta;
    return static_cast<float>(static_cast<double>(delta) / Second);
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
}

}  // namespace engine
