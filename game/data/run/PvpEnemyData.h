#pragma once

#include <string>
#include <vector>

#include "game/data/BasePersistenceData.h"

namespace game {

/// The opponent in duels with other players: his run, as he has left it. `UUID` is 0 when there is none.
///
/// While the save of duels is loaded, he stands in the table of enemies under that id, and his merged cards and lasting
/// buffs are known. A run that `CheckSnapshot` refuses is nobody's.
class PvpEnemyData : public Model<PvpEnemyPersistenceData, &PersistenceData::PvpEnemyPersistenceData> {
public:
    PvpEnemyData() = default;
    explicit PvpEnemyData(PvpEnemyPersistenceData saved);

    // Empty when there is nobody
    const std::vector<PokerLocalizationData>& EnemyPokerDeckDatas() const {
        return Save().PokerPersistenceData.SinglePokerDeckDatas;
    }
    const std::vector<int>& EnemyBossSkills() const { return Save().BossSkillPersistenceData.Skills; }
    /// Or those that a developer has wished for.
    std::vector<int> EnemyRemainsIds() const;
    const std::vector<ComposePokerSerData>& EnemyComposePokerDataList() const {
        return Save().ComposePokerPersistenceData.ComposePokerSerDataList;
    }
    const std::vector<GameBuffLocalizationData>& EnemyGameBuffDatas() const {
        return Save().GameBuffPersistenceData.GameBuffLocalizationDatas;
    }
    const BattleRoleDataPersistenceData& EnemyBattleRoleData() const { return Save().BattleRoleDataPersistenceData; }

private:
    const PersistenceData& Save() const;
    void ConvertEnemyDataAndAddToTable() const;
};

}  // namespace game
