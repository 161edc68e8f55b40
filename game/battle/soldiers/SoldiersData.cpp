/*
 * Fills a soldier's state from his creature's row and his card, at creation and again whenever
 * either of them changes.
 */
#include "game/battle/soldiers/SoldiersData.h"

namespace game {

// The card mustn't be null. The id is read through the member Poker, which is declared before it
// and so already set, while the parameter has been moved from.
SoldiersData::SoldiersData(int entityId, int typeId, std::string groupName, std::string assetName,
                           const config::MonsterData_Config& monsterDataConfig, std::shared_ptr<game::Poker> poker,
                           CampType campType)
    : EntityData(entityId, typeId, std::move(groupName), std::move(assetName)),
      Poker(std::move(poker)),
      PokerLocalizationId(Poker->PokerLocalizationId),
      SoldierCampType(campType) {
    UpdateByMonsterDataConfig(monsterDataConfig);
}

void SoldiersData::UpdateByMonsterDataConfig(const config::MonsterData_Config& monsterDataConfig) {
    // Only the address is kept, so the row must outlive this object.
    m_Monster = &monsterDataConfig;
    CurHp = m_Monster->Life;
    CurAttack = m_Monster->Attack;
    RatioTypeAddAttr = m_Monster->RatioTypeAddAttr;
    UpdateBoolValueByPoker();
}

void SoldiersData::UpdateBoolValueByPoker() {
    AttackFirst = Poker->ExportPokerIsAttackFirst();
    HolyShield = Poker->ExportPokerIsHolyShield();
}

}  // namespace game
