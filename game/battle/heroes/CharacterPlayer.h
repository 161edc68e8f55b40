#pragma once

#include "game/battle/heroes/Character.h"

namespace game {

/// The player's hero. His gold and his hit points are his run's.
class CharacterPlayer : public Character {
public:
    std::string LocalizationId() const override;
    SkillOwner GetSkillOwner() const override {
        return {BuffOrSKillOwnerType::Player, const_cast<CharacterPlayer*>(this)};
    }
    /// His own, those of his relics and potions, and those that he won from bosses.
    void InitSkill(bool removeSkill) override;
};

}  // namespace game
