#pragma once

#include <memory>
#include <string>
#include <vector>

#include "config/rows/MonsterRows.h"
#include "config/rows/SkillRows.h"
#include "engine/event/EventComponent.h"
#include "game/base/IExecutable.h"
#include "game/base/Observer.h"
#include "game/base/SkillConfigType.h"
#include "game/base/Trigger.h"

namespace game {

/// An ability of a hero, card, soldier, relic, potion or boss: when its moment comes and it can be paid, its effects on
/// cards happen, then its buffs are given.
class SkillBase : public IExecutable {
public:
    /// Null, with an error line, when there is no such row.
    static std::shared_ptr<SkillBase> Create(SkillConfigType skillConfigType, int skillId, ObserverRef skillObserver);

    int SkillId() const { return m_Id; }
    std::string SkillName() const;
    int DescriptionId() const { return m_DescId; }
    config::SkillType SkillType() const { return m_Kind; }
    const std::vector<int>& EffectIds() const;
    const std::vector<int>& BuffIds() const { return m_BuffIds; }
    /// Null for a soldier's.
    const config::Skill_Config* GameSkillConfig() const { return m_Row; }
    /// Null for all others.
    const config::MonsterSkill_Config* MonsterSkillData() const { return m_MonsterRow; }
    const ObserverRef& SkillObserver() const { return m_Observer; }
    CampType SkillOwnerCamp() const;

    /// How many games, cycles or rounds ago it was used; -1 when it has no cooldown or may be used anyway.
    int SkillCurrentCoolDownAmount() const;
    int CoolDownAmount() const { return m_Row ? m_Row->CoolDownAmount : 0; }
    bool SkillCoolDownIsOver() const;
    /// What the player uses himself he may put away again, as long as he hasn't chosen anything.
    bool CanBeTakenBack() const;
    void TakeBack() { m_IsTakenBack = true; }
    // Cooldowns that such an end ends
    void OnCycleOver() { m_LastUse.Round = -1; }
    void OnGameOver() { m_LastUse.Round = m_LastUse.Cycle = -1; }

    game::ExecutableType ExecutableType() const override { return ExecutableType::Skill; }
    const Trigger* GetTrigger() const override { return &m_Trigger; }
    Trigger* GetTrigger() { return &m_Trigger; }
    bool CanExecute(const engine::Value& userData, bool isShowTip,
                    config::SkillTriggerType skillTriggerType) const override;
    engine::Task<> Execute(engine::Value userData) override;

    SkillBase(const config::Skill_Config& row, ObserverRef skillObserver);
    SkillBase(const config::MonsterSkill_Config& row, ObserverRef skillObserver);

private:
    template <class Row>
    SkillBase(const Row& row, TriggerContentType contentType, ObserverRef skillObserver);
    bool BuffsFindSomebody(const engine::Value& userData, config::SkillTriggerType skillTriggerType) const;
    bool CanBePaid(bool isShowTip) const;
    bool EffectsFindCards(bool isShowTip) const;
    engine::Task<bool> Pay();

    const config::Skill_Config* m_Row = nullptr;
    const config::MonsterSkill_Config* m_MonsterRow = nullptr;
    const int m_Id, m_NameId, m_DescId;
    const config::SkillType m_Kind;
    const std::vector<int>& m_BuffIds;
    const ObserverRef m_Observer;
    Trigger m_Trigger;
    struct Use {
        int Game = -1, Cycle = -1, Round = -1;  // -1 for never
    };
    Use m_LastUse;
    bool m_IsTakenBack = false;
};

// Framework events: the screen shows which skill acts.
class SkillStartExcuteEventArgs : public engine::Event {
public:
    std::shared_ptr<SkillBase> Skill;
    engine::Value UserData;
    void Clear() override { Skill = nullptr, UserData = {}; }
};
class SkillExcuteDoneEventArgs : public engine::Event {
public:
    std::shared_ptr<SkillBase> Skill;
    engine::Value UserData;
    void Clear() override { Skill = nullptr, UserData = {}; }
};

}  // namespace game
