#pragma once

#include <vector>

#include "game/data/BasePersistenceData.h"

namespace game {

/// Skills won from bosses, each once. Nothing here saves.
class BossSkillData : public Model<BossSkillPersistenceData, &PersistenceData::BossSkillPersistenceData> {
public:
    /// A duel has buttons for so many; nothing offers him more.
    static constexpr int MostSkills = 2;

    BossSkillData() = default;
    explicit BossSkillData(const BossSkillPersistenceData& saved);

    std::vector<int> SkillIds() const;
    bool HasSkill(int id) const;
    bool IsFull() const { return std::ssize(Skills) >= MostSkills; }
    /// False when he has it, with an error line, or when it is no boss's.
    bool AddSkills(int id);
    void RemoveSkill(int id);
};

}  // namespace game
