#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/core/Flow.h"
#include "engine/scene/Component.h"
#include "game/base/ISceneManager.h"
#include "game/battle/round/GameBattleLogicContant.h"
#include "game/battle/soldiers/Soldier.h"

namespace game {

/// The two lines of soldiers, the front one first: `CustomGameEntry::Get<SoldierManager>()`. For any side but the
/// player's, the enemy's is meant.
class SoldierManager : public engine::FrameworkComponent, public ISceneManager {
public:
    using RoundWinState = GameBattleLogicContant::RoundWinState;
    using Line = std::vector<Soldier*>;

    /// Makes the soldier of a card that came into a hand, and goes on when all is over that his coming sets off.
    /// Nothing happens for a card without a creature.
    engine::Task<> SpawnEntity(std::shared_ptr<Poker> poker, engine::Vector3 position);
    /// Soldiers report that they are shown. Whose card lies in the hand takes his place in the line; others go again.
    void SoldierOnShowDone(Soldier& soldier);
    void RemoveFromListBySoldier(const Soldier* soldier);
    void RemoveSoldierEntityByPoker(const Poker* poker);
    /// The soldiers of these cards leave their lines at once, and are seen to disappear together.
    engine::Task<> RemoveEntitiesWithAnimationByPokers(Pokers pokers);

    const Line& GetSoldiersByCamp(CampType campType) const {
        return campType == CampType::Player ? _playerSoldiers : _enemySoldiers;
    }
    int GetSoldierCountByCamp(CampType campType) const { return static_cast<int>(GetSoldiersByCamp(campType).size()); }
    Soldier* GetFirstSoldierByCamp(CampType campType) const;
    /// The player's, then the enemy's.
    Line GetAllSoldiers() const;
    Soldier* GetSoldierByPoker(const Poker* poker) const;
    Soldier* GetSoldierByUniqueID(const std::string& uniqueID) const;
    /// Those of that troupe who still have hit points; of any, for `None`.
    Line GetSoldiersByRace(CampType campType, config::RaceType raceType) const;

    /// Announces everybody who is out of hit points, and lets him fall. False when nobody did.
    engine::Task<bool> SoldierCheckDie();

    // Where they stand
    /// Both heroes call their soldiers into the field.
    engine::Task<> ShowAllSoldier();
    /// After an effect has brought somebody.
    engine::Task<> CallSoldierUpdateLayout(CampType campType);
    /// They stand as these cards lie in the hand: the last one's soldier in front of the player's line, the first one's
    /// in front of the enemy's.
    void ChangeEntityPosition(CampType campType, const Pokers& cards);
    engine::Task<> ClearAllSoldier();

    // The fight
    /// Who has too many points loses his soldiers; all others show what they are.
    engine::Task<> OnBattleCreateMonsterLogic();
    void OnBattleStartLogic();
    /// Both lines march until their front soldiers meet; nobody waits for them.
    void MoveToBattlePos(float duration);
    /// Whether these two have met too often in a row. It counts this meeting.
    bool IsReachMaxSameSoldierCombatTimes(const Soldier* playerSoldier, const Soldier* enemySoldier);
    RoundWinState GetRoundWinStateForNow() const;
    /// One after the other strikes the other side's hero and runs off, until he falls.
    engine::Task<> AttackRole(CampType campType, float duration);
    /// All of them strike him at once, without a march: his side had too many points.
    engine::Task<> HitRoleBySoldierAttackSum(CampType campType);
    int GetSoldierAttacks(CampType campType) const;

    void OnEnterScene() override;
    void OnLeaveScene() override;

private:
    std::vector<engine::Vector3> PlacesOf(CampType campType, bool isFull) const;
    engine::Task<> ComeToPlaces(CampType campType);
    engine::Task<> SoldierAttackRoleComplete(ObserverRef who);
    engine::Value OnPokerAceChange(const engine::Value& sender);

    Line& LineOf(CampType campType) { return campType == CampType::Player ? _playerSoldiers : _enemySoldiers; }

    Line _playerSoldiers, _enemySoldiers;
    // Who met last, and how often in a row
    std::pair<int, int> currentAttackEntityId;
    int SameSoilderCombatTimes = 0;
};

}  // namespace game
