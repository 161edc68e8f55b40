#pragma once

#include <string>
#include <vector>

#include "config/Enums.h"
#include "engine/data/Record.h"
#include "game/data/progress/AchievementData.h"

/// What a save holds of a run. A new run empties all of it. The model of each record says what its values mean in the
/// game; names are those in the files, odd spellings included.
namespace game {

/// Something on the shelves of a shop.
struct ShopWare {
    RECORD(ShopWare);
    FIELD(int, ItemId);
    FIELD(bool, IsSold);
};

/// What the hero has left of the shop or workshop where he stands. The next stop begins anew.
struct ShopVisit {
    RECORD(ShopVisit);
    FIELD(std::vector<ShopWare>, Wares);  ///< none before he has seen them
    FIELD(int, Cuts);                     ///< cards that he has cut out
    FIELD(int, Pins);                     ///< cards that he has made of two
};

/// The way: `MainLineData`. Ids are rows of `TBPool` (stages) and `TBMainline` (nodes).
struct MainLinePersistenceData {
    RECORD(MainLinePersistenceData);
    FIELD(int, CurrentMainLinePoolId);                    ///< 0: the first one of the difficulty
    FIELD(int, CurrentMainLineIdIndex);                   ///< of the node on the road; -1 before a road is chosen
    FIELD(std::vector<int>, SelectedMainlineIds);         ///< the road of this stage
    FIELD(std::vector<int>, CurrentMainLineIdsForWorld);  ///< all nodes of the roads chosen in this place
    FIELD(int, CurrentMainlLineWorldIndex);               ///< of the node in this place
    FIELD(int, CurrentAdvanced);                          ///< how difficult the run is
    FIELD(int, TempExp);                                  ///< what the hero has learned; it is his when the run ends
    // In duels with other players
    FIELD(int, WinCount);
    FIELD(int, LoseCount);
    FIELD(int, PvpProcessCount);  ///< odd at a shop
    // The roads on offer
    FIELD(int, CurrentSelectedRoad);
    FIELD(std::vector<std::vector<int>>, SelectRoutes);
    FIELD(game::ShopVisit, Shop);
};

/// The hero in his run: `BattleRoleData`.
struct BattleRoleDataPersistenceData {
    RECORD(BattleRoleDataPersistenceData);
    FIELD(bool, HasRole);  ///< a hero was chosen: there is a run
    FIELD(int, HeroId);
    FIELD(int, CurrentHp);
    FIELD(int, MaxHp);
    FIELD(int, Gold);
    FIELD(int, Diamond);
    // Counted over the run; triggers ask for them
    FIELD(int, CumSpend);                                          ///< gold paid in shops
    FIELD(int, CumKill);                                           ///< soldiers of the enemy that fell
    FIELD(int, CumRound);                                          ///< cycles that ended
    FIELD(int, CumCoin);                                           ///< gold gained
    FIELD(int, CumDiamond);                                        ///< diamonds gained
    FIELD(int, CumDiamondSpend);                                   ///< diamonds paid in shops
    FIELD(std::vector<config::ResourceType>, SacrificeResources);  ///< what he can still pawn: head, hand, eye
    FIELD(std::vector<int>, RoleEventSkillIds);                    ///< from events, for his next battle
    // Each use makes the next one dearer
    FIELD(int, WholeGameDeleteCardCount);
    FIELD(int, WholeGameComposeCardCount);
    FIELD(int, WholeGameShopRefreshCount);
    FIELD(game::AchievementData, AchievementData);
};

/// One card of the deck.
struct PokerLocalizationData {
    RECORD(PokerLocalizationData);
    FIELD(int, PokerId);                      ///< of `TbCard`; below 0 for a merged one
    FIELD(std::string, PokerLocalizationId);  ///< its own name in this run: "101_-3"
    FIELD(int, AttactFirst);
    FIELD(int, HolyShield);
    FIELD(std::string, PokerMonsterName);  ///< for whoever reads the file; the game doesn't
};

/// The deck: `PokerDeckData`.
struct PokerPersistenceData {
    RECORD(PokerPersistenceData);
    FIELD(std::vector<PokerLocalizationData>, SinglePokerDeckDatas);
    FIELD(int, SerId);  ///< the last number given to a card; they count down
};

/// Relics in the order in which they came: `RemainsData`.
struct RemainsPersistenceData {
    RECORD(RemainsPersistenceData);
    FIELD(std::vector<int>, Remains);
};

/// `PotionData`
struct PotionPersistenceData {
    RECORD(PotionPersistenceData);
    FIELD(std::vector<int>, Potions, 0, 0, 0, 0, 0, 0);  ///< one a slot; 0 is an empty one
};

/// What the hero can do: `RoleSkillData`.
struct RoleSkillPersistenceData {
    RECORD(RoleSkillPersistenceData);
    FIELD(std::vector<int>, RoleSkills);
};

/// Skills won from bosses: `BossSkillData`.
struct BossSkillPersistenceData {
    RECORD(BossSkillPersistenceData);
    FIELD(std::vector<int>, Skills);
};

/// How often which item was gained: `ItemConfigData`. The lists belong together.
struct ItemConfigPersistenceData {
    RECORD(ItemConfigPersistenceData);
    FIELD(std::vector<int>, ItemConfigIds);
    FIELD(std::vector<int>, ItemConfigCounts);
};

}  // namespace game
