#pragma once

#include <array>
#include <cstdint>
#include <limits>

#include "engine/core/Link.h"

namespace engine {

class Alarm;

/// Which time a wait or a tween runs on.
enum class TimeKind {
    Game,      ///< runs at the game speed, stands still while the game is paused
    Unscaled,  ///< frame time that no game speed touches
    Real,      ///< seconds since the start, as they pass outside
};

/// The only source of time. Everybody reads it here, nobody asks the system.
///
/// All four times stand still within a frame. A virtual clock shows exactly 60 pictures a second and begins at a fixed
/// date, so a run without a window repeats itself to the line.
class Clock {
public:
    using Nanoseconds = std::int64_t;
    /// A moment that doesn't come.
    static constexpr Nanoseconds Never = std::numeric_limits<Nanoseconds>::max();

    explicit Clock(bool isVirtual);

    bool IsVirtual() const { return m_IsVirtual; }

    /// Moves on to the next frame and rings the alarms that it reaches. Only the application calls this.
    void NextFrame();

    /// Frames begun so far; the first one is number 1.
    std::int64_t Frame() const { return m_Frame; }

    Nanoseconds Now(TimeKind kind) const { return Of(kind).now; }
    /// The same in seconds, and how much of it this frame brought.
    double Time(TimeKind kind = TimeKind::Game) const { return static_cast<double>(Of(kind).now) / Second; }
    float Delta(TimeKind kind = TimeKind::Game) const {
        return static_cast<float>(static_cast<double>(Of(kind).passed) / Second);
    }

    /// The date as milliseconds since 1970 in UTC. It follows the device's clock, so it may jump.
    std::int64_t UnixMilliseconds() const;
    /// Minutes that the device's time zone is ahead of UTC, now or at another date; 0 for a virtual clock.
    int ZoneMinutes() const { return ZoneMinutes(UnixMilliseconds()); }
    int ZoneMinutes(std::int64_t unixMilliseconds) const;

    /// Game seconds that pass in one second; 0 pauses the game.
    float Speed() const { return m_Speed; }
    void SetSpeed(float speed);
    /// Frames from one picture to the next: 1, at a game speed of 2 and more 2, from 3 on 3. Much in the game takes a
    /// frame, however short that is, and is to become faster with all the rest.
    int FramesAPicture() const { return m_FramesAPicture; }

private:
    friend class Alarm;

    static constexpr Nanoseconds Second = 1'000'000'000;
    struct Passing {
        Nanoseconds now = 0;
        Nanoseconds passed = 0;  // in the present frame
        Link<Alarm> alarms;      // the next one first

        void GoOn(Nanoseconds time) { now += passed = time; }
    };
    const Passing& Of(TimeKind kind) const { return m_Passing[static_cast<std::size_t>(kind)]; }
    Passing& Of(TimeKind kind) { return m_Passing[static_cast<std::size_t>(kind)]; }

    bool m_IsVirtual;
    float m_Speed = 1;
    int m_FramesAPicture = 1;
    std::int64_t m_Frame = 0;
    std::int64_t m_Ticks = 0;  // of virtual time
    std::int64_t m_Wall = 0;   // of the device, as the frame began
    Nanoseconds m_Start = 0;
    std::array<Passing, 3> m_Passing;
};

}  // namespace engine
