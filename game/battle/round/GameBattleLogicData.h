#pragma once

#include "engine/data/Enum.h"
#include "game/base/CampType.h"

namespace game {

/// How the duel stands as far as the battle knows.
ENUM(GameWinState, None, PlayerWin, PlayerLose, PlayerSacrifice);

/// What a battle round and those who fight in it share. Each round begins with a new one.
class GameBattleLogicData {
public:
    /// How far the fight is.
    enum class GameBattleLogicState {
        None,
        CreateMonster,
        Prepare,
        Moving,
        AttackStart,
        Attack,
        AttackEnd,
        AttackRole
    };
    /// The part of the round that was announced last.
    enum class GameBattleStateType {
        None,
        RoundStart,
        CreateMonster,
        BattlePrepare,
        BattleMoving,
        BattleAttackStart,
        BattleAttack,
        BattleAttackEnd,
        BattleAttackRole,
        RoundEnd
    };

    bool PlayerIsBoom = false, EnemyIsBoom = false;
    GameBattleStateType gameBattleStateType = GameBattleStateType::None;
    GameBattleLogicState CurState = GameBattleLogicState::None;
    game::GameWinState GameWinState = game::GameWinState::None;

    /// All but the announced part.
    void Reset() {
        CurState = GameBattleLogicState::None;
        GameWinState = game::GameWinState::None;
        ResetBoom();
    }
    void ResetBoom() { PlayerIsBoom = EnemyIsBoom = false; }

    // Every side other than the player's is the enemy's.
    bool GetIsBoomByCamp(CampType camp) const { return camp == CampType::Player ? PlayerIsBoom : EnemyIsBoom; }
    void SetIsBoomByCamp(CampType camp, bool isBoom) {
        (camp == CampType::Player ? PlayerIsBoom : EnemyIsBoom) = isBoom;
    }
    bool IsBattleEnd() const { return GameWinState != game::GameWinState::None; }
};

}  // namespace game
