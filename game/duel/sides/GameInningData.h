#pragma once

#include "engine/data/Enum.h"
#include "game/base/CampType.h"

namespace game {

/// What a side is doing. Both machines look at each other's word, never at each other.
ENUM(GameLogicState, None, Start, PlayerDrawing, PlayerWaitingNextRound, PlayerWaitingBattle, PlayerAnim, EnemyDrawing,
     EnemyWaitingNextRound, EnemyWaitingBattle, EnemyAnim, AllWaitingBattle, Battling, TurnEnd);

/// How the running duel stands: whose turn it is, what each side does, how far it has come.
///
/// A duel consists of cycles: an opening deal, draws, a fight. A cycle consists of rounds: the player's turn to draw
/// and the enemy's.
class GameInningData {
public:
    /// What the player asked for in this round, and its number.
    class RoundData {
    public:
        explicit RoundData(const GameInningData& duel) : m_Duel(duel) {}

        int CurRound = 0;

        // No wish is taken while the player's side is animated.
        bool IsPlayerDrawCard() const { return m_DrawsCard; }
        void SetIsPlayerDrawCard(bool draws) { Wish(m_DrawsCard, draws); }
        bool IsPlayerPalmingCard() const { return m_PalmsCard; }
        void SetIsPlayerPalmingCard(bool palms) { Wish(m_PalmsCard, palms); }
        bool IsPlayerUseItemOrSkill() const { return m_UsesSomething; }
        void SetIsPlayerUseItemOrSkill(bool uses) { m_UsesSomething = uses && !IsAnimated(); }

        /// A new cycle.
        void Reset() { CurRound = 0, m_DrawsCard = m_PalmsCard = m_UsesSomething = false; }

    private:
        bool IsAnimated() const { return m_Duel.CurPlayerState() == GameLogicState::PlayerAnim; }
        void Wish(bool& wish, bool value) {
            if (!IsAnimated()) wish = value;
        }

        const GameInningData& m_Duel;
        bool m_DrawsCard = false, m_PalmsCard = false, m_UsesSomething = false;
    };

    GameInningData() : CurRoundData(*this) {}

    int CurGame = 0;
    /// Cycles that are over.
    int CurCycle = 0;
    int CurRound() const { return CurRoundData.CurRound; }
    RoundData CurRoundData;

    bool IsPeeking = false, IsSelectedInPeek = false;
    bool IsDealNCardStarting = false;
    /// The player still picks the cards that he takes into this duel.
    bool IsBattlePokerSelecting = true;
    bool IsFirstDraw = false, IsPlayerDrawPhase = false;

    // Each change of these is announced, at once.
    CampType curCampType() const { return m_Camp; }
    void SetCurCampType(CampType camp);
    GameLogicState CurPlayerState() const { return m_PlayerState; }
    void SetCurPlayerState(GameLogicState state);
    GameLogicState CurEnemyState() const { return m_EnemyState; }
    void SetCurEnemyState(GameLogicState state);

    /// For a new duel.
    void Clear();

private:
    CampType m_Camp = CampType::Player;
    GameLogicState m_PlayerState{}, m_EnemyState{};
};

}  // namespace game
