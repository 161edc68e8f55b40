#pragma once

#include <map>

#include "config/Table.h"
#include "config/rows/BuffRows.h"
#include "config/rows/EventRows.h"
#include "config/rows/HeroRows.h"
#include "config/rows/RuleRows.h"

namespace config {

class TbBaseConfig : public Table<BaseConfig_Config, &BaseConfig_Config::Key> {
public:
    using Table::Table;
};

class TbBuff : public Table<BuffData_Config, &BuffData_Config::Id> {
public:
    using Table::Table;
};

class TbEffects : public Table<Effects_Config, &Effects_Config::Id> {
public:
    using Table::Table;
};

class TbAttribute : public Table<Attribute_Config, &Attribute_Config::Name> {
public:
    using Table::Table;
};

class TBEvent : public Table<EventData_Config, &EventData_Config::Id> {
public:
    using Table::Table;
};

class TBDialog : public Table<DialogData_Config, &DialogData_Config::Id> {
public:
    using Table::Table;
};

class TBAdvanced : public Table<AdvancedData_Config, &AdvancedData_Config::Advanced> {
public:
    using Table::Table;
    /// The highest difficulty; 0 when there is none above the plain one.
    int GetMaxAdvance() const;
};

class TbAchievement : public Table<Achievement_Config, &Achievement_Config::AchievementId> {
public:
    explicit TbAchievement(ByteBuf& buf);
    /// In file order; empty when there are none.
    const std::vector<const Achievement_Config*>& GetAchievementList(AchievementCondition unlockConditionType) const;

private:
    std::map<AchievementCondition, std::vector<const Achievement_Config*>> m_AchievementDict;
};

class TBRace : public Table<RaceData_Config, &RaceData_Config::Id> {
public:
    using Table::Table;
};

class TBScene : public Table<SceneDataConfig, &SceneDataConfig::Id> {
public:
    using Table::Table;
};

class TbSounds_Config : public Table<Sounds_Config, &Sounds_Config::Id> {
public:
    using Table::Table;
};

/// The steps of the tutorial, in groups by the node that they belong to.
class TBTutor : public Table<Tutor_Config, &Tutor_Config::Id> {
public:
    using Steps = std::vector<const Tutor_Config*>;

    explicit TBTutor(ByteBuf& buf);
    const std::map<int, Steps>& GetMainlineGuideDic() const { return _mainlinGuideDic; }
    /// Null for a node without steps.
    const Steps* GetMainlineGuides(int mainline) const;

private:
    std::map<int, Steps> _mainlinGuideDic;
};

}  // namespace config
