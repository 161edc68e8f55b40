#pragma once

#include "game/base/Observer.h"

namespace game {

/// Carries the buffs that belong to the run, not to anybody in it. It has no skills and no place.
class GameBuffOwner : public Observer {
public:
    CampType TriggerObserverCampType() const override { return CampType::Player; }
    TriggerObserverType GetTriggerObserverType() const override { return TriggerObserverType::GameBuffOwner; }
    std::string LocalizationId() const override { return "GameBuffOwner"; }
    engine::Object* GetTransform(bool) const override { return nullptr; }

    SkillOwner GetSkillOwner() const override {
        return {BuffOrSKillOwnerType::Remains, const_cast<GameBuffOwner*>(this)};
    }
    void InitSkill(bool) override {}
    bool IsSkillObserverActive() const override { return false; }

    BuffOwner GetBuffOwner() const override {
        return {config::TargetRangeType::GameBuffOwner, const_cast<GameBuffOwner*>(this), CampType::Player};
    }
    bool IsBuffObserverActive() const override { return true; }
};

}  // namespace game
