#include "game/battle/heroes/PlayerEntityManager.h"

#include "game/data/DataContainer.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/scene/EntityComponentExtension.h"
#include "runtime/time/AwaitableExtensions.h"

namespace game {

using engine::Task;
using runtime::AwaitableExtensions;
using runtime::CustomGameEntry;
using runtime::GameEntry;

Character* PlayerEntityManager::GetPlayerRole(CampType campType) const {
    if (campType == CampType::Player) return CharacterEntityLogic();
    return campType == CampType::Enemy ? CharacterEnemyEntityLogic() : nullptr;
}

int PlayerEntityManager::GetRoleCurHpByCampType(CampType campType) const {
    const Character* hero = GetPlayerRole(campType);
    return hero && hero->Data() ? hero->Data()->CurHp() : 0;
}

int PlayerEntityManager::GetRoleGoldByCampType(CampType campType) const {
    if (campType == CampType::Player) return CustomGameEntry::Get<DataContainer>().BattleRoleData->Gold;
    const CharacterEnemy* enemy = campType == CampType::Enemy ? CharacterEnemyEntityLogic() : nullptr;
    return enemy ? enemy->Gold : 0;
}

Task<> PlayerEntityManager::SpawnPlayerEntity() {
    const auto& run = *CustomGameEntry::Get<DataContainer>().BattleRoleData;
    if (!run.HeroDataConfig) co_return;
    const auto data = std::make_shared<CharacterPlayerData>(runtime::EntityComponentExtension::GenEntityId(),
                                                            *run.HeroDataConfig, run.MaxHp, run.CurrentCurHp());
    const auto entity = co_await AwaitableExtensions::ShowEntityAsync(
        GameEntry::Entity(), engine::EntityLogicType::Of<CharacterPlayer>(), "Player", 1, data);
    if (entity) m_Player = entity->Owner().Get<CharacterPlayer>();
}

Task<> PlayerEntityManager::SpawnEnemyEntity() {
    const auto* enemy = CustomGameEntry::Get<DataContainer>().MainLineData->EnemyConfig();
    if (!enemy) co_return;
    const auto data = std::make_shared<CharacterEnemyData>(runtime::EntityComponentExtension::GenEntityId(), *enemy);
    const auto entity = co_await AwaitableExtensions::ShowEntityAsync(
        GameEntry::Entity(), engine::EntityLogicType::Of<CharacterEnemy>(), "Enemy", 1, data);
    if (entity) m_Enemy = entity->Owner().Get<CharacterEnemy>();
}

void PlayerEntityManager::RemoveEntity(CampType campType) {
    if (campType == CampType::Player) {
        m_Player = {};
    } else {
        m_Enemy = {};
    }
}

void PlayerEntityManager::SetActiveCharacter(CampType campType, bool active) {
    if (Character* hero = GetPlayerRole(campType)) hero->Owner().SetActive(active);
}

void PlayerEntityManager::OnLeaveScene() {
    m_Player = {};
    m_Enemy = {};
}

}  // namespace game
