#pragma once

#include "game/battle/heroes/Character.h"

namespace game {

/// Somebody who only comes by: he walks to his place, and takes no part in the duel.
class CharacterNpc : public Character {
public:
    std::string LocalizationId() const override { return ""; }
    SkillOwner GetSkillOwner() const override { return {BuffOrSKillOwnerType::Enemy, const_cast<CharacterNpc*>(this)}; }
    void InitSkill(bool) override {}

    void OnShow(const engine::Value& userData) override;

protected:
    void Arrived() override;
};

}  // namespace game
