/*
 * Declares the row types of six tables: named values, achievements, troupes, tutorial steps,
 * scenes and sounds. They hold columns and no logic of their own, so the rules between columns and
 * tables are tested elsewhere, many of them by CheckGameRules.
 */
#pragma once

#include "config/Row.h"

namespace config {

/// A named value of the whole game; each key uses one of the four.
struct BaseConfig_Config {
    ROW(BaseConfig_Config);
    COLUMN(std::string, Key);
    // Keys such as boss_id keep the id of another row or text here. For those 0 stands for none
    // and isn't looked up.
    COLUMN(int, IntValue);
    COLUMN(std::string, StringValue);
    COLUMN(float, FloatValue);
    // hero_init_cards and tutor_init_cards list card ids here, in digits.
    COLUMN(std::vector<std::string>, ListStringValue);
};

struct Achievement_Config {
    ROW(Achievement_Config);
    COLUMN(int, Id);
    COLUMN(std::string, AchievementId);
    COLUMN(std::string, DisplayName);
    PICTURE(UnlockedIcon);
    PICTURE(LockedIcon);
    COLUMN(int, TriggerType);
    COLUMN(bool, Hidden);
    COLUMN(AchievementCondition, UnlockConditionType);
    COLUMN(std::string, ConditionSign);  ///< ">", ">=", "<", "<=", "=="; empty is "=="
    // For the three Pvp counts CheckGameRules reports a value above what one run can reach.
    COLUMN(int, UnlockConditionValue);
};

/// A troupe.
struct RaceData_Config {
    ROW(RaceData_Config);
    COLUMN(int, Id);
    TEXT_ID(NameId);
    TEXT_OF(NameId, RaceName);
    COLUMN(RaceType, MonsterRace);
    TEXT_ID(DescId);
    TEXT_OF(DescId, RaceDesc);
    PICTURE(BackImg);
    PICTURE(RaceLogo);
};

/// A step of the tutorial.
struct Tutor_Config {
    ROW(Tutor_Config);
    COLUMN(int, Id);
    ID_OF(TBMainline, Mainline);
    COLUMN(int, Step);
    TEXT_ID(TitleId);
    TEXT_ID(TextId);
};

struct SceneDataConfig {
    ROW(SceneDataConfig);
    COLUMN(int, Id);
    COLUMN(std::string, Name);
    COLUMN(int, SceneType);
    COLUMN(std::string, AssetName);
    ID_OF(TbSounds_Config, BackgroundMusicId);
};

struct Sounds_Config {
    ROW(Sounds_Config);
    COLUMN(int, Id);
    COLUMN(std::string, GroupName);
    COLUMN(std::string, SoundName);
    // Being text, it could hold a word, which CheckGameRules reports.
    COLUMN(std::string, SoundPriority);  ///< a whole number
    FIELD(float, SoundVolume, 1);
    COLUMN(int, Loop);  ///< 1: goes on until stopped
    COLUMN(int, SpatialBlend);
    COLUMN(float, Distance);
};

}  // namespace config
