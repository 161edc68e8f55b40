#pragma once

#include <deque>
#include <functional>

#include "engine/core/Random.h"
#include "engine/window/Input.h"

namespace tests {

/// Presses about: on whatever is on the screen and beside it, with all buttons and two fingers, by keys and gamepad,
/// once and twice; it drags, types, scrolls and changes the window. It looks at nothing that it does.
class WildHand {
public:
    explicit WildHand(std::uint32_t seed) : m_Chance(seed) {}

    /// What it does in this frame, if anything.
    void Fidget();
    /// Lets go of everything.
    void Rest();

private:
    bool Likely(float part) { return m_Chance.NextDouble() < part; }
    template <class List>
    const auto& OneOf(const List& list) {
        return list[static_cast<std::size_t>(m_Chance.Range(0, static_cast<int>(std::size(list))))];
    }
    /// A control, a card, or any point of the screen.
    engine::Vector2 Place();
    void Click();
    void Drag();
    void PressKey();
    void UsePad();
    void Disturb();

    engine::Random m_Chance;
    std::deque<std::function<void()>> m_Next;  ///< what it has begun, a frame each
};

}  // namespace tests
