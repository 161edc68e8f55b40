#pragma once

#include <memory>
#include <vector>

#include "boot/events/Listening.h"
#include "engine/core/Flow.h"
#include "engine/scene/Component.h"
#include "game/base/Carried.h"
#include "game/base/ExecutionQueue.h"
#include "game/base/ISceneManager.h"
#include "game/duel/skills/SkillBase.h"

namespace game {

class Character;
class TriggerEventArgs;

/// Who has which skills, and what lets them act, one at a time: `CustomGameEntry::Get<SkillManager>()`.
///
/// Soldiers lose theirs at the end of each cycle; whoever dies loses his at once.
class SkillManager : public engine::FrameworkComponent, public ISceneManager {
public:
    SkillManager();

    /// Adds skills to those that somebody has. An unknown id is logged, and ends the list.
    void InitSkill(SkillConfigType skillConfigType, const std::vector<int>& skillIds, ObserverRef skillObserver,
                   bool removeOldSkill);
    void RemoveSkillBySkillObserver(const ObserverRef& skillObserver) { m_Skills.RemoveAll(skillObserver); }
    /// Takes one of these skills from him, as when he loses a relic.
    void RemoveSkill(const ObserverRef& skillObserver, int skillId);
    /// Null when he doesn't have it; `GetInitSkillBySkillId` logs that as an error.
    std::shared_ptr<SkillBase> SkillObserverHasSkill(const ObserverRef& skillObserver, int skillId) const;
    std::shared_ptr<SkillBase> GetInitSkillBySkillId(const ObserverRef& skillObserver, int skillId) const;

    /// The trigger rows by which skills could answer the event just now.
    std::vector<int> GetAllSkillTriggerIds(const TriggerEventArgs& args) const;
    /// Lets those act that answer it by one of these rows, oldest first. False when one was refused.
    engine::Task<bool> TriggerSkill(const std::vector<int>& triggerIdList, std::shared_ptr<TriggerEventArgs> args,
                                    int taskId);

    // Somebody uses a skill; goes on when it is over. Refusals are logged, and the player is told.
    engine::Task<> PlayerActiveSkill(int skillId);
    engine::Task<> EnemyActiveSkill(int skillId);
    /// `potionItem` travels with it; a `PotionUse` empties its slot when it begins.
    engine::Task<> PotionActiveSkill(int skillId, engine::Value potionItem);

    /// The number of the last cycle that ended.
    int CurrentCycle = 0;
    bool IsExecuting() const { return m_Queue.Current(); }
    SkillBase* CurrentExecutingSkill() const { return m_Queue.Current(); }

    void OnEnterScene() override;
    void OnLeaveScene() override;

private:
    using SkillPtr = std::shared_ptr<SkillBase>;

    void Listen(boot::Listening to);
    engine::Task<bool> Answer(std::vector<SkillPtr> answering, engine::Value userData, int taskId);
    engine::Task<bool> EnqueueSkill(SkillPtr skill, engine::Value userData);
    engine::Task<> Act(SkillPtr skill, engine::Value userData);
    /// False when nobody is there to use it; `name` stands for him in the log.
    engine::Task<bool> Use(Character* who, std::string name, int skillId, engine::Value userData);
    engine::Value OnCycleOver(const engine::Value& sender);
    engine::Value OnGameOver(const engine::Value& sender);
    engine::Value OnObserverDie(const engine::Value& sender);

    Carried<SkillBase> m_Skills;
    ExecutionQueue<SkillBase> m_Queue;
    int m_SerId = 0;
};

}  // namespace game
