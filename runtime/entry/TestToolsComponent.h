#pragma once

#include <algorithm>
#include <array>
#include <vector>

#include "config/Enums.h"
#include "engine/data/Enum.h"
#include "engine/scene/Component.h"

namespace runtime {

ENUM(TestToolsAddCardType, CardId, CardSet);
ENUM(TestToolsCampType, None, Player, Enemy, Npc);
using TestToolsMainlineType = config::MainlineType;
using TestToolsRatioType = config::RatioType;

struct RatioTypeData {
    TestToolsRatioType testToolsRatioType{};
    float ratioValue = 0;
};

/// What a developer would like a new run to begin with: `GameEntryMain::TestToolsComponent()`.
///
/// Each wish has a gate that the rules ask before they look at it. The gates are shut, so that every run takes its
/// values from its save and the tables; to try something, open its gate in a build of your own. What works in every
/// build is `EnterBattleOpenTestTools`.
class TestToolsComponent : public engine::FrameworkComponent {
public:
    bool UseLocalData = true;  ///< else nobody asks for cards, relics, potions, skills and stops at all
    bool CanEventTestData = false, DieImmediately = false;
    /// Each battle begins with the form for tests.
    bool EnterBattleOpenTestTools = false;
    bool Shuffle = false;

    int PlayerInitCoin = 0, PlayerInitDiamond = 0, PlayerInitHpMax = 0;
    int PlayerInitFuel = 0;  ///< on top of what the player has
    int EnemyInitCoin = 0, EnemyInitHpMax = 0;
    std::vector<RatioTypeData> PlayerRatioTypeDataList, EnemyRatioTypeDataList;

    /// Whether the decks are given as cards or as sets of cards.
    TestToolsAddCardType testToolsAddCardType{};
    std::vector<int> playerCardIdList, enemyCardIdList, playerCardSetList, enemyCardSetList;
    std::vector<int> playerRemainsIdList, enemyRemainsIdList;
    std::array<int, 6> PlayerPotionIds{};  ///< 0: an empty place
    std::vector<int> EnemySkillIds;
    /// The stop of the road that one is at.
    TestToolsMainlineType MainLineType{};
    int MainLineTypeId = 0;
    std::vector<int> playerBossSkillId;
    int playerTestEventId = 0;

    // The gates
    bool CanUsePlayerCardIdList() const { return false; }
    bool CanUseEnemyCardIdList() const { return false; }
    bool CanUsePlayerCardSetList() const { return false; }
    bool CanUseEnemyCardSetList() const { return false; }
    bool CanUsePlayerRemainsIdList() const { return false; }
    bool CanUseEnemyRemainsIdList() const { return false; }
    bool CanUsePlayerPotionIds() const { return false; }
    bool CanUseEnemySkillIds() const { return false; }
    /// Whether the cards of a battle are shuffled when its piles are made.
    bool CanUseShuffle() const { return true; }
    bool CanUseMainLineId() const { return false; }
    bool CanUsePlayerInitGold() const { return false; }
    bool CanUsePlayerInitDiamond() const { return false; }
    bool CanUsePlayerInitHpMax() const { return false; }
    bool CanUsePlayerInitFuel() const { return false; }
    bool CanUseEnemyInitCoin() const { return false; }
    bool CanUseEnemyInitHpMax() const { return false; }
    bool CanUsePlayerBossSkill() const { return false; }
    /// False and 1: the side's own ratio counts.
    bool GetRatioTypeValueByType(TestToolsRatioType, TestToolsCampType, float& value) const {
        value = 1;
        return false;
    }
    /// 0: the event of the stop.
    int GetPlayerEventId() const { return 0; }

    /// Whether there is anything but zeros in a list or an array.
    template <class List>
    static bool CheckList(const List& list) {
        return std::ranges::any_of(list, [](int entry) { return entry != 0; });
    }
    template <class Array>
    static bool CheckArr(const Array& arr) {
        return CheckList(arr);
    }
};

}  // namespace runtime
