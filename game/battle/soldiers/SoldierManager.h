#pragma once

#include <string>
#include <vector>

#include "engine/core/Flow.h"
#include "engine/scene/Component.h"
#include "game/battle/soldiers/Soldier.h"
#include "game/flow/ISceneManager.h"

namespace game {

/// The two lines of soldiers, the front one first: `CustomGameEntry::Get<SoldierManager>()`. For any side but the
/// player's, the enemy's is meant.
class SoldierManager : public engine::FrameworkComponent, public ISceneManager {
public:
    using Line = std::vector<Soldier*>;

    /// Makes the soldier of a card that came into a hand, and goes on when all is over that his coming sets off.
    /// Nothing happens for a card without a creature.
    engine::Task<> SpawnEntity(std::shared_ptr<Poker> poker, engine::Vector3 position);
    /// Soldiers report that they are shown.
    void SoldierOnShowDone(Soldier& soldier);
    void RemoveFromListBySoldier(const Soldier* soldier);
    void RemoveSoldierEntityByPoker(const Poker* poker);
    /// Lets the soldiers of these cards disappear together, then removes them.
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

    void OnEnterScene() override { OnLeaveScene(); }
    void OnLeaveScene() override;

private:
    Line& LineOf(CampType campType) { return campType == CampType::Player ? _playerSoldiers : _enemySoldiers; }

    Line _playerSoldiers, _enemySoldiers;
};

}  // namespace game
