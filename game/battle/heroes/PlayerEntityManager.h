#pragma once

#include "engine/core/Flow.h"
#include "engine/event/EventComponent.h"
#include "engine/scene/Component.h"
#include "game/base/ISceneManager.h"
#include "game/battle/heroes/CharacterEnemy.h"
#include "game/battle/heroes/CharacterNpc.h"
#include "game/battle/heroes/CharacterPlayer.h"

namespace game {

/// The heroes of the battle: `Heroes()`.
class PlayerEntityManager : public engine::FrameworkComponent, public ISceneManager {
public:
    // Null when there is none
    CharacterPlayer* CharacterEntityLogic() const { return m_Player.Get(); }
    CharacterEnemy* CharacterEnemyEntityLogic() const { return m_Enemy.Get(); }
    CharacterNpc* CharacterNpcEntityLogic() const { return m_Npc.Get(); }
    Character* GetPlayerRole(CampType campType) const;
    /// 0 for nobody.
    int GetRoleCurHpByCampType(CampType campType) const;
    int GetRoleGoldByCampType(CampType campType) const;
    /// Whether a great glass stands behind that side's hero.
    bool CheckPhantom(CampType campType) const;

    /// The hero of the run, and the enemy whom he meets, come into the scene. In duels with other players the hero has
    /// some way to go first.
    engine::Task<> GenerateCharacters();
    // Each alone, still behind the curtain
    engine::Task<> SpawnPlayerEntity();
    engine::Task<> SpawnEnemyEntity();
    /// The hero leaves the scene on the other side: after a boss, and after any duel.
    engine::Task<> DoMoveToBossEndPoint();
    engine::Task<> PlayerMoveToNext();

    /// Somebody who looks like that enemy comes by. Ends when he can be seen; he still walks to his place.
    engine::Task<> SpawnNpcEntityByEnemyId(int enemyId, engine::Vector3 npcStartPos, engine::Vector3 npcEndPos,
                                           float scale);
    /// He appears, or goes.
    engine::Task<> ShowNpcAnim(bool isShow);

    /// He has fallen for good.
    void RemoveEntity(CampType campType);
    void SetActiveCharacter(CampType campType, bool active);

    void OnEnterScene() override;
    void OnLeaveScene() override;

private:
    engine::Task<> BothComeIn();
    engine::Task<> ComeInAfterTheWay();

    engine::Shown<CharacterPlayer> m_Player;
    engine::Shown<CharacterEnemy> m_Enemy;
    engine::Shown<CharacterNpc> m_Npc;
    bool m_SceneLoaded = false;
};

/// Framework event: somebody is there, with his figure.
class PlayerLoadCompleteEventArgs : public engine::Event {
public:
    game::CampType CampType{};
    engine::Ref<Character> EntityLogic;
    void Clear() override { CampType = {}, EntityLogic = nullptr; }
};

}  // namespace game
