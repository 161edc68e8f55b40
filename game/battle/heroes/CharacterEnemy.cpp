#include "game/battle/heroes/CharacterEnemy.h"

#include "boot/events/MessengerInfo.h"
#include "game/battle/heroes/CharacterPlayer.h"
#include "game/battle/heroes/PlayerEntityManager.h"
#include "game/data/DataContainer.h"
#include "game/duel/GameLogic.h"
#include "game/duel/events/TriggerManager.h"
#include "game/duel/skills/SkillManager.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"

namespace game {

using config::SkillTriggerType;
using engine::Task;
using runtime::CustomGameEntry;

std::string CharacterEnemy::LocalizationId() const {
    const auto* data = dynamic_cast<const CharacterEnemyData*>(Data());
    return data ? std::to_string(data->EnemyDataConfig.Id) : "";
}

void CharacterEnemy::OnShow(const engine::Value& userData) {
    Character::OnShow(userData);
    const auto* data = dynamic_cast<const CharacterEnemyData*>(Data());
    Gold = data ? data->EnemyDataConfig.InitMoney : 0;
}

void CharacterEnemy::InitSkill(bool removeSkill) {
    CustomGameEntry::Get<SkillManager>().InitSkill(SkillConfigType::GameSkill,
                                                   CustomGameEntry::Get<DataContainer>().MainLineData->EnemySkillIds(),
                                                   this, removeSkill);
}

Task<> CharacterEnemy::GoldChanged(SkillTriggerType type, ResourceChangeType resourceChangeType, int amount) {
    auto info = engine::ReferencePool::Acquire<boot::MessengerInfo>();
    info->intParam1 = static_cast<int>(resourceChangeType);
    info->intParam2 = amount;
    runtime::GameEntry::Messenger().SendEvent(runtime::AZorvEventName::EVENT_ON_ROLE_GOLD_CHANGE, info);
    if (LogicEntityBase* side = CustomGameEntry::Get<GameLogic>().GetEntityBase(CampType())) {
        (type == SkillTriggerType::OnCoinGain ? side->AddCoinGame : side->ConsumeCoinGame) += amount;
    }
    co_await TriggerManager::FireAndWait(type, this, amount);
}

Task<bool> CharacterEnemy::ConsumeGold(int cost, ResourceChangeType resourceChangeType, float playerEffectRatio) {
    cost = MultipliedGold(cost, playerEffectRatio);
    if (Gold < cost && resourceChangeType == ResourceChangeType::EnemySkillCost) co_return false;
    if (Gold < cost && resourceChangeType == ResourceChangeType::EnemyBuffLost) {
        CharacterPlayer* hero = CustomGameEntry::Get<PlayerEntityManager>().CharacterEntityLogic();
        if (!hero) co_return false;
        co_await OnHit(cost - Gold, hero, false, 1, true, false);
    }
    Gold = std::max(0, Gold - cost);
    co_await GoldChanged(SkillTriggerType::OnCoinReduce, resourceChangeType, cost);
    co_return true;
}

Task<> CharacterEnemy::AddGold(int add, ResourceChangeType resourceChangeType, float playerEffectRatio) {
    add = MultipliedGold(add, playerEffectRatio);
    Gold += add;
    co_await GoldChanged(SkillTriggerType::OnCoinGain, resourceChangeType, add);
}

}  // namespace game
