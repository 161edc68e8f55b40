#pragma once

#include <memory>
#include <utility>

#include "config/Row.h"

namespace config {

/// The columns of a creature, as saves keep them of merged ones.
struct MonsterDataProperty {
    RECORD(MonsterDataProperty);
    COLUMN(int, Id);
    TEXT_OF(MonsterId, MonsterName);
    TEXT_ID(MonsterId);  ///< its name
    ID_OF(TBRace, RaceId);
    TEXT_ID(DescId);
    TEXT_OF(DescId, Desc);
    COLUMN(int, Rank);
    COLUMN(int, Attack);
    COLUMN(int, Life);
    COLUMN(int, HitCombo);
    COLUMN(int, DamageReduce);
    COLUMN(int, HolyShield);  ///< above 0: the flag is set; so for the next two
    COLUMN(int, AttackFirst);
    COLUMN(int, Consume);
    COLUMN(config::RatioType, RatioTypeAddAttr);
    ID_OF(TBMonsterSkill, Skill1);
    FIELD_NOTE("MutationType", int, MutationType1);
    COLUMN(std::string, SkillName);
    ID_OF(TBMonsterSkill, Skill2);
    FIELD_NOTE("MutationType", int, MutationType2);
    COLUMN(std::string, SkillName2);
    ID_OF(TBMonsterSkill, Skill3);
    FIELD_NOTE("MutationType", int, MutationType3);
    COLUMN(std::string, SkillName3);
    ID_OF(TBMonsterSkill, Skill4);
    FIELD_NOTE("MutationType", int, MutationType4);
    COLUMN(std::string, SkillName4);
    ID_OF(TBEntity, AttackType);  ///< the effect of its attack
    PICTURE(ResourceName);
    COLUMN(std::string, EffectName);
};

/// A creature: the soldier that a card becomes.
struct MonsterData_Config : MonsterDataProperty {
    ROW(MonsterData_Config, MonsterDataProperty);

    bool IsCompose = false;                               ///< merged while the game runs
    std::shared_ptr<MonsterDataProperty> MonsterSerData;  ///< what a merged creature was made from

    std::vector<int> GetSkillIds() const;
    std::vector<std::pair<int, MutationType>> GetSkillIdAndMutationTypes() const;
    static MonsterData_Config SpawnComposeData(std::shared_ptr<MonsterDataProperty> property);
};

/// An ability of creatures.
struct MonsterSkill_Config {
    ROW(MonsterSkill_Config);
    COLUMN(int, Id);
    TEXT_ID(NameId);
    TEXT_OF(NameId, SkillName);
    COLUMN(config::MutationType, MutationType);  ///< Good and Bad ones can come with a merge
    ID_OF(TbTrigger, TriggerId);
    COLUMN(config::SkillType, SkillTypeEnums);
    COLUMN(config::SkillTriggerType, SkillType);  ///< the moment; left out, that of its trigger
    TEXT_ID(DescId);
    TEXT_OF(DescId, SkillDesc);
    PICTURE(Img);
    COLUMN(config::SoldierAnimation, Animation);
    IDS_OF(TbBuff, Buffs);
};

}  // namespace config
