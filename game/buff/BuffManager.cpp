/*
 * Owns the buffs of a scene by the observer who carries them, and decides when they come, act and
 * go. AddBuff stacks, replaces or makes a buff and then raises OnGetBuff; for a trigger,
 * TriggerBuff picks the buffs that answer, which go through EnqueueBuff and m_Queue into Act. The
 * messages for the end of a round, cycle or game count the matching buffs down, while those
 * counted in uses are counted in Act. RemoveBuff is the way out that takes float amounts back.
 * Buffs that outlast the duel are mirrored in the saved GameBuffData by CheckSetGameCrossBuffData.
 * OnEnterScene has to run before messages are heard.
 */
#include "game/buff/BuffManager.h"

#include <algorithm>

#include <fmt/format.h>

#include "boot/events/MessengerInfo.h"
#include "boot/log/Logger.h"
#include "config/Tables.h"
#include "config/tables/RuleTables.h"
#include "engine/core/Ended.h"
#include "engine/core/Log.h"
#include "engine/event/EventComponent.h"
#include "game/Game.h"
#include "game/buff/BuffKinds.h"
#include "game/data/DataContainer.h"
#include "game/duel/events/TriggerManager.h"
#include "game/duel/skills/SkillBase.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"

namespace game {

using boot::Logger;
using boot::MessengerInfo;
using config::DurationType;
using config::SkillTriggerType;
using config::StackType;
using engine::NameOf;
using engine::Task;
using engine::Value;
using runtime::AZorvEventName;
using runtime::CustomGameEntry;
using runtime::GameEntry;

namespace {

std::string OwnerOf(const BuffBase& buff) {
    return buff.BuffObserver ? NameOf(buff.BuffObserver->GetBuffOwner().OwnerType) : "";
}

std::string ProviderOf(const BuffBase& buff) {
    return buff.Provider ? NameOf(buff.Provider->GetSkillOwner().OwnerType) : "";
}

void LogExecution(const char* what, const BuffBase& buff) {
    // Asked first, so that names are not looked up and text is not built for a message that nobody
    // keeps.
    if (!engine::Log::Keeps(engine::LogLevel::Info)) return;
    Logger::Info(fmt::format("{} :{} ID:{} Owner:{} provider:{}", what, buff.Name(), buff.BuffId(), OwnerOf(buff),
                             ProviderOf(buff)));
}

bool TakesPart(const ObserverRef& who) {
    return who && who->IsBuffObserverActive();
}

}  // namespace

// The queue's callback captures this, so the manager must stay at its address as long as the queue
// may call it.
BuffManager::BuffManager()
    : m_Queue([this](BuffPtr buff, Value userData) { return Act(std::move(buff), std::move(userData)); }) {}

// Coming

Task<> BuffManager::AddBuff(int buffId, ObserverRef target, ObserverRef provider, std::shared_ptr<SkillBase> skill,
                            int taskId) {
    if (!target) co_return;
    const auto* row = Tables().TbBuff->GetOrDefault(buffId);
    if (!row) {
        Logger::Error("buffConfig为空 buffId:" + std::to_string(buffId));
        co_return;
    }
    const StackType how = row->StackType;
    const BuffList present = FindBuffByBuffId(target, buffId);
    // When several of the same row are present, stacking and covering concern the first one alone.
    BuffPtr buff = present.empty() ? nullptr : present.front();
    // The present buff stays as it is, and the newcomer is dropped without an OnGetBuff event.
    if (buff && (how == StackType::None || how == StackType::Only)) co_return;
    if (buff && (how == StackType::Duration || how == StackType::Add)) {
        // The residual is not touched. A buff that stacks by duration, with DurationAmount 3,
        // lasts six counts at level 2, because CountDown refills it once; one that stacks by Add
        // loses its second level on the fourth count.
        buff->SetCurrentLevel(buff->CurrentLevel() + 1);
        Detach(target->OnBuffMerge(buff));
        const char* what = how == StackType::Add ? "buff升级了 增加属性" : "buff升级了  增加时长 ";
        Logger::Info(fmt::format("{}:{} Onwer:{} provider:{}", what, buff->Name(), OwnerOf(*buff), ProviderOf(*buff)));
    } else {
        // The old one goes first, so its float amounts are taken back before the new one starts.
        // Kinds of stacking not named here end up with a second buff beside the first.
        if (buff && how == StackType::Cover) RemoveBuff(target, buff);
        buff = Make(*row, target, provider, skill, nullptr);
        buff->TaskId = taskId;
        co_await target->OnAddNewBuff(buff);
    }
    // Raised for a merged buff as well as for a new one. It carries the buff itself, by which
    // TriggerBuff tells it from others with the same trigger.
    auto args = TriggerEventArgs::Create(target, SkillTriggerType::OnGetBuff, buffId, 0, buff);
    co_await CustomGameEntry::Get<TriggerManager>().AsyncTriggerEvent(this, std::move(args));
    // Comes after the event, because what answered it may have changed or ended the buff; at level
    // 0 its saved entry is dropped instead of written.
    CheckSetGameCrossBuffData(*buff);
}

BuffManager::BuffPtr BuffManager::Make(const config::BuffData_Config& row, const ObserverRef& owner,
                                       const ObserverRef& provider, std::shared_ptr<SkillBase> skill,
                                       const BuffBase::Kept* kept) {
    const BuffPtr buff = MakeBuff(row, owner, provider, std::move(skill), kept);
    buff->InitSerId = ++m_SerId;
    // Entered here, before AddBuff tells the owner or raises the event, so that both already find
    // the buff in its place.
    m_Buffs.Add(owner, buff);
    return buff;
}

Task<> BuffManager::AddBuffIdList(std::vector<int> buffIds, ObserverSet targets, ObserverRef provider,
                                  std::shared_ptr<SkillBase> skill, int taskId) {
    // Goes buff by buff, each to the whole list of targets: ids 1 and 2 for A and B come as 1A,
    // 1B, 2A, 2B. The lists are taken by value because they must outlive the waits.
    for (const int id : buffIds) {
        for (const ObserverRef& target : targets) co_await AddBuff(id, target, provider, skill, taskId);
    }
}

// Being there

BuffManager::BuffList BuffManager::FindBuffByBuffId(const ObserverRef& owner, int buffId) const {
    BuffList found;
    std::ranges::copy_if(m_Buffs.Of(owner), std::back_inserter(found),
                         [&](const BuffPtr& buff) { return buff->BuffId() == buffId; });
    return found;
}

BuffManager::BuffList BuffManager::FindAllBuffByEffecter(const ObserverRef& effecter) const {
    // Looks for those who were acted on, not for carriers: the result may hold buffs of many
    // owners.
    return m_Buffs.Where([&](const BuffPtr& buff) { return buff->HasActedOn(effecter); });
}

BuffManager::BuffList BuffManager::GetCrossGameBuffs() const {
    return m_Buffs.Where([](const BuffPtr& buff) { return buff->IsCrossGameBuff(); });
}

BuffManager::BuffPtr BuffManager::FindCrossGameBuff(const ObserverRef& owner, const std::string& uniqueId) const {
    // Compared by UniqueId, since an owner may carry several buffs of one row, which a BuffId
    // could not tell apart.
    const BuffList& carried = m_Buffs.Of(owner);
    const auto found = std::ranges::find(carried, uniqueId, [](const BuffPtr& buff) { return buff->UniqueId; });
    return found == carried.end() ? nullptr : *found;
}

BuffManager::BuffPtr BuffManager::AddGameCrossBuff(int buffId, const ObserverRef& owner, const ObserverRef& provider,
                                                   std::shared_ptr<SkillBase> skill, const BuffBase::Kept& kept) {
    if (!owner) {
        Logger::Error("AddGameCrossBuff buffObserver is null Buffid:" + std::to_string(buffId));
        return nullptr;
    }
    // Restoring the same saved buff twice yields the one that is already there. This way skips
    // stacking, OnAddNewBuff and the OnGetBuff event, because the buff is not new to its owner.
    if (BuffPtr present = FindCrossGameBuff(owner, kept.UniqueId)) return present;
    const auto* row = Tables().TbBuff->GetOrDefault(buffId);
    return row ? Make(*row, owner, provider, std::move(skill), &kept) : nullptr;
}

void BuffManager::CheckSetGameCrossBuffData(const BuffBase& buff) {
    if (!buff.IsCrossGameBuff()) return;
    GameBuffData& kept = *Run().GameBuffData;
    // RemoveBuff sets the level to 0 before it calls this, which is how an ended buff leaves the
    // save.
    if (buff.CurrentLevel() > 0) {
        kept.SetSingleGameCrossBuffData(buff);
    } else {
        kept.RemoveCrossGameBuff(buff.UniqueId);
    }
}

AttributeAmounts BuffManager::GetAttributesByObserver(const ObserverRef& owner, BuffAttributeType attributeType) const {
    AttributeAmounts sum;
    // Amounts of the same attribute are added across the owner's buffs, so +3 from one and -1 from
    // another should be read as one sum and not as two entries.
    for (const BuffPtr& buff : m_Buffs.Of(owner)) {
        sum.Add(attributeType == BuffAttributeType::Float ? buff->AccumulatedFloatAttributes
                                                          : buff->AccumulatedFixedAttributes);
    }
    return sum;
}

// Going

bool BuffManager::RemoveBuff(const ObserverRef& owner, BuffPtr buff) {
    // When the owner and those he acts on are inactive, this drops his whole list, and the removal
    // below then returns false without OnLost.
    RemoveBuffObserverNotActive(owner);
    // It is gone first, so that nothing that this sets off can end it again.
    if (!m_Buffs.Remove(owner, buff.get())) return false;
    // Has to come before CheckSetGameCrossBuffData, which would otherwise write the ended buff to
    // the save again.
    buff->SetCurrentLevel(0);
    buff->OnLost();
    CheckSetGameCrossBuffData(*buff);
    if (owner) Detach(owner->OnRemoveBuff(buff));
    return true;
}

void BuffManager::RemoveAllBuff() {
    // Owners and lists are copied because RemoveBuff changes both. Going backwards undoes the last
    // buff of an owner first.
    const std::vector<ObserverRef> owners = m_Buffs.Owners();
    for (const ObserverRef& owner : owners) {
        const BuffList all = m_Buffs.Of(owner);
        for (auto buff = all.rbegin(); buff != all.rend(); ++buff) RemoveBuff(owner, *buff);
    }
}

void BuffManager::PlayerReviveRemoveBuff(const ObserverRef& owner) {
    // A copy again, as RemoveBuff shortens the list that is being walked.
    const BuffList all = m_Buffs.Of(owner);
    for (auto buff = all.rbegin(); buff != all.rend(); ++buff) {
        if ((*buff)->BuffDataConfig().IsDeadRemove) RemoveBuff(owner, *buff);
    }
}

void BuffManager::RemoveBuffObserverNotActive(const ObserverRef& owner) {
    if (TakesPart(owner)) return;
    const auto actsOnNobody = [](const BuffPtr& buff) { return buff->BuffLastExcuteEffectersAllNotActive(); };
    // One buff that still acts on somebody active keeps the whole list, so that it can run out and
    // take its amounts back. If none does, the list goes without OnLost.
    if (std::ranges::all_of(m_Buffs.Of(owner), actsOnNobody)) m_Buffs.RemoveAll(owner);
}

void BuffManager::CountDown(DurationType unit) {
    // Soldiers who only left, and didn't die, are noticed now.
    const std::vector<ObserverRef> owners = m_Buffs.Owners();
    for (const ObserverRef& owner : owners) RemoveBuffObserverNotActive(owner);

    // Each message counts its own unit only: the end of a round leaves buffs that count cycles or
    // games untouched.
    const auto isCounted = [unit](const BuffPtr& buff) { return buff->BuffDataConfig().DurationType == unit; };
    for (const BuffPtr& buff : m_Buffs.Where(isCounted)) {
        if (buff->CountDown()) RemoveBuff(buff->BuffObserver, buff);
    }
}

Value BuffManager::OnRoundOver(const Value& sender) {
    // A message without info leaves the number as it was, but the buffs are still counted down.
    if (const auto* info = sender.Find<MessengerInfo>()) CurrentRound = info->intParam1;
    Logger::Info(fmt::format("一个回合结束，当前回合数：{}", CurrentRound));
    CountDown(DurationType::Round);
    return sender;
}

Value BuffManager::OnCycleOver(const Value& sender) {
    if (const auto* info = sender.Find<MessengerInfo>()) CurrentCycle = info->intParam1;
    Logger::Info(fmt::format("一轮结束，当前轮数：{}", CurrentCycle));
    CountDown(DurationType::Cycle);
    return sender;
}

Value BuffManager::OnGameOver(const Value& sender) {
    CountDown(DurationType::Game);
    return sender;
}

Value BuffManager::OnBuffObserverDie(const Value& sender) {
    const auto* info = sender.Find<MessengerInfo>();
    // Becomes an empty reference when the message carries no info.
    const ObserverRef who(info ? info->param1 : Value());
    // Whoever died must already be inactive when this message comes, since both steps leave an
    // active observer alone. First the buffs that he carried are dropped, then he is struck from
    // those of others, so that their end no longer reaches him.
    RemoveBuffObserverNotActive(who);
    for (const BuffPtr& buff : FindAllBuffByEffecter(who)) buff->RemoveBuffEffecterNotActive(who);
    return sender;
}

// Acting

std::vector<int> BuffManager::GetAllBuffTriggerIds(const TriggerEventArgs& args) const {
    std::vector<int> ids;
    for (const BuffPtr& buff : m_Buffs.Waiting(args.TriggerType)) {
        const int id = buff->GetTrigger()->Id();
        // Each trigger id is listed once, although several buffs may wait with it: TriggerBuff
        // goes through the buffs again and finds them all by that id.
        if (TakesPart(buff->BuffObserver) && std::ranges::find(ids, id) == ids.end()) ids.push_back(id);
    }
    return ids;
}

Task<bool> BuffManager::TriggerBuff(const std::vector<int>& triggerIdList, std::shared_ptr<TriggerEventArgs> args,
                                    int taskId) {
    // Not a coroutine, on purpose of lifetime: triggerIdList is a reference, and it is read to the
    // end before a task is returned. The answering buffs are also chosen before the first of them
    // acts, so what one does cannot change who was chosen.
    BuffList answering;
    for (const BuffPtr& buff : m_Buffs.Waiting(args->TriggerType)) {
        Trigger& trigger = *buff->GetTrigger();
        if (std::ranges::find(triggerIdList, trigger.Id()) == triggerIdList.end()) continue;
        // A buff that waits for its own coming isn't asked about others of its kind.
        const bool isOwnComing = args->TriggerBuff && trigger.TriggerConfig()->IsTriggerSelfbuff == 1 &&
                                 trigger.Id() == args->TriggerBuff->BuffDataConfig().TriggerId;
        // If A has just come and B waits with the same trigger id, B is passed over and A goes on
        // to CheckTrigger.
        if (isOwnComing && buff != args->TriggerBuff) continue;
        if (trigger.CheckTrigger(*args, trigger.Id(), buff.get())) answering.push_back(buff);
    }
    // With nobody to answer the result is true, the same as when all who answered have acted.
    return answering.empty() ? engine::Ended<true>() : Answer(std::move(answering), args->UserData, taskId);
}

Task<bool> BuffManager::Answer(BuffList answering, Value userData, int taskId) {
    bool allAct = true;
    for (const BuffPtr& buff : answering) {
        buff->TaskId = taskId;
        // Awaited on its own line, because inside the && below a false from an earlier buff would
        // keep later ones from acting.
        const bool acts = co_await EnqueueBuff(buff, userData);
        allAct = allAct && acts;
    }
    co_return allAct;
}

Task<bool> BuffManager::EnqueueBuff(BuffPtr buff, Value userData) {
    // Checked again at this point, since a buff that answered earlier may have put the owner out
    // of play.
    RemoveBuffObserverNotActive(buff->BuffObserver);
    if (!TakesPart(buff->BuffObserver)) {
        Logger::Info("技能观察者未激活，无法释放");
        co_return false;
    }
    co_await m_Queue.Add(std::move(buff), std::move(userData));
    co_return true;
}

Task<> BuffManager::Act(BuffPtr buff, Value userData) {
    const ObserverRef owner = buff->BuffObserver, provider = buff->Provider;
    // Asked anew at each use: the provider may become inactive during the waits in between.
    const auto hears = [&] { return provider && provider->IsSkillObserverActive(); };
    if (buff->SkillBase && hears()) co_await provider->BeforeSkillAddBuffExecute(*buff->SkillBase, *buff);
    if (owner) Detach(owner->OnTriggerBuff(buff));
    LogExecution("开始执行buff", *buff);
    // Effecters are found now and not when the buff was queued, so those who came or left
    // meanwhile are taken into account. The amounts must be worked out before Execute, which hands
    // them out.
    buff->ExecuteAttribute(GetBuffEffectersByBuff(*buff));

    auto event = engine::ReferencePool::Acquire<BuffStartExcuteEventArgs>();
    event->Buff = buff;
    event->Effecters = buff->BuffLastExcuteEffecters;
    event->UserData = userData;
    GameEntry::Event().Fire(this, event);
    if (hears()) co_await provider->OnSkillOwnerBuffPlay(event);

    co_await buff->Execute(userData);
    // Written after Execute, so that the save holds the buff as this execution has left it.
    CheckSetGameCrossBuffData(*buff);
    LogExecution("buff执行完毕", *buff);
    // For buffs counted in uses, one execution is one count: with DurationAmount 2 at level 1, the
    // second use ends it. This has to stay ahead of ExecuteDone, where AddLoopBuff checks whether
    // the buff still exists.
    if (buff->BuffDataConfig().DurationType == DurationType::Time && buff->CountDown()) RemoveBuff(owner, buff);
    if (owner) Detach(owner->OnTriggerBuffDone(buff));
    co_await buff->ExecuteDone(userData);
}

// Scenes

void BuffManager::Listen(boot::Listening to) {
    // The same list serves for starting and stopping, told apart by the flag in to, so the two
    // cannot drift apart.
    to(AZorvEventName::EVENT_ON_ROUND_OVER, engine::On<&BuffManager::OnRoundOver>(this));
    to(AZorvEventName::EVENT_ON_CYCLE_OVER, engine::On<&BuffManager::OnCycleOver>(this));
    to(AZorvEventName::EVENT_ON_GAME_OVER, engine::On<&BuffManager::OnGameOver>(this));
    to(AZorvEventName::EVENT_ON_BUFF_OBSERVER_DIE, engine::On<&BuffManager::OnBuffObserverDie>(this));
}

void BuffManager::OnEnterScene() {
    // Leaving first clears what an earlier scene left behind and keeps the handlers from being
    // registered twice.
    OnLeaveScene();
    Listen({true});
}

void BuffManager::OnLeaveScene() {
    // Cleared without RemoveBuff: no amounts are taken back, and saved entries are not touched, so
    // lasting buffs can return through AddGameCrossBuff.
    m_Buffs.Clear();
    m_Queue.Clear();
    Listen({false});
}

}  // namespace game
