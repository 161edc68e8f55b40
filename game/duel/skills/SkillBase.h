#pragma once

#include <memory>
#include <string>
#include <vector>

#include "config/rows/MonsterRows.h"
#include "config/rows/SkillRows.h"
#include "engine/event/EventComponent.h"
#include "game/duel/IExecutable.h"
#include "game/duel/Observer.h"
#include "game/duel/events/Trigger.h"

namespace game {

/// From which table a skill comes.
ENUM(SkillConfigType, MonsterSkill = 1, GameSkill);

/// An ability of a hero, card, soldier, relic, potion or boss: when its moment comes and it can be paid, its effects on
/// cards happen, then its buffs are given.
class SkillBase : public IExecutable {
public:
    /// Null, with an error line, when there is no such row.
    static std::shared_ptr<SkillBase> Create(SkillConfigType skillConfigType, int skillId, ObserverRef skillObserver);

    int SkillId() const { return m_Id; }
    int SkillNameId() const { return m_NameId; }
    int DescriptionId() const { return m_DescId; }
    std::string SkillName() const;
    config::SkillType SkillType() const { return m_Kind; }
    /// Null for a soldier's.
    const config::Skill_Config* GameSkillConfig() const { return m_Row; }
    /// Null for all others.
    const config::MonsterSkill_Config* MonsterSkillData() const { return m_MonsterRow; }
    game::SkillConfigType SkillConfigType() const {
        return m_Row ? SkillConfigType::GameSkill : SkillConfigType::MonsterSkill;
    }
    const ObserverRef& SkillObserver() const { return m_Observer; }
    CampType SkillOwnerCamp() const;

    /// How many games, cycles or rounds ago it was used; -1 when it has no cooldown or may be used anyway.
    int SkillCurrentCoolDownAmount() const;
    int CoolDownAmount() const { return m_Row ? m_Row->CoolDownAmount : 0; }
    bool SkillCoolDownIsOver() const;
    // Cooldowns that such an end ends
    void OnCycleOver() { m_UsedInRound = -1; }
    void OnGameOver() { m_UsedInRound = m_UsedInCycle = -1; }

    game::ExecutableType ExecutableType() const override { return ExecutableType::Skill; }
    const Trigger* GetTrigger() const override { return m_Trigger.get(); }
    Trigger* GetTrigger() { return m_Trigger.get(); }
    bool CanExecute(const engine::Value& userData, bool isShowTip,
                    config::SkillTriggerType skillTriggerType) const override;
    engine::Task<> Execute(engine::Value userData) override;

    SkillBase(const config::Skill_Config* row, const config::MonsterSkill_Config* monsterRow,
              ObserverRef skillObserver);

private:
    template <class Row>
    void Read(const Row& row, TriggerContentType contentType);
    const std::vector<int>& EffectIds() const;
    bool BuffsFindSomebody() const;
    bool CanBePaid(bool isShowTip) const;
    bool EffectsFindCards(bool isShowTip) const;
    engine::Task<bool> Pay();

    const config::Skill_Config* m_Row;
    const config::MonsterSkill_Config* m_MonsterRow;
    ObserverRef m_Observer;
    int m_Id = 0, m_NameId = 0, m_DescId = 0;
    config::SkillType m_Kind{};
    const std::vector<int>* m_BuffIds = nullptr;
    std::unique_ptr<Trigger> m_Trigger;
    int m_UsedInGame = -1, m_UsedInCycle = -1, m_UsedInRound = -1;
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
