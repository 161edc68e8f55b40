#include "ui/toolkit/text/CountdownTimer.h"

#include <cmath>

#include <fmt/format.h>

#include "engine/core/Application.h"
#include "engine/core/Log.h"
#include "engine/ui/Parts.h"

namespace toolkit {

static const engine::Part<CountdownTimer> Known("CountdownTimer", [](auto& part) {
    using Timer = CountdownTimer;
    part("timerText", &Timer::timerText)("initialMilliseconds", &Timer::initialMilliseconds);
    part("autoStart", &Timer::autoStart);
});

void CountdownTimer::Started() {
    if (autoStart && !m_IsRunning) StartCountdown(initialMilliseconds);
}

void CountdownTimer::StartCoolDown(int milliseconds) {
    initialMilliseconds = static_cast<float>(milliseconds);
    StartCountdown(initialMilliseconds);
}

void CountdownTimer::StartCountdown(float milliseconds) {
    m_Remaining = milliseconds;
    m_IsRunning = true;
}

void CountdownTimer::StopCountdown() {
    m_IsRunning = false;
}

void CountdownTimer::Step() {
    if (!m_IsRunning) return;
    m_Remaining -= engine::Application::The().Clock().Delta(engine::TimeKind::Unscaled) * 1000;
    if (m_Remaining <= 0) {
        m_Remaining = 0;
        m_IsRunning = false;
        engine::Log::Write(engine::LogLevel::Info, "Countdown Finished!");
    }
    timerText->SetText(FormatTime(m_Remaining));
}

std::string CountdownTimer::FormatTime(float milliseconds) {
    const int seconds = static_cast<int>(std::floor(milliseconds / 1000));
    return fmt::format("{:02}:{:02}:{:02}", seconds / 3600, seconds % 3600 / 60, seconds % 60);
}

}  // namespace toolkit
