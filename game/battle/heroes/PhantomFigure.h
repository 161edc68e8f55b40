#pragma once

#include <functional>

#include "config/rows/EnemyRows.h"
#include "engine/core/Flow.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Canvas.h"
#include "game/base/CampType.h"

namespace game {

class Character;
class CustomEntityLogicBase;

/// The great glass behind a hero, on the topmost object of its layout. Its size shows how full the hand is. It is born
/// with each cycle, clashes with the other one when the points are compared, breaks when its side has too many, and
/// strikes for a line that can't.
///
/// What it does ends when it is hidden or born anew; whoever waits for it then goes on.
class PhantomFigure : public engine::Component {
public:
    void Init(Character& character, const config::EntityDataConfig& entityCfg);
    /// Whether it was made from that row.
    bool IsSelf(int id) const { return m_Id == id; }
    /// As it is between two cycles.
    void Hide();

    engine::Task<> PlayBirthAnim();
    /// It becomes as large as that part of the way from an empty hand to the limit, 0 to 1. The latest call holds; a
    /// broken one keeps its size.
    engine::Task<> PlayPointProgressAnim(float progress, float duration);
    engine::Task<> ShiftGoat();
    /// Its side has too many points.
    engine::Task<> PlayBoomAnim();
    /// Its hero has fallen.
    engine::Task<> CharacterDieAnim();
    /// It meets the other one half-way; both are asked at once. `progress` is how far the winner is ahead, 0 to 1.
    engine::Task<> PlayVsAnim(bool isDraw, CampType winCampType, float progress, bool isPlaySound);
    /// It strikes a hero, or washes over a soldier; goes on when that lands. False when it lacks the parts for that.
    engine::Task<bool> PlayAttackAnim(CustomEntityLogicBase* attackTarget);

    /// The screen puts itself here: the points of that side that it shows run to this number meanwhile.
    static inline std::function<void(CampType side, int points, float seconds)> CountPoints;

    void Created() override;

private:
    using Part = engine::Ref<engine::Object>;

    /// It does that as long as it lives. Without its parts it does nothing.
    engine::Task<> Live(std::function<engine::Task<>()> act);
    engine::Task<> Begin(const std::function<engine::Task<>()>& act) const;
    engine::Task<> Play(const char* clip) const;
    /// Before the soldiers, or behind its hero.
    void ComeToFront(bool isInFront);
    /// Shows an effect from its beginning.
    static engine::Task<> Burst(Part effect, int milliseconds);

    engine::Task<> Birth();
    engine::Task<> Bust();
    engine::Task<> Break();
    engine::Task<> Die();
    engine::Task<> Clash(bool isDraw, bool isWinner, float progress, bool isPlaySound);
    engine::Task<> StepForward() const;
    engine::Task<> Touch() const;
    engine::Task<> Win();
    engine::Task<> Return();
    engine::Task<> Lose(bool isDraw);
    engine::Task<> StrikeSoldiers();
    engine::Task<> StrikeHero();
    engine::Task<> SwingAndReturn();
    engine::Task<> SplashHero();
    engine::Task<> Splash(Part effect, int sound, int milliseconds);
    void TakeBackStrikes();
    engine::Task<> HideLater();

    int m_Id = 0;
    engine::Ref<Character> m_Hero;
    CampType m_Camp = CampType::None;
    engine::Ref<engine::SortingGroup> m_HeroGroup, m_OwnGroup;

    Part m_Pos, m_Size;  // what moves, and what grows in it
    engine::Ref<engine::Animator> m_Animator;
    Part m_Shine, m_Clink, m_Rain, m_Strike;  // effects: its birth, the clash, a strike on soldiers and on heroes
    Part m_Strikes, m_Effects;                // the last two are in the one, that is in the other

    engine::Scope m_Life;
    engine::Tween m_Growth;
    bool m_IsBust = false, m_IsBroken = false, m_IsStriking = false;
};

}  // namespace game
