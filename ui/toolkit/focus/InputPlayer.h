#pragma once

#include <string>

#include "engine/data/Enum.h"
#include "engine/window/Input.h"
#include "ui/toolkit/focus/HandleKey.h"

namespace toolkit {

/// What a player does with keys and gamepads, whatever the device.
ENUM(EHandleAction, UIHor, UIVer, UIOk, UIBack, UIX, UIY, UIL, UIR, UILL, UIRL, UISub, UIAdd, UIDU, UIDD, UIDL, UIDR);

/// Reads keys and gamepads as these actions. The one table of what stands for what is in the source file. While the
/// player types a text, the keyboard does nothing else.
class InputPlayer {
public:
    /// Once a frame, before anything is asked.
    void Read(const engine::Input& input);

    bool GetButtonDown(EHandleAction action) const;
    /// From -1 to 1, right and up positive. A short press counts until it was read once.
    float GetAxis(EHandleAction action);
    /// The cross or an arrow went down in this frame.
    bool BeginsWay() const { return m_BeginsWay; }
    /// What was used last.
    bool UsesKeyboard() const { return m_UsesKeyboard; }

    /// The picture of what stands for a gamepad's button, on the gamepad or on the keyboard.
    static std::string PromptOf(EHandleKeyType type, bool onKeyboard);

private:
    struct Way {
        float now = 0, kept = 0;
    };

    unsigned m_Down = 0;  // a bit for each action
    Way m_Ways[2];
    bool m_Triggers[2]{}, m_UsesKeyboard = true, m_BeginsWay = false;
};

}  // namespace toolkit
