#pragma once

#include <memory>
#include <vector>

#include "boot/events/Listening.h"
#include "engine/core/Flow.h"
#include "engine/scene/Component.h"
#include "game/base/Carried.h"
#include "game/base/ExecutionQueue.h"
#include "game/base/ISceneManager.h"
#include "game/buff/BuffBase.h"
#include "game/buff/GameBuffOwner.h"

namespace game {

class TriggerEventArgs;

ENUM(BuffAttributeType, Fiexed, Float);

/// Who carries which buffs, and what lets them act, one at a time, and end: `CustomGameEntry::Get<BuffManager>()`.
class BuffManager : public engine::FrameworkComponent, public ISceneManager {
public:
    using BuffPtr = std::shared_ptr<BuffBase>;
    using BuffList = Carried<BuffBase>::List;

    BuffManager();

    /// Puts a buff on somebody. When he carries it already, its row says whether it rises a level, comes beside the
    /// first, takes its place, or doesn't come at all. Provider and skill may be missing.
    engine::Task<> AddBuff(int buffId, ObserverRef target, ObserverRef provider, std::shared_ptr<SkillBase> skill,
                           int taskId);
    /// Each of these to each of those.
    engine::Task<> AddBuffIdList(std::vector<int> buffIds, ObserverSet targets, ObserverRef provider,
                                 std::shared_ptr<SkillBase> skill, int taskId);

    // What somebody carries, in the order in which it came
    BuffList FindAllBuff(const ObserverRef& owner) const { return m_Buffs.Of(owner); }
    BuffList FindBuffByBuffId(const ObserverRef& owner, int buffId) const;
    bool CheckBuffExist(const BuffBase* buff) const { return buff && m_Buffs.Has(buff->BuffObserver, buff); }
    /// What acts on somebody, whoever carries it.
    BuffList FindAllBuffByEffecter(const ObserverRef& effecter) const;
    /// The sum of what his buffs have changed so far.
    AttributeAmounts GetAttributesByObserver(const ObserverRef& owner, BuffAttributeType attributeType) const;

    /// Ends it, and takes back what it gave. False when he doesn't carry it.
    bool RemoveBuff(const ObserverRef& owner, BuffPtr buff);
    void RemoveAllBuff();
    /// Forgets all that he carries; nothing is taken back.
    void RemoveBuffByBuffOwner(const ObserverRef& owner) { m_Buffs.RemoveAll(owner); }
    /// A hero is revived: ends what death ends.
    void PlayerReviveRemoveBuff(const ObserverRef& owner);

    // Buffs that outlast the duel
    BuffList GetCrossGameBuffs() const;
    /// Puts one back on its owner, as it was kept; nobody is told. One that he has got back already stays. Null when he
    /// isn't there, or its row.
    BuffPtr AddGameCrossBuff(int buffId, const ObserverRef& owner, const ObserverRef& provider,
                             std::shared_ptr<SkillBase> skill, const BuffBase::Kept& kept);
    /// Null when he doesn't carry it.
    BuffPtr FindCrossGameBuff(const ObserverRef& owner, const std::string& uniqueId) const;

    /// Whom such a buff is put on when `provider` gives it; nobody without one.
    ObserverSet GetBuffObserversByBuffId(const ObserverRef& provider, int buffId) const;
    /// On whom it acts, as things stand now. Nobody when it has ended.
    ObserverSet GetBuffEffectersByBuff(const BuffBase& buff) const;
    /// Whether there is anybody whom that buff could be put on, and act on. Chance isn't asked.
    bool FindsSomebody(int buffId, const ObserverRef& provider) const;

    /// The trigger rows by which buffs could answer the event just now.
    std::vector<int> GetAllBuffTriggerIds(const TriggerEventArgs& args) const;
    /// Lets those act that answer it by one of these rows, oldest first. False when one was refused.
    engine::Task<bool> TriggerBuff(const std::vector<int>& triggerIdList, std::shared_ptr<TriggerEventArgs> args,
                                   int taskId);

    int CurrentRound = 0, CurrentCycle = 0;
    bool IsExecuting() const { return m_Queue.Current(); }
    BuffBase* CurrentExecutingBuff() const { return m_Queue.Current(); }
    /// Carries what belongs to the run.
    GameBuffOwner& TheGameBuffOwner() { return m_GameBuffOwner; }

    void OnEnterScene() override;
    void OnLeaveScene() override;

private:
    void Listen(boot::Listening to);
    BuffPtr Make(const config::BuffData_Config& row, const ObserverRef& owner, const ObserverRef& provider,
                 std::shared_ptr<SkillBase> skill, const BuffBase::Kept* kept);
    /// Keeps how a buff that outlasts the duel stands now, and forgets it when it has ended.
    static void CheckSetGameCrossBuffData(const BuffBase& buff);
    engine::Task<bool> Answer(BuffList answering, engine::Value userData, int taskId);
    engine::Task<bool> EnqueueBuff(BuffPtr buff, engine::Value userData);
    engine::Task<> Act(BuffPtr buff, engine::Value userData);

    ObserverSet Choose(const config::BuffData_Config& row, int block, CampType side, const ObserverRef& provider,
                       bool isDry) const;
    ObserverSet Owners(const config::BuffData_Config& row, const ObserverRef& provider, bool isDry) const;
    ObserverSet Effecters(const config::BuffData_Config& row, const ObserverRef& owner, const ObserverRef& provider,
                          CampType side, bool isDry) const;

    void CountDown(config::DurationType unit);
    /// Once somebody is gone, so are the buffs that he carried, unless they still act on others.
    void RemoveBuffObserverNotActive(const ObserverRef& owner);
    engine::Value OnRoundOver(const engine::Value& sender);
    engine::Value OnCycleOver(const engine::Value& sender);
    engine::Value OnGameOver(const engine::Value& sender);
    engine::Value OnBuffObserverDie(const engine::Value& sender);

    Carried<BuffBase> m_Buffs;
    ExecutionQueue<BuffBase> m_Queue;
    GameBuffOwner m_GameBuffOwner;
    int m_SerId = 0;
};

}  // namespace game
