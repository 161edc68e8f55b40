/*
 * Keeps the ids of the hero's skills and leaves the handling of the list to OwnedIds, adding only
 * the table that tells which saved ids are known and the event for a change.
 */
#include "game/data/run/RoleSkillData.h"

#include "config/Tables.h"
#include "config/tables/SkillTables.h"
#include "game/Game.h"
#include "game/data/run/OwnedIds.h"
#include "runtime/constants/EventNames.h"

namespace game {

static constexpr auto RoleSkillsChanged = runtime::AZorvEventName::EVENT_ON_CAHNGE_ROLESKILLS;

RoleSkillData::RoleSkillData(const RoleSkillPersistenceData& saved) {
    RoleSkills = OwnedIds::Load(saved.RoleSkills, "RoleSkillPersistenceData.RoleSkills",
                                [](int id) { return Tables().TbSkill->GetOrDefault(id) != nullptr; });
}

bool RoleSkillData::HasSkill(int id) const {
    return OwnedIds::Has(RoleSkills, id);
}

bool RoleSkillData::AddSkills(int id) {
    // The result is passed on, so callers can tell a refused skill.
    return OwnedIds::Add(RoleSkills, id, RoleSkillsChanged, "RoleSkillData AddSkill");
}

void RoleSkillData::RemoveSkill(int id) {
    OwnedIds::Remove(RoleSkills, id, RoleSkillsChanged);
}

}  // namespace game
