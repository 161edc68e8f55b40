#include "game/battle/heroes/CharacterData.h"

#include "game/data/run/TestToolsData.h"

namespace game {

CharacterData::CharacterData(int entityId, game::CampType campType, int maxHp, int curHp)
    : EntityData(entityId, 1, "BusinessAssets", "Hero"), CampType(campType), MaxHp(maxHp), m_CurHp(0) {
    IsOwner = true;
    SetCurHp(curHp);
}

static int HitPointsOf(const config::EnemyData_Config& enemy) {
    const int wished = TestToolsData::GetEnemyMaxHp();
    return wished ? wished : enemy.InitHp;
}

CharacterEnemyData::CharacterEnemyData(int entityId, const config::EnemyData_Config& enemy)
    : CharacterData(entityId, game::CampType::Enemy, HitPointsOf(enemy), HitPointsOf(enemy)), EnemyDataConfig(enemy) {}

}  // namespace game
