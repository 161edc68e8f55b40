#pragma once

#include <memory>
#include <vector>

#include "engine/core/Handle.h"
#include "game/duel/GameLogic.h"

namespace game {
class Poker;
}

namespace tests {

/// What holds in each frame of a duel, whoever plays it and however: it looks for as long as it lives. What isn't true
/// is an error in the log, once each.
class Truths : public engine::Tracked {
public:
    Truths();

private:
    void Look();
    void LookAtPiles();
    void LookAtHand(game::CampType side);
    void LookAtSecrets();
    void LookAtControls();
    void LookAtWinner();
    void LookAtTheFallen();
    void Alarm() { m_HasAlarm = true; }

    void Claim(bool holds, const char* what);

    std::vector<const char*> m_Broken;
    std::vector<const game::Poker*> m_Lying;  ///< pile by pile, when that last changed
    bool m_HasAlarm = false;                  ///< he has been told that he has spilled
    int m_SpilledFor = 0;                     ///< frames in which he could have pressed something, without a break
    float m_FallenFor = 0;                    ///< seconds for which a hero has stood without hit points
    std::shared_ptr<void> m_Looking;
};

}  // namespace tests
