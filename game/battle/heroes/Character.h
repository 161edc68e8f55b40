#pragma once

#include <map>
#include <memory>
#include <string>

#include "game/base/AttributeAmounts.h"
#include "game/base/Observer.h"
#include "game/battle/heroes/CharacterData.h"
#include "game/battle/heroes/PhantomFigure.h"
#include "game/battle/stage/CharacterUIComponent.h"
#include "game/battle/stage/CustomEntityLogicBase.h"
#include "game/battle/stage/StageRoles.h"

namespace game {

/// A hero on the stage: the player's, the enemy's, or somebody who only comes by.
class Character : public CustomEntityLogicBase, public Observer, public CharacterRole {
public:
    /// Null while he is hidden.
    CharacterData* Data() const { return m_Data.get(); }
    game::CampType CampType() const { return m_Data ? m_Data->CampType : game::CampType::None; }
    game::CampType CharacterCamp() const override { return CampType(); }
    /// His figure stands there, and can do what figures do.
    bool LoadComplete() const { return m_IsLoaded; }
    /// The great glass behind him; null for whoever has none.
    game::PhantomFigure* PhantomFigure() const { return m_Glass.Get(); }

    // What happens to him. Each ends when all is over that it sets off.
    /// He is struck. `isCostGoldDamage`: for gold that he lacks; `isAchievement`: by a buff that counts as poison.
    engine::Task<> OnHit(int attackHp, ObserverRef enemy, bool isSoldierAttack, float speed, bool isCostGoldDamage,
                         bool isAchievement);
    engine::Task<> DoRecoverHp(int recoverHp);
    /// By the part of his hit points that the road gives back at its first fight.
    engine::Task<> Heal();
    /// At half of his hit points, without the buffs that death ends.
    engine::Task<> DoRevive();
    /// He falls, and is gone; in a fight against a boss he stays lying there. It goes on whatever becomes of the duel.
    engine::Task<> DoDie();
    bool CheckDead() const { return !m_Data || m_Data->CurHp() < 1; }
    /// What a buff changes of him and of his side.
    engine::Task<> RefreshBuffAttribute(std::shared_ptr<BuffBase> buff, AttributeAmounts attrDic, bool fixedAttribute);

    // What is seen of him
    engine::Task<> DoStun(bool isStun);
    engine::Task<> OnAttack();
    /// He waves his soldiers into the field.
    engine::Task<> CallSoldier();
    /// He hops for joy.
    void Cheer();
    /// Another figure; an empty name gives him back his own.
    engine::Task<> SetNewResource(std::string resource);
    /// Shows his numbers anew, and tells the screen.
    void UpdateCharacter();
    /// The same for the buffs that he carries.
    engine::Task<> RefreshBuff();
    CharacterUIComponent& Panel() const { return *m_Panel; }

    void OnInit(const engine::Value& userData) override;
    void OnShow(const engine::Value& userData) override;
    void OnHide(bool isShutdown, const engine::Value& userData) override;

    game::CampType TriggerObserverCampType() const override { return CampType(); }
    TriggerObserverType GetTriggerObserverType() const override { return TriggerObserverType::Character; }
    /// On the screen: where it shows what he gets. Null while no screen does.
    engine::Object* GetTransform(bool is3D) const override;
    engine::Task<> BeforeSkillExecute(SkillBase& skill) override;
    void OnSkillExecute(SkillBase& skill) override { Log("开始释放技能了"); }
    void OnSkillExecuteDone(SkillBase& skill) override { Log("技能释放完成了"); }
    bool IsSkillObserverActive() const override { return !IsDie && Visible(); }
    BuffOwner GetBuffOwner() const override;
    bool IsBuffObserverActive() const override { return !IsDie; }
    engine::Task<> OnAddNewBuff(std::shared_ptr<BuffBase> buff) override { return RefreshBuff(); }
    engine::Task<> OnBuffMerge(std::shared_ptr<BuffBase> buff) override { return RefreshBuff(); }
    engine::Task<> OnRemoveBuff(std::shared_ptr<BuffBase> buff) override { return RefreshBuff(); }
    engine::Task<> OnTriggerBuff(std::shared_ptr<BuffBase> buff) override;

protected:
    /// He has come, and can do what figures do.
    virtual void Arrived() {}
    /// Whether he makes a show of using that skill.
    virtual bool ShowsOff(const SkillBase& skill) const { return false; }
    void RestFigures() override;

private:
    engine::Task<> Appear();
    engine::Task<> LoadCharacterResource();
    void RefreshCharacterRoleEntity(engine::Object& figure);
    engine::Task<> SpawnPhantomFigure();
    bool CanShowFuel() const;

    void ShowNumber(int number, const char* sign, const engine::Color& color);
    engine::Task<> ShowBlow(int damage, float speed);
    engine::Task<> Fall();
    engine::Task<> MoveGold(int amount);
    void Log(const char* what) const;

    std::shared_ptr<CharacterData> m_Data;
    engine::Ref<CharacterUIComponent> m_Panel;
    bool m_IsLoaded = false, m_HasFallen = false;

    std::map<std::string, engine::Ref<engine::Object>> m_Figures;  // all that he ever had, by their names
    engine::Ref<engine::Object> m_Figure;
    engine::Ref<game::PhantomFigure> m_Glass;
};

}  // namespace game
