#pragma once

#include <string>
#include <vector>

#include "game/data/BasePersistenceData.h"

namespace game {

/// The opponent in duels with other players: his run, as he has left it. `UUID` is 0 when there is none.
///
/// While the save of duels is loaded, he stands in the table of enemies under that id, and his merged cards and lasting
/// buffs are known.
class PvpEnemyData : public Model<PvpEnemyPersistenceData, &PersistenceData::PvpEnemyPersistenceData> {
public:
    PvpEnemyData() = default;
    explicit PvpEnemyData(PvpEnemyPersistenceData saved);

    /// Makes a run that comes from outside fit to be fought: lists have sensible lengths, numbers can be counted with,
    /// merged cards are the sender's own and name no files but theirs, texts hold no markup. False when there is no
    /// hero to fight.
    static bool CheckSnapshot(PvpEnemyPersistenceData& enemy);

    // Empty when there is nobody
    /// His deck, without cards that this game doesn't know.
    std::vector<PokerLocalizationData> EnemyPokerDeckDatas() const;
    const std::vector<int>& EnemyBossSkills() const { return Run().BossSkillPersistenceData.Skills; }
    /// Or those that a developer has wished for.
    std::vector<int> EnemyRemainsIds() const;
    const std::vector<ComposePokerSerData>& EnemyComposePokerDataList() const {
        return Run().ComposePokerPersistenceData.ComposePokerSerDataList;
    }
    const std::vector<GameBuffLocalizationData>& EnemyGameBuffDatas() const {
        return Run().GameBuffPersistenceData.GameBuffLocalizationDatas;
    }
    const BattleRoleDataPersistenceData& EnemyBattleRoleData() const { return Run().BattleRoleDataPersistenceData; }

private:
    const PersistenceData& Run() const;
    void ConvertEnemyDataAndAddToTable() const;
};

}  // namespace game
