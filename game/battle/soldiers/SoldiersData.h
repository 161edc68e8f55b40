#pragma once

#include <memory>
#include <string>

#include "config/rows/MonsterRows.h"
#include "config/rows/RuleRows.h"
#include "game/duel/cards/Poker.h"
#include "runtime/scene/EntityData.h"

namespace game {

/// What a soldier is shown with: his card, his creature, and how hurt he is.
class SoldiersData : public runtime::EntityData {
public:
    SoldiersData(int entityId, int typeId, std::string groupName, std::string assetName,
                 const config::MonsterData_Config& monsterDataConfig, std::shared_ptr<game::Poker> poker,
                 CampType campType);

    const std::shared_ptr<game::Poker> Poker;
    const std::string PokerLocalizationId;
    const CampType SoldierCampType;

    /// What is left of the creature's own hit points and attack; a blow takes from both.
    int CurHp = 0, CurAttack = 0;
    config::RatioType RatioTypeAddAttr{};
    bool AttackFirst = false, HolyShield = false;
    /// His death has been announced.
    bool HasTriggerDie = false;

    const config::MonsterData_Config& MonsterDataConfig() const { return *m_Monster; }
    const config::RaceData_Config* RaceDataConfig() const { return Poker->RaceDataConfig(); }
    // Without any buff
    int BasicAttack() const { return m_Monster->Attack + Poker->PokerPoint2Attack(); }
    int BasicHealth() const { return m_Monster->Life + Poker->PokerPoint2Hp(); }

    /// Another creature, or the same anew: he is unhurt.
    void UpdateByMonsterDataConfig(const config::MonsterData_Config& monsterDataConfig);
    void UpdateBoolValueByPoker();

private:
    const config::MonsterData_Config* m_Monster = nullptr;
};

}  // namespace game
