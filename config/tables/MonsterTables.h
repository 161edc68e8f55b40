#pragma once

#include "config/ComposedRows.h"
#include "config/Table.h"
#include "config/rows/MonsterRows.h"

namespace config {

/// All creatures, and those that are merged while the game runs, by the same steps as their cards in `TbCard`.
class TbMonster : public Table<MonsterData_Config, &MonsterData_Config::Id> {
public:
    using Table::Table;

    /// A merged creature of a save or of another player. When its id is taken, or when something in it can't come from
    /// a merge, that is logged and the table stays as it is; the result is the row all the same.
    const MonsterData_Config& LoginLoadComposeData(std::shared_ptr<MonsterDataProperty> monsterDataProperty);
    const MonsterData_Config& SpawnTempComposeData(std::shared_ptr<MonsterDataProperty> monsterDataProperty);
    void ClearTempComposeData() { TempComposeMonsterIdList.Clear(); }
    void ClearOnGameTempComposeMonsterData() { OnGameTempComposeMonsterIdList.Clear(); }
    void RevertComposeData() { Revert(TempComposeMonsterIdList); }
    void RevertOneGameComposeData() { Revert(OnGameTempComposeMonsterIdList); }
    void ClearComposeConfig();
    void ClearAllEnemyComposeConfig(int uuid, int playerMaxComposePokerCount);

    PendingIds TempComposeMonsterIdList;
    PendingIds OnGameTempComposeMonsterIdList;

private:
    bool AddComposed(const MonsterData_Config& row);
    void Revert(PendingIds& ids);
};

class TBMonsterSkill : public Table<MonsterSkill_Config, &MonsterSkill_Config::Id> {
public:
    using Table::Table;
    using Skills = std::vector<const MonsterSkill_Config*>;

    /// Null when the table is empty.
    const MonsterSkill_Config* GetRandomSkill() const;
    Skills GetAllUsefulSkill() const;
    Skills GetAllHarmfulSkill() const;
};

}  // namespace config
