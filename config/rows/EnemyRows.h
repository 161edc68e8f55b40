#pragma once

#include <memory>

#include "config/Row.h"
#include "engine/math/Vector.h"

namespace config {

/// The columns of an enemy, as they are filled in for another player's hero.
struct EnemyPvpDataProperty {
    RECORD(EnemyPvpDataProperty);
    COLUMN(int, Id);
    COLUMN(std::string, HeroName);
    COLUMN(int, InitHp);
    COLUMN(int, InitMoney);
    COLUMN(int, InitCardSet);
    COLUMN(int, InitPoint);
    COLUMN(int, StopPoint);
    COLUMN(int, StopPointNeg);  ///< stops drawing this far below its limit
    COLUMN(float, DummyRatio);  ///< chance that it draws blindly
    PICTURE(CharImg);
    PICTURE(CardImg);
    ID_OF(TbSkill, Skill1);
    ID_OF(TbSkill, Skill2);
    ID_OF(TbSkill, Skill3);
    ID_OF(TbSkill, Skill4);
    ID_OF(TBEntity, PhantomId);
};

/// An enemy hero.
struct EnemyData_Config : EnemyPvpDataProperty {
    ROW(EnemyData_Config, EnemyPvpDataProperty);

    bool IsPvp = false;                                     ///< another player's hero
    std::shared_ptr<EnemyPvpDataProperty> EnemyPvpPvpData;  ///< what such a row was made from

    std::vector<int> GetSkillIds() const;
    static EnemyData_Config SpawnPvpData(std::shared_ptr<EnemyPvpDataProperty> property);
};

/// A visual effect, bullet or phantom figure. Times are seconds of game time.
struct EntityDataConfig {
    ROW(EntityDataConfig);
    COLUMN(int, Id);
    COLUMN(std::string, AssetName);
    ID_OF(TbSounds_Config, EffectSoundId);
    COLUMN(float, EffectSoundDelayTime);
    COLUMN(bool, IsTargetSelf);
    COLUMN(bool, IsOnParent);
    COLUMN(float, DelayOffset);
    COLUMN(bool, AutoReadAnimLifeTime);
    COLUMN(float, LifeTime);
    COLUMN(float, DemageTriggerTime);  ///< when its hit lands; 0: at the end
    COLUMN(engine::Vector3, Positon);
    COLUMN(engine::Vector3, RotationPlayer);
    COLUMN(engine::Vector3, RotationEnemy);
    FIELD(engine::Vector3, Scale, 1, 1, 1);
};

}  // namespace config
