#pragma once

#include <string>

namespace toolkit {
class HandleKeysConfigList;
}

namespace tests {

/// A player's hand, on the mouse or on a gamepad. With a gamepad the focus has to come to an element before it can be
/// pressed, so that takes some calls, with frames between them.
class Hand {
public:
    enum class Device { Mouse, Pad };

    explicit Hand(Device device) : m_Device(device) {}
    /// True when it pressed the element. With a gamepad, an `Error` when there is no way to it.
    bool Press(const std::string& path) const;
    /// Does what the tutorial asks for in this step.
    void Learn(int step);

private:
    bool MoveTo(const std::string& path) const;
    void LearnWithPad(int step);

    Device m_Device;
    int m_Step = 0, m_Times = 0;  ///< he has answered that step so often
};

}  // namespace tests
