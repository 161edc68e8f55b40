#pragma once

#include <memory>

#include "game/battle/heroes/CharacterData.h"
#include "game/battle/stage/CustomEntityLogicBase.h"
#include "game/battle/stage/StageRoles.h"
#include "game/buff/AttributeAmounts.h"
#include "game/duel/Observer.h"

namespace game {

/// A hero on the stage: the player's, or the enemy's.
///
/// His figure, his panel and what is seen of blows come with the fight; that he stands there without them stands in for
/// them.
class Character : public CustomEntityLogicBase, public Observer, public CharacterRole {
public:
    /// Null while he is hidden.
    CharacterData* Data() const { return m_Data.get(); }
    game::CampType CampType() const { return m_Data ? m_Data->CampType : game::CampType::None; }
    game::CampType CharacterCamp() const override { return CampType(); }

    /// He is struck. `isCostGoldDamage`: for gold that he lacks.
    engine::Task<> OnHit(int attackHp, ObserverRef enemy, bool isSoldierAttack, float speed, bool isCostGoldDamage,
                         bool isAchievement);
    engine::Task<> DoRecoverHp(int recoverHp);
    /// At half of his hit points, without the buffs that death ends.
    engine::Task<> DoRevive();
    // That none of these is seen stands in for his figure.
    engine::Task<> DoDie();
    engine::Task<> DoStun(bool isStun) { co_return; }
    engine::Task<> CallSoldier() { co_return; }
    bool CheckDead() const { return !m_Data || m_Data->CurHp() < 1; }
    /// What a buff changes of him and of his side.
    engine::Task<> RefreshBuffAttribute(std::shared_ptr<BuffBase> buff, AttributeAmounts attrDic, bool fixedAttribute);
    engine::Task<> SetNewResource(std::string resource);
    /// Shows his numbers anew, and tells the screen.
    void UpdateCharacter();

    void OnShow(const engine::Value& userData) override;
    void OnHide(bool isShutdown, const engine::Value& userData) override;

    game::CampType TriggerObserverCampType() const override { return CampType(); }
    TriggerObserverType GetTriggerObserverType() const override { return TriggerObserverType::Character; }
    engine::Object* GetTransform(bool is3D) const override { return &Owner(); }
    bool IsSkillObserverActive() const override { return !IsDie && Visible(); }
    BuffOwner GetBuffOwner() const override;
    bool IsBuffObserverActive() const override { return !IsDie; }

private:
    engine::Task<> MoveGold(int amount);

    std::shared_ptr<CharacterData> m_Data;
};

}  // namespace game
