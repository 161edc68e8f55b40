#pragma once

namespace game {

/// A number of cups as a place on the ladder of duels with other players.
struct CupProgressModel {
    int currentLevel = 0;
    int currentCup = 0;     ///< in that level
    int maxCupInLevel = 0;  ///< that lead to the next one; 0 in the last
    int totalCups = 0;

    static CupProgressModel CreateByTotalCups(int totalCups);
    /// What a run of duels brings to somebody who stands here: a cup for each win, and less for each loss. It may take
    /// some away, but never beyond the last rank that is safe.
    int GetFinalCupsInPvp(int winCups, int loseHp) const;
};

}  // namespace game
