#pragma once

namespace game {

/// A number of cups as a place on the ladder of duels with other players.
struct CupProgressModel {
    int currentLevel = 0;
    int currentCup = 0;     ///< in that level
    int maxCupInLevel = 0;  ///< that lead to the next one
    int totalCups = 0;

    static CupProgressModel CreateByTotalCups(int totalCups);
};

}  // namespace game
