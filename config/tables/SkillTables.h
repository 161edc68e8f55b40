#pragma once

#include <map>

#include "config/Table.h"
#include "config/rows/SkillRows.h"

namespace config {

class TbSkill : public Table<Skill_Config, &Skill_Config::Id> {
public:
    using Table::Table;

    std::vector<const Skill_Config*> GetDataBySkillType(SkillType skillType) const;
    /// Relic abilities by chance: 3 for a boss, 2 for an elite, 1 for a plain fight.
    std::vector<int> RandomGetEnemySkillList(MainlineType mainlineType) const;
};

class TbTrigger : public Table<Trigger_Config, &Trigger_Config::Id> {
public:
    explicit TbTrigger(ByteBuf& buf);

    /// Null when no row waits for that moment.
    const std::vector<const Trigger_Config*>* GetTriggerConfigsByTriggerType(SkillTriggerType triggerType) const;

private:
    std::map<SkillTriggerType, std::vector<const Trigger_Config*>> _triggerConfigs;
};

}  // namespace config
