#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <set>
#include <utility>

#include "engine/core/Random.h"
#include "engine/window/Input.h"

namespace tests {

/// A child's hands on the mouse, the screen, the keyboard and the gamepad, all at once: real events through the
/// ordinary queue, at any place and any moment. They press beside things and twice, hold while the screen changes,
/// drag, use three fingers, type, scroll, change the window, and open and close whatever there is to look at.
class WildHand {
public:
    explicit WildHand(std::uint32_t seed) : m_Chance(seed) {}

    /// In each frame: goes on with what has been begun, and now and then begins something.
    void Fidget();
    /// Only goes on. False once everything has been let go of.
    bool Finish();
    /// From now on it does so much in a frame: a part of 1.
    void SetZeal(float zeal) { m_Zeal = zeal; }
    /// It has just pressed "Quit", or a key that may have done so.
    bool MayHaveQuit() const;

private:
    using Pointer = int;  ///< the mouse is -1, fingers count from 0

    bool Likely(float part) { return m_Chance.NextDouble() < part; }
    template <class List>
    const auto& OneOf(const List& list) {
        return list[static_cast<std::size_t>(m_Chance.Range(0, static_cast<int>(std::size(list))))];
    }
    /// After so many frames.
    void Later(int frames, std::function<void()> deed);
    void GoOn();

    /// Somewhere on a thing that takes the pointer, or anywhere.
    engine::Vector2 Place();
    Pointer AnyPointer() { return Likely(0.6f) ? -1 : m_Chance.Range(0, 3); }
    /// Nobody presses twice without letting go.
    void Down(engine::Vector2 place, Pointer pointer, engine::PointerButton button = engine::PointerButton::Left);
    void Up(engine::Vector2 place, Pointer pointer, engine::PointerButton button = engine::PointerButton::Left);
    void Click(engine::Vector2 place, Pointer pointer, int frames,
               engine::PointerButton button = engine::PointerButton::Left);

    void Begin();
    void DoubleClick();
    void Drag();
    void UseFingers();
    void LookAtSomething();
    void PressKey();
    void UsePad();
    void Disturb();

    engine::Random m_Chance;
    float m_Zeal = 0.2f;
    std::multimap<std::int64_t, std::function<void()>> m_Plan;  ///< what it has begun, by frames
    std::set<std::pair<Pointer, engine::PointerButton>> m_Held;
    std::int64_t m_HasQuit = -1000;  ///< in that frame
};

}  // namespace tests
