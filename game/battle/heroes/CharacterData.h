#pragma once

#include <algorithm>
#include <string>

#include "config/rows/EnemyRows.h"
#include "config/rows/HeroRows.h"
#include "game/base/CampType.h"
#include "runtime/scene/EntityData.h"

namespace game {

/// What a hero is shown with, and his hit points.
class CharacterData : public runtime::EntityData {
public:
    CharacterData(int entityId, game::CampType campType, int maxHp, int curHp);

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
    /// The row of the great glass that stands behind him; 0 for none.
    virtual int PhantomId() const = 0;

protected:
    virtual std::string OwnResourceName() const = 0;

private:
    int m_CurHp;
};

/// The hero of the run, as hurt as he is.
class CharacterPlayerData : public CharacterData {
public:
    CharacterPlayerData(int entityId, const config::IHeroConfig& hero, int maxHp, int curHp)
        : CharacterData(entityId, game::CampType::Player, maxHp, curHp), HeroDataConfig(hero) {}
    const config::IHeroConfig& HeroDataConfig;

    int PhantomId() const override { return HeroDataConfig.PhantomId; }

protected:
    std::string OwnResourceName() const override { return HeroDataConfig.ResourceName; }
};

class CharacterEnemyData : public CharacterData {
public:
    /// With as many hit points as a developer has wished for, if he has.
    CharacterEnemyData(int entityId, const config::EnemyData_Config& enemy);
    const config::EnemyData_Config& EnemyDataConfig;

    int PhantomId() const override { return EnemyDataConfig.PhantomId; }

protected:
    std::string OwnResourceName() const override { return EnemyDataConfig.CharImg; }
};

/// Somebody who comes and goes, and doesn't fight. He looks like that enemy.
class CharacterNpcData : public CharacterData {
public:
    CharacterNpcData(int entityId, const config::EnemyData_Config& enemy, engine::Vector3 startPos,
                     engine::Vector3 endPos, float scale)
        : CharacterData(entityId, game::CampType::Npc, enemy.InitHp, enemy.InitHp),
          EnemyDataConfig(enemy),
          StartPos(startPos),
          EndPos(endPos),
          Scale(scale) {}
    const config::EnemyData_Config& EnemyDataConfig;
    const engine::Vector3 StartPos, EndPos;
    const float Scale;

    int PhantomId() const override { return 0; }

protected:
    std::string OwnResourceName() const override { return EnemyDataConfig.CharImg; }
};

}  // namespace game
