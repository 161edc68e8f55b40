#pragma once

#include <compare>
#include <cstdint>

namespace boot {

/// An event whose handlers return a value. The event bus keeps them apart from the handlers of an `EventIdNotReturn`,
/// even one of the same number, and the type keeps a handler from landing among the wrong ones.
struct EventId {
    explicit constexpr EventId(std::uint32_t value) : value(value) {}
    std::uint32_t value;
    friend constexpr auto operator<=>(EventId, EventId) = default;
};

/// An event whose handlers return nothing.
struct EventIdNotReturn {
    explicit constexpr EventIdNotReturn(std::uint32_t value) : value(value) {}
    std::uint32_t value;
    friend constexpr auto operator<=>(EventIdNotReturn, EventIdNotReturn) = default;
};

/// The events of the boot layer. All ids of the game share one space of numbers: equal numbers are one event.
struct EventNameMain {
    /// A message from the native platform; the payload is its text.
    static constexpr EventId EVENT_NATIVE_CALL_HOLMAR{0x10000};
};

struct MainEventName {
    /// A button wants a sound of the game; the payload is its `ButtonSoundType`. Shares its number with the end of the
    /// battle card selection, which has no payload.
    static constexpr EventId PLAY_BUTTON_SOUND_EVENT{0x10001};
};

}  // namespace boot
