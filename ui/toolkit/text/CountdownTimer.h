#pragma once

#include <string>

#include "engine/ui/Label.h"

namespace toolkit {

/// Counts down on a label, as hours, minutes and seconds of real time.
class CountdownTimer : public engine::Component {
public:
    engine::Ref<engine::Label> timerText;
    float initialMilliseconds = 60000;
    bool autoStart = true;

    // Each begins anew.
    void StartCoolDown(int milliseconds);
    void StartCountdown(float milliseconds);
    /// The label keeps what it shows.
    void StopCountdown();
    bool isRunning() const { return m_IsRunning; }
    float remainingMilliseconds() const { return m_Remaining; }

    /// "25:01:01"
    static std::string FormatTime(float milliseconds);

    void Started() override;
    void Step() override;

private:
    float m_Remaining = 0;
    bool m_IsRunning = false;
};

}  // namespace toolkit
