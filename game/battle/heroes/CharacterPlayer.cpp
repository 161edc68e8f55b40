#include "game/battle/heroes/CharacterPlayer.h"

#include "game/data/DataContainer.h"
#include "game/duel/skills/SkillManager.h"
#include "online/LoginManager.h"
#include "runtime/entry/CustomGameEntry.h"

namespace game {

using runtime::CustomGameEntry;

std::string CharacterPlayer::LocalizationId() const {
    return std::to_string(CustomGameEntry::LoginManager().UserId());
}

void CharacterPlayer::InitSkill(bool removeSkill) {
    const auto& run = CustomGameEntry::Get<DataContainer>();
    std::vector<int> ids = run.RoleSkillData->SkillIds();
    const auto add = [&](const std::vector<int>& more) { ids.insert(ids.end(), more.begin(), more.end()); };
    for (const auto* relic : run.RemainsData->RemainsConfigs()) add(relic->GetSkillIds());
    for (const auto* potion : run.PotionData->PotionConfigs()) {
        if (potion) add(potion->GetSkillIds());
    }
    add(run.BossSkillData->SkillIds());
    CustomGameEntry::Get<SkillManager>().InitSkill(SkillConfigType::GameSkill, ids, this, removeSkill);
}

}  // namespace game
