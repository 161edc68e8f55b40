#pragma once

#include "game/battle/heroes/Character.h"
#include "game/data/run/BattleRoleData.h"

namespace game {

/// The enemy's hero, with gold of his own.
class CharacterEnemy : public Character {
public:
    int Gold = 0;
    std::string EnemyName() const;

    /// False when a skill costs more than he has. What a buff takes and he lacks is struck off him.
    engine::Task<bool> ConsumeGold(int cost, ResourceChangeType resourceChangeType, float playerEffectRatio);
    engine::Task<> AddGold(int add, ResourceChangeType resourceChangeType, float playerEffectRatio);

    std::string LocalizationId() const override;
    SkillOwner GetSkillOwner() const override {
        return {BuffOrSKillOwnerType::Enemy, const_cast<CharacterEnemy*>(this)};
    }
    /// His own, and those of another player's relics.
    void InitSkill(bool removeSkill) override;
    void OnShow(const engine::Value& userData) override;

protected:
    bool ShowsOff(const SkillBase& skill) const override;

private:
    /// Null while he is hidden.
    const config::EnemyData_Config* Row() const;
    engine::Task<> GoldChanged(config::SkillTriggerType type, ResourceChangeType resourceChangeType, int amount);
};

}  // namespace game
