#pragma once

#include <algorithm>
#include <string>

#include "config/rows/EnemyRows.h"
#include "config/rows/HeroRows.h"
#include "game/battle/stage/CampType.h"
#include "runtime/scene/EntityData.h"

namespace game {

/// What a hero is shown with, and his hit points.
class CharacterData : public runtime::EntityData {
public:
    CharacterData(int entityId, std::string assetName, game::CampType campType, int maxHp, int curHp);

    const game::CampType CampType;
    int MaxHp;
    // What buffs add to the maximum
    int FixedMaxHp = 0, FloatMaxHp = 0;
    /// Another figure than his own; empty for none.
    std::string NewResourceName;

    int ExportMaxHp() const { return std::max(1, MaxHp + FixedMaxHp + FloatMaxHp); }
    /// Never more than the maximum; what is above comes back with it. None or less when he has fallen.
    int CurHp() const { return std::min(m_CurHp, ExportMaxHp()); }
    void SetCurHp(int hp) { m_CurHp = std::min(hp, ExportMaxHp()); }

    std::string GetCharacterResourcePath() const {
        return NewResourceName.empty() ? OwnResourceName() : NewResourceName;
    }

protected:
    virtual std::string OwnResourceName() const = 0;

private:
    int m_CurHp;
};

class CharacterPlayerData : public CharacterData {
public:
    CharacterPlayerData(int entityId, const config::IHeroConfig& hero, int maxHp, int curHp)
        : CharacterData(entityId, "Hero", game::CampType::Player, maxHp, curHp), HeroDataConfig(hero) {}
    const config::IHeroConfig& HeroDataConfig;

protected:
    std::string OwnResourceName() const override { return HeroDataConfig.ResourceName; }
};

class CharacterEnemyData : public CharacterData {
public:
    CharacterEnemyData(int entityId, const config::EnemyData_Config& enemy)
        : CharacterData(entityId, "Hero", game::CampType::Enemy, enemy.InitHp, enemy.InitHp), EnemyDataConfig(enemy) {}
    const config::EnemyData_Config& EnemyDataConfig;

protected:
    std::string OwnResourceName() const override { return EnemyDataConfig.CharImg; }
};

}  // namespace game
