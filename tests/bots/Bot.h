#pragma once

#include <memory>
#include <vector>

#include "bots/Eyes.h"
#include "bots/Mind.h"
#include "engine/core/Application.h"
#include "game/duel/GameLogic.h"

namespace tests {

/// Plays the player's side of whichever duel is running, for as long as it lives. It sees what he sees and presses what
/// he could press, at the beginning of a frame.
class Bot : public engine::Tracked {
public:
    Bot();

    /// A cycle that he has played.
    struct Cycle {
        int enemy = 0;           ///< row of the table
        bool isSpilled = false;  ///< his glass, before he could do anything
    };
    const std::vector<Cycle>& Cycles() const { return m_Cycles; }

private:
    void Wake();
    void Play();
    void Press();
    void Answer(const game::CardChoice& question);
    std::vector<Sight::Usable> Usable() const;
    void Use(const Sight::Usable& what);

    game::GameLogic& m_Duel;
    game::CardTable& m_Table;
    Eyes m_Eyes;
    bool m_HasPressed = false;
    /// What he has tried in this cycle; no use to try it again.
    std::vector<std::pair<bool, int>> m_Tried;
    int m_Cycle = 0;
    std::vector<Cycle> m_Cycles;
    std::shared_ptr<engine::Turn> m_Playing;
};

}  // namespace tests
