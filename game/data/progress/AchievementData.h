#pragma once

#include <string>
#include <vector>

#include "engine/data/Record.h"

namespace game {

/// What the achievements look at, counted over one run. Whatever changes something here has the achievements of its
/// kind checked.
struct AchievementData {
    RECORD(AchievementData);
    FIELD(int, PveMaxBeatLevel);             ///< the last place that was passed
    FIELD(std::vector<int>, PveRaces);       ///< of the unlocked heroes
    FIELD(std::vector<int>, PveKillEnemys);  ///< enemies beaten, by their ids
    FIELD(int, MaxGoldCount);                ///< held at once
    FIELD(bool, IsCostGoldKillEnemy);
    FIELD(bool, IsPoisonKillEnemy);
    FIELD(int, MaxHitCombo);
    FIELD(int, PveSacrificeMaxCountOneGame);  ///< parts of the hero that were pawned
    FIELD(int, PvpCount);
    FIELD(int, PvpWinCount);
    FIELD(int, PvpFailCount);
    FIELD(int, PvpMaxLevel);
    FIELD(int, PveHandCountMax);  ///< the largest deck that has won a run
    FIELD(int, PveHandCountMin);  ///< the smallest; 0: none has won yet
    FIELD(int, PveMaxLevel);      ///< of any hero
    FIELD(bool, IsPveRejectRevive);

    void SetPveMaxBeatLevel(int level);
    void SetPveRaces(int raceType);
    void SetPveKillEnemys(int enemyId);
    void SetGold(int gold);
    void SetMaxHitCombo(int hitCombo);
    void AddOnePvpCount();
    void AddPvpWinCount();
    void AddPvpFailCount();
    void SetPvpMaxLevel(int level);
    void SetPveBeatHandCount(int handCount);
    /// Counts one more, or begins anew.
    void AddPveSacrificeMaxCountOneGame(bool isClear);
    void TriggerPveSacrifice();
    void SetIsCostGoldKillEnemy();
    void SetIsPoisonKillEnemy();
    void SetIsRejectRevive();
    void SetPveLevel(int level);

    bool CheckPveMaxBeatLevel(int level) const { return PveMaxBeatLevel >= level; }
    bool CheckPveKillEnemy(int enemyId) const;
    /// The one that such a sign compares with: the largest for ">" and ">=", the smallest for "<" and "<=", else 0.
    int GetPveBeatHandCount(const std::string& conditionSign) const;
};

}  // namespace game
