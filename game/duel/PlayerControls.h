#pragma once

#include <memory>
#include <vector>

#include "engine/core/Flow.h"
#include "engine/core/Handle.h"
#include "engine/core/Value.h"

namespace game {

class SkillBase;
class SkillStartExcuteEventArgs;

/// What the player may do just now, and how he uses his abilities. Buttons, keys and bots all look and press here.
///
/// Two things lock it, each by itself: the machines of the duel, when it isn't his turn, and an ability of his for as
/// long as it acts. No second one begins meanwhile.
class PlayerControls : public engine::Tracked {
public:
    /// Standing, sorting his hand, using skills.
    bool IsInteractive() const { return m_IsOpen && !m_IsActing; }
    bool CanDraw() const { return IsInteractive() && !m_IsBust; }
    bool CanPalm() const;
    /// Whether the button of that skill of his can be pressed. It may still be refused, for what it costs, say.
    bool CanUse(const SkillBase& skill) const;
    /// From the beginning of a cycle to its fight, whosever turn it is.
    bool CanDrink() const;

    // Nothing happens while he may not. Else it goes on when the ability is over, or was refused.
    engine::Task<> UseSkill(int skillId);
    /// The potion leaves its slot when it begins to act.
    engine::Task<> UsePotion(int slot);
    bool IsActing() const { return m_IsActing; }

    // The duel opens and locks it. Both are announced. Nothing happens without a duel.
    void Interactive() { Set(true); }
    void Noninteractive() { Set(false); }
    /// He has too many points: only standing and abilities are left.
    void HitBtnNoninteractive() { m_IsBust = true; }

private:
    struct Acting;
    struct Potion;

    void Set(bool isOpen);
    void Changed();
    engine::Task<> Act(std::vector<int> skillIds, std::shared_ptr<Potion> potion);
    void OnSkillStarts(const engine::Value& sender, const std::shared_ptr<SkillStartExcuteEventArgs>& event);

    bool m_IsOpen = false, m_IsBust = false, m_IsActing = false;
};

}  // namespace game
