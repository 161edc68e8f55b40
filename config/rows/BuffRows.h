#pragma once

#include "config/Row.h"

namespace config {

/// One attribute change of a buff; the texts are evaluated each time the buff acts.
struct AttributesAndMulti {
    config::Attributes Attributes;
    std::string StringAttributesValue;
    config::RatioType RatioType;
    std::string RatioMulti;
};

/// Who is meant: columns of the same name, numbered 1 (on whom a buff is put) and 2 (on whom it acts).
struct TargetSpec {
    config::TargetType Type = TargetType::None;
    config::TargetRangeType Range = TargetRangeType::None;
    int Amount = 0;
    config::TargetSelectType Select = TargetSelectType::None;
    config::RaceType Race = RaceType::None;
};

/// A buff: what it does, how it stacks and lasts, whom it is put on and on whom it acts.
///
/// Amounts are a whole number, or "1" or "2" (the owner, the first target), an attribute, an operator and a number, as
/// in "1,Fuel,*,1". For RatioTypeAddAttr they name a ratio. Ratio texts are a number for Const and a race for
/// RaceCount.
struct BuffData_Config {
    ROW(BuffData_Config);
    COLUMN(int, Id);
    TEXT_ID(DescId);
    TEXT_OF(DescId, Desc);
    TEXT_ID(NameId);
    TEXT_OF(NameId, BuffName);
    COLUMN(config::ChangeType, BuffType);
    COLUMN(config::StackType, StackType);
    COLUMN(int, DurationAmount);
    COLUMN(config::DurationType, DurationType);
    ID_OF(TBEntity, Target1Animation);       ///< played on the owner
    ID_OF(TBEntity, Target2Animation);       ///< played on each target
    ID_OF(TBEntity, GlobalAnimationEffect);  ///< played once, at the first target
    PICTURE(Unit);                           ///< the new figure that ChangeUnit gives
    PICTURE(Icon);
    IDS_OF(TbEffects, Effects);
    IDS_OF(TbBuff, Buffs);
    ID_OF(TBEntity, BulletEffect);
    COLUMN(int, IsDeadRemove);  ///< not 0: goes when the owner is revived
    COLUMN(int, IsShowIcon);    ///< 1: has an icon beside its owner
    ID_OF(TbTrigger, TriggerId);
    COLUMN(config::TargetType, TargetType1);
    COLUMN(config::TargetRangeType, TargetRange1);
    COLUMN(int, TargetAmount1);
    COLUMN(config::TargetSelectType, TargetSelect1);
    COLUMN(config::RaceType, Target1Race);
    COLUMN(config::TargetType, TargetType2);
    COLUMN(config::TargetRangeType, TargetRange2);
    COLUMN(int, TargetAmount2);
    COLUMN(config::TargetSelectType, TargetSelect2);
    COLUMN(config::RaceType, Target2Race);
    ID_OF(TbCard, CardId);
    COLUMN(config::Attributes, FixedAttributeChange);
    COLUMN(std::string, FixedChange);
    COLUMN(config::RatioType, ChangeRatioType);
    COLUMN(std::string, ChangeRatio);
    COLUMN(config::Attributes, Attribute1);
    COLUMN(std::string, AttributeAmount1);
    COLUMN(config::RatioType, Amount1RatioType);
    COLUMN(std::string, Amount1Ratio);
    COLUMN(config::Attributes, Attribute2);
    COLUMN(std::string, AttributeAmount2);
    COLUMN(config::RatioType, Amount2RatioType);
    COLUMN(std::string, Amount2Ratio);
    COLUMN(config::Attributes, Attribute3);
    COLUMN(std::string, AttributeAmount3);
    COLUMN(config::RatioType, Amount3RatioType);
    COLUMN(std::string, Amount3Ratio);

    /// For more than the duel in which it comes.
    bool IsLasting() const { return DurationType == config::DurationType::Game && DurationAmount > 1; }
    /// The fixed change, if there is one.
    const std::vector<AttributesAndMulti>& GetFixedAttributesAndMultis() const { return _fixedAttributesAndMultis; }
    /// The changes 1 to 3 that are in use.
    const std::vector<AttributesAndMulti>& GetFloatAttributesAndMultis() const { return _floatAttributesAndMultis; }
    /// All ratio kinds of the row but None, also beside an unused attribute.
    std::vector<RatioType> GetEffectRatioTypes() const;
    /// Number 1 or 2.
    TargetSpec Target(int number) const;

    void PostInit();

    std::vector<AttributesAndMulti> _fixedAttributesAndMultis;
    std::vector<AttributesAndMulti> _floatAttributesAndMultis;
};

/// An effect on the cards of a pile.
struct Effects_Config {
    ROW(Effects_Config);
    COLUMN(int, Id);
    TEXT_ID(DescId);
    COLUMN(std::string, EffectName);
    COLUMN(config::EffectType, EffectType);
    COLUMN(config::TargetType, TargetType1);
    COLUMN(config::TargetRangeType, TargetRange1);
    COLUMN(int, TargetAmount1);
    COLUMN(config::TargetSelectType, TargetSelect1);
    COLUMN(config::TargetType, TargetType2);
    COLUMN(config::TargetRangeType, TargetRange2);
    COLUMN(int, TargetAmount2);
    COLUMN(config::TargetSelectType, TargetSelect2);
    ID_OF(TbCard, CardId);  ///< the cards that an Insert makes
    IDS_OF(TbBuff, Buffs);  ///< go onto the cards that the effect touched
    COLUMN(int, AttributeAmount1);

    TargetSpec Target(int number) const;
};

/// How an attribute or ratio shows in tips.
struct Attribute_Config {
    ROW(Attribute_Config);
    COLUMN(int, Id);
    COLUMN(std::string, Name);  ///< member name of Attributes or RatioType
    TEXT_ID(DescribeId);
    COLUMN(int, IsPercent);
    COLUMN(int, IsFloat);
    COLUMN(int, IsNegative);  ///< 1: shown without any sign
    COLUMN(int, IsNotNumber);
};

}  // namespace config
