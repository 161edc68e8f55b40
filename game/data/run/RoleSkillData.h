#pragma once

#include <vector>

#include "game/data/BasePersistenceData.h"

namespace game {

/// What the hero can do, each once. Nothing here saves.
class RoleSkillData : public Model<RoleSkillPersistenceData, &PersistenceData::RoleSkillPersistenceData> {
public:
    RoleSkillData() = default;
    explicit RoleSkillData(const RoleSkillPersistenceData& saved);

    const std::vector<int>& SkillIds() const { return RoleSkills; }
    bool HasSkill(int id) const;
    /// False, with an error line, when he has it.
    bool AddSkills(int id);
    void RemoveSkill(int id);
};

}  // namespace game
