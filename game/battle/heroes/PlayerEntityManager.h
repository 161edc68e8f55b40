#pragma once

#include "engine/core/Flow.h"
#include "engine/scene/Component.h"
#include "game/battle/heroes/CharacterEnemy.h"
#include "game/battle/heroes/CharacterPlayer.h"
#include "game/flow/ISceneManager.h"

namespace game {

/// The heroes of the battle: `CustomGameEntry::Get<PlayerEntityManager>()`.
class PlayerEntityManager : public engine::FrameworkComponent, public ISceneManager {
public:
    // Null when there is none
    CharacterPlayer* CharacterEntityLogic() const { return m_Player.Get(); }
    CharacterEnemy* CharacterEnemyEntityLogic() const { return m_Enemy.Get(); }
    Character* GetPlayerRole(CampType campType) const;
    /// 0 for nobody.
    int GetRoleCurHpByCampType(CampType campType) const;
    int GetRoleGoldByCampType(CampType campType) const;

    /// Shows the hero of the run, or the enemy whom he meets. Their walk into the scene comes with the fight; that they
    /// stand at their places at once stands in for it.
    engine::Task<> SpawnPlayerEntity();
    engine::Task<> SpawnEnemyEntity();

    /// He has fallen for good.
    void RemoveEntity(CampType campType);
    void SetActiveCharacter(CampType campType, bool active);
    // Somebody comes into the scene, and leaves. That nobody does stands in for him.
    engine::Task<> SpawnNpcEntityByEnemyId(int enemyId) { co_return; }
    engine::Task<> ShowNpcAnim(bool isShow) { co_return; }

    void OnEnterScene() override { OnLeaveScene(); }
    void OnLeaveScene() override;

private:
    engine::Shown<CharacterPlayer> m_Player;
    engine::Shown<CharacterEnemy> m_Enemy;
};

}  // namespace game
