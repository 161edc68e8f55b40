#pragma once

#include <algorithm>

#include "engine/core/Application.h"

namespace engine {

/// A press means what the player saw. What his press has brought lies under the second half of a double press, too, but
/// nobody has seen it yet: for a moment it is safe from who goes on pressing there, and for a second at most while he
/// doesn't pause. Who presses for the first time, or what he already knows, is never held up.
///
/// There is one for each place, or key, that was pressed lately. Only what has changed there waits, for some seconds:
///
/// | Length           |      | Counts from      | Until it is over                                                 |
/// |------------------|------|------------------|------------------------------------------------------------------|
/// | `Least`          | 0.35 | the change       | nobody has read it                                               |
/// | `Twice`          | 0.65 | the last press   | the next one may be the second half of a double press            |
/// | `Most`           | 1    | the change       | who goes on pressing may not have looked; nobody acts for good   |
/// | `UntilHeGivesUp` | 1.5  | the last release | he may go on pressing; whatever changes later doesn't wait       |
class Glance {
public:
    static constexpr double Least = 0.35;

    void Press() {
        m_Pressed = Now();
        if (IsNeeded()) m_Seen = std::max(m_Seen, std::min(m_Pressed + Least, m_Changed + Most));  // he hasn't looked
        m_Released = Held;
        m_Patience = UntilHeGivesUp;
    }
    void Release() { m_Released = std::min(m_Released, Now()); }
    /// He does something else by now: only the second half of a double press still comes.
    void LookUp() { m_Patience = Least; }
    /// Something else would get the next press.
    void Change() {
        if (Now() - m_Released >= m_Patience) return;
        m_Changed = m_Came = Now();
        m_Seen = std::max(m_Changed + Least, m_Pressed + Twice);
    }

    /// His press has only asked, and he reads the answer.
    void Ask() { m_Seen = (m_Changed = Now()) + Twice; }

    bool IsNeeded() const { return Now() < m_Seen; }
    /// The same for what can't be undone: he takes a whole second for it, also when he has paused.
    bool IsNeededForGood() const { return Now() < std::max(m_Seen, m_Came + Most); }
    /// The press is so long ago that nothing goes on with it.
    bool IsOver() const { return !IsNeeded() && Now() - m_Released >= m_Patience; }

private:
    static constexpr double Twice = 0.65, Most = 1, UntilHeGivesUp = 1.5;
    static constexpr double Held = 1e9, LongAgo = -1;

    static double Now() { return Application::The().Clock().Time(TimeKind::Unscaled); }

    double m_Pressed = LongAgo, m_Released = LongAgo;  // his last press
    double m_Came = LongAgo;                           // what the next one would press
    double m_Changed = LongAgo;                        // the same, or the answer to a question about it
    double m_Seen = LongAgo;                           // until then nothing is pressed
    double m_Patience = Least;                         // from the release on
};

}  // namespace engine
