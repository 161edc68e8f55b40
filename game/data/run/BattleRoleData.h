#pragma once

#include <memory>
#include <string>
#include <vector>

#include "config/rows/HeroRows.h"
#include "engine/core/Flow.h"
#include "engine/core/Value.h"
#include "game/data/BasePersistenceData.h"

namespace game {

class TriggerEventArgs;

/// Why gold or diamonds came or went.
ENUM(ResourceChangeType, MainLineAdd, PlayerBuffAdd, PlayerBuffLost, EnemyBuffAdd, EnemyBuffLost, PlayerSkillCost,
     EnemySkillCost, ShopBuy, EventCost, StartEventAdd);

/// Gold that moves by an effect: a side's effect ratio multiplies it when it is above 1.
int MultipliedGold(int gold, float playerEffectRatio);

/// The hero in his run: his hit points between battles, gold and diamonds, what he has pawned, what the run has
/// counted.
class BattleRoleData : public Model<BattleRoleDataPersistenceData, &PersistenceData::BattleRoleDataPersistenceData>,
                       public std::enable_shared_from_this<BattleRoleData> {
public:
    BattleRoleData() = default;
    explicit BattleRoleData(const BattleRoleDataPersistenceData& saved);

    /// Null without a run.
    const config::IHeroConfig* HeroDataConfig = nullptr;
    /// Empty without a run.
    std::string HeroName() const;
    /// His troupes, and those that relics add.
    std::vector<int> HeroRace() const;

    // A hero sets out with all that he begins with. The container was reset before.
    /// Deals his cards and saves.
    void InitMainLineRole(int heroId);
    void InitPvpRole(int heroId);

    // Hit points
    int CurrentCurHp() const { return CurrentHp; }
    /// How a battle has left him.
    void UpdateHp(int hp, int maxHp);
    bool CheckConsumeHp(int consumeHp) const;
    /// Asks nobody whether he has so many. Below 0 heals him.
    bool ConsumedHp(int consumeHp);
    bool CheckConsumeHpMax(int hpMax) const { return MaxHp >= hpMax; }
    /// False when the maximum is lower than that.
    bool ConsumeHpMax(int consumeHpMax);

    // Gold counts at once; then everything answers that it sets off. A ratio above 1 multiplies the amount.
    bool CheckConsumeGold(int gold) const { return Gold >= gold; }
    engine::Task<> AddGold(int gold, ResourceChangeType resourceChangeType, float playerEffectRatio = 1);
    /// False, and the player is told, when there is too little. What a buff takes and he lacks is struck off his hero.
    engine::Task<bool> ConsumeGold(int gold, ResourceChangeType resourceChangeType, bool isPlaySound = true,
                                   float playerEffectRatio = 1);

    bool CheckConsumeDiamond(int diamond) const { return Diamond >= diamond; }
    void AddDiamond(int diamond, ResourceChangeType resourceChangeType);
    /// False, and the player is told, when there are too few. A buff takes what there is.
    engine::Task<bool> ConsumeDiamond(int diamond, ResourceChangeType resourceChangeType, bool isPlaySound = true);

    // Prices
    /// What relics leave of a price: 0.75 with 25 % off. Shops take `PriceInShop`.
    float PurchaseDiscount() const;
    /// The same of a price in whole gold, rounded up.
    int PriceInShop(int price) const;
    // By which factor the next use costs more than the first
    float GetDeleteRatioNumber() const { return RatioAfter(WholeGameDeleteCardCount); }
    float GetComposeRatioNumber() const { return RatioAfter(WholeGameComposeCardCount); }
    float GetShopRefreshRatioNumber() const { return RatioAfter(WholeGameShopRefreshCount); }
    // What the next use costs when the first of the run costs that
    int DeletePrice(int originalPrice, int cards = 1) const;
    int ComposePrice(int originalPrice) const { return PriceAfter(originalPrice, WholeGameComposeCardCount); }
    int ShopRefreshPrice(int originalPrice) const { return PriceAfter(originalPrice, WholeGameShopRefreshCount); }
    // How often he could pay; as often as one can count when it costs nothing
    int PredictMaxCountByConsumeDiamond(int price) const;
    int GetDeleteMaxCountConsumeGold(int originalPrice) const;
    void AddWholeGameDeleteCardCount() { ++WholeGameDeleteCardCount; }
    void AddWholeGameComposeCardCount() { ++WholeGameComposeCardCount; }
    void AddWholeGameShopRefreshCount() { ++WholeGameShopRefreshCount; }

    // What he can pawn. In duels with other players, nothing.
    bool CanSacrifice() const;
    bool CheckSacrificeResource(config::ResourceType resourceType) const;
    bool RemoveSacrificeResource(config::ResourceType resourceType);
    bool AddSacrificeResource(config::ResourceType resourceType);
    /// How likely the devil loses against what is left of him.
    float SacrificeWinRate() const;

    void AddRoleEventSkillId(int skillId) { RoleEventSkillIds.push_back(skillId); }
    void RemoveAllRoleEventId() { RoleEventSkillIds.clear(); }

private:
    bool Begin(int heroId);
    static float RatioAfter(int uses);
    static int PriceAfter(int originalPrice, int uses);
    void OnTriggerEvent(const engine::Value& sender, const std::shared_ptr<TriggerEventArgs>& args);
};

}  // namespace game
