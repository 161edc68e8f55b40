#include "game/battle/heroes/CharacterPlayer.h"

#include "boot/events/MessengerInfo.h"
#include "config/Tables.h"
#include "config/tables/ItemTables.h"
#include "game/Game.h"
#include "game/data/DataContainer.h"
#include "game/duel/skills/SkillManager.h"
#include "online/LoginManager.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/CustomGameEntry.h"

namespace game {

using runtime::AZorvEventName;
using runtime::CustomGameEntry;

static SkillManager& Skills() {
    return CustomGameEntry::Get<SkillManager>();
}

std::string CharacterPlayer::LocalizationId() const {
    return std::to_string(CustomGameEntry::LoginManager().UserId());
}

void CharacterPlayer::InitSkill(bool removeSkill) {
    const auto& run = Run();
    std::vector<int> ids = run.RoleSkillData->SkillIds();
    const auto add = [&](const std::vector<int>& more) { ids.insert(ids.end(), more.begin(), more.end()); };
    for (const auto* relic : run.RemainsData->RemainsConfigs()) add(relic->GetSkillIds());
    Skills().InitSkill(SkillConfigType::GameSkill, ids, this, removeSkill);
    for (const auto* potion : run.PotionData->PotionConfigs()) {
        if (potion) LearnFrom(*potion);
    }
    Skills().InitSkill(SkillConfigType::GameSkill, run.BossSkillData->SkillIds(), this, false);
}

/// Two of a kind share their skills.
void CharacterPlayer::LearnFrom(const config::Potion_Config& potion) {
    std::vector<int> ids = potion.GetSkillIds();
    std::erase_if(ids, [this](int id) { return Skills().SkillObserverHasSkill(this, id) != nullptr; });
    Skills().InitSkill(SkillConfigType::GameSkill, ids, this, false);
}

void CharacterPlayer::OnShow(const engine::Value& userData) {
    Character::OnShow(userData);
    Panel().characterGold->SetGold(Hero().Gold, true);
    Listen({true});
}

void CharacterPlayer::OnHide(bool isShutdown, const engine::Value& userData) {
    Character::OnHide(isShutdown, userData);
    Listen({false});
}

void CharacterPlayer::Listen(boot::Listening to) {
    to(AZorvEventName::EVENT_ON_CAHNGE_REMAINS, engine::On<&CharacterPlayer::OnRemainsChange>(this));
    to(AZorvEventName::EVENT_ON_POTION_CHANGE, engine::On<&CharacterPlayer::OnAddPotion>(this));
    to(AZorvEventName::EVENT_ON_ROLE_GOLD_CHANGE, engine::On<&CharacterPlayer::UpdateGold>(this));
}

void CharacterPlayer::OnRemainsChange(const engine::Value& sender) {
    const auto* info = sender.Find<boot::MessengerInfo>();
    const auto* relic = info ? Tables().TbRemains->GetOrDefault(info->intParam1) : nullptr;
    if (!relic) return;
    if (Run().RemainsData->HasRemains(relic->Id)) {
        Skills().InitSkill(SkillConfigType::GameSkill, relic->GetSkillIds(), this, false);
    } else {
        for (const int id : relic->GetSkillIds()) Skills().RemoveSkill(this, id);
    }
}

void CharacterPlayer::OnAddPotion(const engine::Value& sender) {
    const auto* info = sender.Find<boot::MessengerInfo>();
    const auto* potion = info ? Tables().TBPotion->GetOrDefault(info->intParam1) : nullptr;
    if (potion) LearnFrom(*potion);
}

void CharacterPlayer::UpdateGold() {
    Panel().characterGold->SetGold(Hero().Gold, false);
}

bool CharacterPlayer::ShowsOff(const SkillBase& skill) const {
    return skill.SkillType() == config::SkillType::RoleActiveSkill ||
           skill.SkillType() == config::SkillType::BossActiveSkill;
}

}  // namespace game
