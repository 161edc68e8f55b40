#pragma once

#include <map>
#include <string>
#include <vector>

#include "config/Enums.h"
#include "engine/data/Record.h"
#include "game/base/CampType.h"
#include "game/base/SkillConfigType.h"

/// What a save holds of buffs that last for several battles.
namespace game {

/// One buff between two battles. Whom it concerns is named by `ITriggerObserver::TriggerObserverUniqueID`.
struct GameBuffLocalizationData {
    using Amounts = std::map<int, int>;

    RECORD(GameBuffLocalizationData);
    FIELD(game::CampType, CampType);  ///< `Enemy`: of another player's run, never saved
    FIELD(int, BuffId);
    FIELD(config::StackType, StackType);
    FIELD(int, Demotion, 1);  ///< levels that it loses each time when its games are over
    FIELD(std::string, BuffUniqueId);
    FIELD(int, SkillId);
    FIELD(game::SkillConfigType, SkillConfigType);
    FIELD(int, BuffLevel);
    FIELD(int, ResidualGame);  ///< games that are left
    FIELD(int, MaxGame);
    // What it has added up, attribute by attribute
    FIELD(std::vector<config::Attributes>, AccumulatedFloatAttributesKeys);
    FIELD(std::vector<int>, AccumulatedFloatAttributesValues);
    FIELD(std::string, BuffObserverUniqueID);               ///< who carries it
    FIELD(std::string, SkillObserverUniqueID);              ///< who gave it; may be empty
    FIELD(std::vector<std::string>, BuffEffecterUniqueID);  ///< on whom it has acted
    FIELD(Amounts, AccumulatedFloatAttributes);             ///< the two lists together, for whoever reads the file
};

/// `GameBuffData`
struct GameBuffPersistenceData {
    RECORD(GameBuffPersistenceData);
    FIELD(std::vector<GameBuffLocalizationData>, GameBuffLocalizationDatas);
};

}  // namespace game
