#pragma once

#include "config/Row.h"

namespace config {

/// A hero to play.
struct IHeroConfig {
    RECORD(IHeroConfig);
    COLUMN(int, Id);
    TEXT_ID(NameId);
    TEXT_OF(NameId, HeroName);
    PICTURE(ResourceName);
    COLUMN(int, IfPvp);  ///< 1: a hero of the duel mode, 0: of runs
    PICTURE(HeroBgResource);
    COLUMN(int, Dlc);
    IDS_OF(TBRace, HeroRace);
    TEXT_ID(DescId);
    TEXT_OF(DescId, Describe);
    COLUMN(int, UnlockPvpLevel);
    COLUMN(int, StoreId);
    COLUMN(int, UnlockMainline);
    ID_OF(TbHero, PreHero);  ///< whose cleared run opens this one
    COLUMN(int, InitHp);
    COLUMN(int, InitMoney);
    COLUMN(int, InitDiamond);
    COLUMN(std::string, InitCardSet);
    COLUMN(int, DrawCardNum);  ///< size of the battle deck
    COLUMN(int, RedrawNum);
    COLUMN(int, SwapNum);    ///< palmings in a duel
    COLUMN(int, InitPoint);  ///< the limit
    PICTURE(CharImg);
    PICTURE(CardImg);
    ID_OF(TbSkill, Skill1);
    ID_OF(TbSkill, Skill2);
    ID_OF(TbRemains, InitRemains);
    ID_OF(TBEntity, PhantomId);

    std::vector<int> GetSkillIds() const;
};

struct HeroData_Config : IHeroConfig {
    ROW(HeroData_Config, IHeroConfig);
};

struct HeroDataReview_Config : IHeroConfig {
    ROW(HeroDataReview_Config, IHeroConfig);
};

/// A step of the hero's level ladder, which is the rows in file order.
struct HeroUpgrade_Config {
    ROW(HeroUpgrade_Config);
    COLUMN(int, Id);
    COLUMN(int, Level);
    COLUMN(int, TargetLevel);
    COLUMN(int, ExpCost);
};

/// A difficulty above the plain one.
struct AdvancedData_Config {
    ROW(AdvancedData_Config);
    COLUMN(int, Id);
    COLUMN(int, Advanced);
    ID_OF(TBItem, InitItem);
    TEXT_ID(DescId);
};

}  // namespace config
