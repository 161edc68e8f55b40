#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "config/Enums.h"
#include "config/rows/CardRows.h"
#include "config/rows/EnemyRows.h"
#include "config/rows/HeroRows.h"
#include "config/rows/ItemRows.h"
#include "engine/core/Flow.h"
#include "engine/data/Enum.h"

/// What the rules need to know of the run: its hero, his gold, his deck, whom he meets. All of this stands in for the
/// models of the run, which are saved, and know more.
namespace game {

/// Why gold or diamonds came or went.
ENUM(ResourceChangeType, MainLineAdd, PlayerBuffAdd, PlayerBuffLost, EnemyBuffAdd, EnemyBuffLost, PlayerSkillCost,
     EnemySkillCost, ShopBuy, EventCost, StartEventAdd);

/// What the run's achievements look at; nothing is counted yet.
struct AchievementData {
    void SetMaxHitCombo(int combo) {}
    void SetIsCostGoldKillEnemy() {}
    void SetIsPoisonKillEnemy() {}
};

/// The hero in his run.
struct BattleRoleData {
    bool HasRole = false;  ///< a run is saved and can be continued
    const config::IHeroConfig* HeroDataConfig = nullptr;
    int CurrentCurHp = 0, MaxHp = 0;
    int Gold = 0, Diamond = 0;
    int CumSpend = 0, CumKill = 0, CumRound = 0, CumCoin = 0;
    game::AchievementData AchievementData;

    void InitMainLineRole(int heroId);
    std::vector<int> HeroRace() const;

    // Gold counts at once; then everything answers that it sets off. A ratio above 1 multiplies the amount.
    engine::Task<> AddGold(int gold, ResourceChangeType resourceChangeType, float playerEffectRatio);
    /// False, and the player is told, when there is too little. What a buff takes and he lacks is struck off his hero.
    engine::Task<bool> ConsumeGold(int gold, ResourceChangeType resourceChangeType, bool isPlaySound,
                                   float playerEffectRatio);
    engine::Task<bool> ConsumeDiamond(int diamond, ResourceChangeType resourceChangeType, bool isPlaySound);
};

/// One card of the run's deck.
struct PokerLocalizationData {
    int PokerId = 0;
    std::string PokerLocalizationId;
};

struct PokerDeckData {
    std::vector<std::shared_ptr<PokerLocalizationData>> Pokers;

    void Add(int pokerId);
};

/// The way of the run, and the enemy on it.
struct MainLineData {
    int Advanced = 0;  ///< how difficult the run is
    int EnemyId = 0;
    const config::Shop_Config* CurrentShopConfig = nullptr;  ///< the shop or workshop of the present node
    bool IsBossFight = false;

    void SetAdvanced(int level) { Advanced = level; }
    const config::EnemyData_Config* EnemyConfig() const;
    std::vector<int> EnemySkillIds() const;
    std::vector<const config::CardData_Config*> EnemyCardDataConfigs() const;
    std::string GetEnemyCardLocalizationIdByIndex(int index) const;
};

/// Relics, in the order in which they were gained.
struct RemainsData {
    std::vector<const config::Remains_Config*> Remains;
    /// The sum of what they give.
    int GetRemainsNumber(config::Attributes attribute) const;
};

struct PotionData {
    std::vector<const config::Potion_Config*> PotionConfigs;
};
struct RoleSkillData {
    std::vector<int> SkillIds;
};
struct BossSkillData {
    std::vector<int> SkillIds;
};

struct HeroData {
    bool IsUnlockedPvp() const { return false; }
};

}  // namespace game
