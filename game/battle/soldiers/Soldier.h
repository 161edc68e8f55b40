#pragma once

#include <memory>
#include <string>

#include "engine/art/Puppet.h"
#include "game/base/AttributeAmounts.h"
#include "game/base/Observer.h"
#include "game/battle/soldiers/SoldierPanel.h"
#include "game/battle/soldiers/SoldiersData.h"
#include "game/battle/stage/CustomEntityLogicBase.h"
#include "game/battle/stage/StageRoles.h"

namespace game {

/// A played card in the field. The entity serves again when he is gone; whoever remembers him by an `ObserverRef`
/// doesn't mistake the next one for him.
class Soldier : public CustomEntityLogicBase, public Observer, public SoldierRole {
public:
    /// Null while he is hidden.
    SoldiersData* Data() const { return m_Data.get(); }
    game::CampType CampType() const { return m_Data ? m_Data->SoldierCampType : game::CampType::None; }
    game::CampType EnemyCampType() const;
    std::string SoldierName() const override;

    // His numbers, with all that card and buffs add
    int ExportAttack() const;  ///< 1 to 999
    int ExportHp() const;      ///< 999 at most; none or less when he falls
    int ExportMaxHp() const;
    int ExportDamageReduce() const;
    /// Blows beside the first.
    int ExportHitCombo() const;
    bool ExportHolyShield() const { return m_Data && m_Data->HolyShield; }
    bool ExportAttackFirst() const { return m_Data && m_Data->AttackFirst; }
    bool ExportIsConsume() const { return m_Data && m_Data->Poker->PokerIsConsume(); }
    int ExportPokerPoint() const { return m_Data ? m_Data->Poker->CardPoint() : 0; }
    bool HasHurt() const { return ExportHp() < ExportMaxHp(); }
    /// He is out of hit points. Healing may still save him, until the dead are counted.
    bool CheckDie() const { return ExportHp() < 1; }
    bool HasTriggerDie() const { return !m_Data || m_Data->HasTriggerDie; }
    void SetHasTriggerDie(bool hasTriggerDie);

    /// What a buff does to him. Wounds and healing are fixed amounts.
    engine::Task<> ChangeAttribute(AttributeAmounts fixedAmounts, AttributeAmounts floatAmounts,
                                   ObserverRef skillOwner);
    engine::Task<> DoDie(bool showDieEffect);

    // In the fight. Each ends when all is over that it sets off; a blow and the wound that it makes are two steps.
    engine::Task<> DoAttack(ObserverRef enemySoldier, int attackHp, float speed, bool hasCombo, bool isAttackFirst);
    engine::Task<> DoHit(int attackHp, ObserverRef attacker, bool hasCombo, float speed);
    engine::Task<> DoAttackRole(ObserverRef hitCharacter, int attackHp, float speed);
    engine::Task<> MoveTo(engine::Vector3 des, float duration);

    /// He has come, and stands in his line.
    bool CheckIsShowed() const { return m_IsShowed; }
    /// Shows his figure and his numbers anew; with `buffChange`, those that have changed jump.
    engine::Task<> UpdateByData(bool buffChange);
    /// Green and red, by what buffs have made of him.
    void RefreshAttributeColor();
    void RefreshBuff();
    /// His card is an ace that counts anew: so does he, unhurt. What he was given stays.
    engine::Task<> RefreshSoldierByPoker();

    void OnShow(const engine::Value& userData) override;
    void OnHide(bool isShutdown, const engine::Value& userData) override;

    game::CampType TriggerObserverCampType() const override { return CampType(); }
    TriggerObserverType GetTriggerObserverType() const override { return TriggerObserverType::Soldier; }
    std::string LocalizationId() const override;
    engine::Object* GetTransform(bool is3D) const override;
    engine::Task<> BeforeSkillAddBuffExecute(SkillBase& skill, BuffBase& buff) override;
    engine::Task<> OnSkillOwnerBuffPlay(std::shared_ptr<BuffStartExcuteEventArgs> args) override;
    SkillOwner GetSkillOwner() const override;
    void InitSkill(bool removeSkill) override;
    bool IsSkillObserverActive() const override { return !IsDie && Visible(); }
    BuffOwner GetBuffOwner() const override;
    bool IsBuffObserverActive() const override { return IsSkillObserverActive(); }
    engine::Task<> OnAddNewBuff(std::shared_ptr<BuffBase> buff) override;
    engine::Task<> OnBuffMerge(std::shared_ptr<BuffBase> buff) override { return OnAddNewBuff(buff); }
    engine::Task<> OnRemoveBuff(std::shared_ptr<BuffBase> buff) override;

protected:
    void RestFigures() override;

private:
    /// What buffs add. The fixed enhancement also holds the wounds and the healing that they bring.
    struct Modifiers {
        int FixedEnhance = 0, FixedAttack = 0, FloatEnhance = 0, FloatAttack = 0, FloatHp = 0;
        int FixedHitCombo = 0, FloatHitCombo = 0, FixedDamageReduce = 0, FloatDamageReduce = 0;
    };

    void Report(const char* what, int amount) const;
    engine::Task<> TakeDamage(int damage, ObserverRef skillOwner);
    engine::Task<> DoBuffHit(int attackHp, ObserverRef skillOwner);
    engine::Task<> Appear();
    /// Whom he shows now.
    std::string FigureName() const;
    engine::Task<> LoadSoldierResource();
    void GiveFigureToBehaviours();
    /// The stage trembles when his last blow has landed.
    void ShakeStage();
    void ShowNumber(int number, const char* sign, const engine::Color& color);
    /// His card lies face down, and the fight hasn't begun.
    bool IsHidden() const;
    void ChangeFlags(const AttributeAmounts& amounts);

    std::shared_ptr<SoldiersData> m_Data;
    Modifiers m_Buffs;
    engine::Ref<SoldierPanel> m_Panel;
    engine::Ref<engine::Puppet> m_Figure;
    std::string m_FigureName;
    bool m_IsShowed = false;
    engine::Scope m_Shake;
};

}  // namespace game
