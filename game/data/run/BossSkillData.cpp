#include "game/data/run/BossSkillData.h"

#include "config/Tables.h"
#include "config/tables/SkillTables.h"
#include "game/Game.h"
#include "game/data/run/OwnedIds.h"
#include "game/data/run/TestToolsData.h"
#include "runtime/constants/EventNames.h"

namespace game {

static constexpr auto BossSkillsChanged = runtime::AZorvEventName::EVENT_ON_CHANGE_BOSSSKILLS;

static bool IsBossSkill(int id) {
    const auto* skill = Tables().TbSkill->GetOrDefault(id);
    return skill && skill->SkillTypeEnums == config::SkillType::BossActiveSkill;
}

BossSkillData::BossSkillData(const BossSkillPersistenceData& saved) {
    Skills = OwnedIds::Load(saved.Skills, "BossSkillPersistenceData.Skills", IsBossSkill);
}

std::vector<int> BossSkillData::SkillIds() const {
    const std::vector<int> wished = TestToolsData::GetPlayerBossListIds();
    return wished.empty() ? Skills : wished;
}

bool BossSkillData::HasSkill(int id) const {
    return OwnedIds::Has(Skills, id);
}

bool BossSkillData::AddSkills(int id) {
    return IsBossSkill(id) && OwnedIds::Add(Skills, id, BossSkillsChanged, "BossSkillData AddSkill");
}

void BossSkillData::RemoveSkill(int id) {
    OwnedIds::Remove(Skills, id, BossSkillsChanged);
}

}  // namespace game
