#pragma once

#include <deque>
#include <memory>
#include <string>

#include "engine/scene/Component.h"

namespace online {

/// Tells the control server of errors in the log, as long as there is one.
///
/// Five in a second of game time are enough: more mean that something is so wrong that no other tells anything new, and
/// it falls silent for good. None of the last twenty texts is told again.
class ErrorLogger : public engine::FrameworkComponent {
public:
    /// Lines with this mark are never told.
    static constexpr const char* BAN_REPORT = "[BAN_REPORT]";

    void Step() override;
    void Disabled() override { m_Listening = nullptr; }

private:
    void Listen();
    void Report(const std::string& text);

    std::shared_ptr<void> m_Listening;
    std::deque<std::string> m_New;  ///< of this frame
    std::deque<std::string> _lastLogStrings;
    int _lastLogCount = 0;  ///< in the present second
    double _perSec = 1;     ///< what is left of it
};

}  // namespace online
