#include "config/tables/SkillTables.h"

#include "engine/core/Random.h"

namespace config {

std::vector<const Skill_Config*> TbSkill::GetDataBySkillType(SkillType skillType) const {
    return RowsWhere<Skill_Config>(DataList(),
                                   [&](const Skill_Config& row) { return row.SkillTypeEnums == skillType; });
}

std::vector<int> TbSkill::RandomGetEnemySkillList(MainlineType mainlineType) const {
    const std::size_t wanted = mainlineType == MainlineType::Boss        ? 3
                               : mainlineType == MainlineType::JYMonster ? 2
                               : mainlineType == MainlineType::Monster   ? 1
                                                                         : 0;
    if (!wanted) return {};
    std::vector<int> ids;
    for (const auto* skill : GetDataBySkillType(SkillType::RemainsPassiveSkill)) ids.push_back(skill->Id);
    if (ids.size() < wanted) return ids;
    auto& random = engine::RandomOf(engine::RandomStream::General);
    for (std::size_t i = 0; i < wanted; ++i) {
        std::swap(ids[i], ids[random.Range(static_cast<int>(i), static_cast<int>(ids.size()))]);
    }
    ids.resize(wanted);
    return ids;
}

TbTrigger::TbTrigger(ByteBuf& buf) : Table(buf) {
    for (const auto* trigger : DataList()) _triggerConfigs[trigger->TriggerType].push_back(trigger);
}

const std::vector<const Trigger_Config*>* TbTrigger::GetTriggerConfigsByTriggerType(
    SkillTriggerType triggerType) const {
    const auto found = _triggerConfigs.find(triggerType);
    return found == _triggerConfigs.end() ? nullptr : &found->second;
}

}  // namespace config
