#pragma once

#include <array>
#include <bitset>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/HandlerList.h"
#include "engine/math/Vector.h"
#include "engine/scene/Component.h"

namespace engine {

class Turn;

// clang-format off
/// Keys by their place on the keyboard.
enum class Key {
    None = 0,
    A = 4, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    Digit1 = 30, Digit2, Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9, Digit0,
    Enter = 40, Escape, Backspace, Tab, Space, Minus, Equals,
    Comma = 54, Period, Slash,
    F1 = 58, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
    Insert = 73, Home, PageUp, Delete, End, PageDown, Right, Left, Down, Up,
    PadEnter = 88,
    LeftControl = 224, LeftShift, LeftAlt, LeftMeta, RightControl, RightShift, RightAlt, RightMeta,
    Back = 270,  ///< the back key of phones
};
constexpr int KeyCount = 512;

enum class PadButton {
    A, B, X, Y, Back, Guide, Start, LeftStick, RightStick, LeftShoulder, RightShoulder, Up, Down, Left, Right
};
constexpr int PadButtonCount = 15;
enum class PadAxis { LeftX, LeftY, RightX, RightY, LeftTrigger, RightTrigger };
constexpr int PadAxisCount = 6;

enum class PointerButton { Left, Right, Middle };
// clang-format on

/// One thing that a device or the system did.
struct InputEvent {
    // clang-format off
    enum class Kind {
        KeyDown, KeyUp,
        Text,         ///< `text` was typed
        Composing,    ///< `text` is being put together by an input method; empty when that ended
        PointerDown, PointerMove, PointerUp,
        Wheel,        ///< `delta`: lines, y up
        PadDown, PadUp, PadMove, PadGone,
        Resized,      ///< the window has another size
        FocusLost, FocusGained,
        Quit,         ///< the player closes the window
    };
    // clang-format on
    explicit InputEvent(Kind kind) : kind(kind) {}

    Kind kind;
    Key key = Key::None;
    bool repeat = false;
    std::string text;
    /// The mouse is -1, touches count from 0.
    int pointer = -1;
    PointerButton button = PointerButton::Left;
    int clicks = 1;
    /// Pixels of the screen from the lower left corner.
    Vector2 place, delta;
    PadButton padButton = PadButton::A;
    PadAxis padAxis = PadAxis::LeftX;
    float value = 0;
};

/// What all input devices did since the frame before, and how they stand now. Read at the start of each frame, the same
/// until its end.
///
/// Real devices come through the window; a test feeds the same events, with or without a window.
class Input : public FrameworkComponent {
public:
    const std::vector<InputEvent>& Events() const { return m_Events; }
    /// Called at the start of a frame in which there are some.
    HandlerList<void()> Came;
    /// Reaches the game in the next frame.
    void Feed(InputEvent event);

    // Ready-made events for tests, bots and the developer's console
    void PressKey(Key key);  ///< down in the next frame, up in the one after
    void Type(std::string text);
    void MovePointer(Vector2 place, int pointer = -1);
    void PressPointer(Vector2 place, PointerButton button = PointerButton::Left, int pointer = -1);
    void ReleasePointer(Vector2 place, PointerButton button = PointerButton::Left, int pointer = -1);
    void PressPad(PadButton button);
    void MovePad(PadAxis axis, float value);

    bool IsDown(Key key) const { return m_Keys[int(key)]; }
    bool WentDown(Key key) const;  ///< in this frame, repeats don't count
    bool WentUp(Key key) const;
    bool IsDown(PointerButton button) const { return m_Buttons[int(button)]; }
    bool WentDown(PointerButton button) const;
    bool WentUp(PointerButton button) const;
    bool IsDown(PadButton button) const { return m_Pad[int(button)]; }
    bool WentDown(PadButton button) const;
    bool WentUp(PadButton button) const;

    /// The mouse, or the first finger.
    Vector2 Pointer() const { return m_Pointer; }
    Vector2 PointerDelta() const { return m_PointerDelta; }
    float Wheel() const { return m_Wheel; }
    /// From -1 to 1, y up; 0 near the middle. Triggers from 0 to 1.
    float Axis(PadAxis axis) const { return m_Axes[int(axis)]; }

    /// Text events only come between these two. `field` tells the input method where to open, in pixels.
    void StartText(Vector2 field, Vector2 size);
    void StopText();
    bool TakesText() const { return m_TakesText; }

    std::string Clipboard() const;
    void SetClipboard(const std::string& text);

    /// Shakes the gamepads or the phone, from 0 to 1; nothing where there is neither.
    void Vibrate(float strength, float seconds) {
        if (m_Devices) m_Devices->Vibrate(strength, seconds);
    }

    /// What a window does for it.
    class Devices {
    public:
        virtual ~Devices() = default;
        virtual void Read(Input& input) = 0;
        virtual void TakeText(bool on, Vector2 field, Vector2 size) = 0;
        virtual std::string Clipboard() = 0;
        virtual void SetClipboard(const std::string& text) = 0;
        virtual void Vibrate(float strength, float seconds) {}
    };
    void SetDevices(Devices* devices);

    void Created() override;

private:
    void Read();
    void Apply(const InputEvent& event);
    void ReleaseAll();
    void ReleasePad();
    bool Happened(InputEvent::Kind kind, const std::function<bool(const InputEvent&)>& which) const;
    void FeedPointer(InputEvent::Kind kind, Vector2 place, PointerButton button, int pointer);

    std::vector<InputEvent> m_Events, m_Waiting, m_Later;
    std::bitset<KeyCount> m_Keys;
    std::bitset<3> m_Buttons;
    std::bitset<PadButtonCount> m_Pad;
    std::array<float, PadAxisCount> m_Axes{};
    Vector2 m_Pointer, m_PointerDelta;
    float m_Wheel = 0;
    bool m_TakesText = false;
    std::string m_Clipboard;
    Devices* m_Devices = nullptr;
    std::shared_ptr<Turn> m_EachFrame;
};

}  // namespace engine
