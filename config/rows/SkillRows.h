#pragma once

#include "config/Row.h"

namespace config {

/// An ability of a hero, relic, card, potion or boss. Its effects run before its buffs.
struct Skill_Config {
    ROW(Skill_Config);
    COLUMN(int, Id);
    TEXT_ID(NameId);
    TEXT_OF(NameId, SkillName);
    COLUMN(config::SkillType, SkillTypeEnums);  ///< whose ability it is
    ID_OF(TbTrigger, TriggerId);
    COLUMN(config::SkillTriggerType, SkillType);  ///< the moment; left out, that of its trigger
    TEXT_ID(DescId);
    TEXT_OF(DescId, SkillDesc);
    PICTURE(Img);
    COLUMN(int, CoolDownAmount);
    COLUMN(config::DurationType, CoolDownType);
    COLUMN(config::ResourceType, CostType);
    COLUMN(int, CostAmount);
    IDS_OF(TbEffects, Effects);
    IDS_OF(TbBuff, Buffs);
    ID_OF(TBEntity, SkillEffectEntityId);
};

/// A condition: the moment, whose it is, filters, each how many-th time, and a comparison. 0 is any.
struct Trigger_Config {
    ROW(Trigger_Config);
    COLUMN(int, Id);
    COLUMN(std::string, TriggerName);
    COLUMN(config::SkillTriggerType, TriggerType);
    TEXT_ID(DescId);
    TEXT_OF(DescId, TriggerDesc);
    ID_OF(TbMonster, TriggerMonster);
    ID_OF(TbCard, TriggerCard);
    COLUMN(int, TriggerPoint);
    ID_OF(TbSkill, TriggerSkill);
    COLUMN(int, IsTriggerSelfbuff);  ///< 1: looks at the buff that the event brings
    ID_OF(TbBuff, TriggerBuff);
    COLUMN(int, TriggerCount);
    COLUMN(config::TargetType, TriggerTarget);
    COLUMN(config::Attributes, TriggerAttribute);
    COLUMN(std::string, Operator);  ///< "e" equal, "g" greater, "l" less, "%" a multiple
    COLUMN(int, Amount);
};

}  // namespace config
