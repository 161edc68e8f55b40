#pragma once

#include <functional>
#include <memory>

#include "engine/core/Flow.h"

namespace game {

class SkillBase;

/// What the player may do just now. Buttons, keys and bots all look here, and use things here.
///
/// Two lock it, and neither opens what the other has locked: the machines of the duel, as whose turn it is, and
/// whatever he uses, until that is over. Each change is announced, by EVENT_ON_PLAYER_ARAE_INTERACTIVE_CHANGE.
class PlayerControls {
public:
    /// Stand, use abilities, sort the hand, shuffle.
    bool IsInteractive() const { return m_IsOpen && !IsUsing(); }
    /// No card would help him now, be it drawn or palmed: he has too many points, or it isn't his turn.
    bool HitBtnNoninteractive() const;
    /// Draw, as long as a card is left.
    bool CanDraw() const;
    /// Look up his sleeve: also while cards fly, until he stands. Who palms by heart would else draw, for he presses
    /// next where Palm comes, and there lies Draw.
    bool CanLookUpSleeve() const;
    /// Palm, as long as there is a card up his sleeve and he may still do so in this duel.
    bool CanPalm() const;
    /// Press the button of that skill of his. It may still be refused, for what it costs, say.
    bool CanUse(const SkillBase& skill) const;
    /// The same, and it won't be refused.
    bool IsReady(const SkillBase& skill) const;
    /// Use that skill of his to save a spilled hand, be it together with others.
    bool CanSaveBy(const SkillBase& skill) const;
    /// Whether all that he can use now, skills and potions together, is enough to save a spilled hand.
    bool HasWayOut() const;
    /// Drink a potion: also while the enemy draws, until the soldiers fight.
    bool CanDrink() const;
    /// Use what must be used before the first draw of a cycle.
    bool CanBet() const;

    // He uses something; it ends when all is over that this sets off. Nothing happens when he may not.
    /// One of his hero's abilities, or one that he has won from a boss.
    engine::Task<> UseSkill(int skillId);
    /// The potion in that slot, which is empty as soon as it begins to work.
    engine::Task<> Drink(int slot);
    /// The discard pile becomes the draw pile, if nothing is left to draw.
    engine::Task<> Shuffle();
    bool IsUsing() const { return !m_Use.expired(); }
    /// Nothing can be pressed meanwhile.
    engine::Task<> Rest(int milliseconds);

    // For the machines. Nothing happens without a duel.
    void Interactive() { Set(true); }
    void Noninteractive() { Set(false); }

private:
    void Set(bool isOpen);
    void Announce() const;
    engine::Task<> Use(std::function<engine::Task<>()> work);
    engine::Task<> Work(std::function<engine::Task<>()> work);

    bool m_IsOpen = false;
    std::weak_ptr<void> m_Use;  // held by what he uses
};

}  // namespace game
