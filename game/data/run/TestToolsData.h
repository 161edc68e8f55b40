#pragma once

#include <optional>
#include <vector>

#include "config/rows/CardRows.h"
#include "game/base/CampType.h"

namespace game {

/// What a developer would like a new run to begin with, as the models ask for it: `runtime::TestToolsComponent` says
/// how to wish. Without a wish, numbers are 0 and lists are empty.
struct TestToolsData {
    static config::MainlineType GetMainlineType();
    static int GetMainLineTypeId();
    static std::vector<const config::CardData_Config*> GetTestToolsCardByCamp(CampType campType);
    static std::vector<int> GetEnemySkillListIds();
    /// Nothing, or one id a slot.
    static std::optional<std::vector<int>> GetPlayerPotionConfigList();
    static std::vector<int> GetRemainsDicByCamp(CampType campType);
    static std::vector<int> GetPlayerBossListIds();
    static int GetPlayerCoin();
    static int GetPlayerDiamond();
    static int GetPlayerMaxHp();
    static int GetPlayerInitFuel();
    static int GetEnemyMaxHp();
    static int GetEnemyInitCoin();
    static std::optional<float> GetRatio(config::RatioType ratioType, CampType campType);
    static int GetPlayerEventId();
    /// True unless the cards of a duel shall lie in the order of their decks.
    static bool CanUseShuffle();
};

}  // namespace game
