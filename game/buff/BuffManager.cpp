#include "game/buff/BuffManager.h"

#include <algorithm>

#include <fmt/format.h>

#include "boot/events/MessengerInfo.h"
#include "boot/log/Logger.h"
#include "config/ConfigComponent.h"
#include "config/tables/RuleTables.h"
#include "game/buff/BuffKinds.h"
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

std::string Described(const BuffBase& buff) {
    const auto provider = buff.Provider ? NameOf(buff.Provider->GetSkillOwner().OwnerType) : std::string();
    const auto owner = buff.BuffObserver ? NameOf(buff.BuffObserver->GetBuffOwner().OwnerType) : std::string();
    return fmt::format(":{} ID:{} Owner:{} provider:{}", buff.Name(), buff.BuffId(), owner, provider);
}

bool TakesPart(const ObserverRef& who) {
    return who && who->IsBuffObserverActive();
}

}  // namespace

BuffManager::BuffManager()
    : m_Queue([this](BuffPtr buff, Value userData) { return Act(std::move(buff), std::move(userData)); }) {}

// Coming

Task<> BuffManager::AddBuff(int buffId, ObserverRef target, ObserverRef provider, std::shared_ptr<SkillBase> skill,
                            int taskId) {
    const auto* row = GameEntry::Config().Tables->TbBuff->GetOrDefault(buffId);
    if (!row || !target) {
        Logger::Error<BuffManager>(fmt::format("buffConfig为空 buffId:{}", buffId));
        co_return;
    }
    const BuffList present = FindBuffByBuffId(target, buffId);
    if (!present.empty()) {
        const BuffPtr first = present.front();
        switch (row->StackType) {
            case StackType::None:
            case StackType::Only:
                co_return;
            case StackType::Duration:
            case StackType::Add:
                first->SetCurrentLevel(first->CurrentLevel() + 1);
                Detach(target->OnBuffMerge(*first));
                Logger::Info("buff升级了 " + Described(*first));
                co_await TellReceived(first);
                co_return;
            case StackType::Cover:
                RemoveBuff(target, first);
                break;
            case StackType::Stack:
                break;
        }
    }
    co_await AddNewBuff(*row, target, provider, skill, taskId);
}

Task<> BuffManager::AddNewBuff(const config::BuffData_Config& row, ObserverRef target, ObserverRef provider,
                               std::shared_ptr<SkillBase> skill, int taskId) {
    const BuffPtr buff = MakeBuff(row, target, provider, skill, nullptr);
    buff->InitSerId = ++m_SerId;
    buff->TaskId = taskId;
    m_Buffs.Add(target, buff);
    co_await target->OnAddNewBuff(*buff);
    co_await TellReceived(buff);
}

Task<> BuffManager::TellReceived(BuffPtr buff) {
    auto args = TriggerEventArgs::Create(buff->BuffObserver, SkillTriggerType::OnGetBuff, buff->BuffId(), 0, buff);
    co_await CustomGameEntry::Get<TriggerManager>().AsyncTriggerEvent(this, std::move(args));
}

Task<> BuffManager::AddBuffIdList(std::vector<int> buffIds, ObserverSet targets, ObserverRef provider,
                                  std::shared_ptr<SkillBase> skill, int taskId) {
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
    BuffList all = m_Buffs.All();
    std::erase_if(all, [&](const BuffPtr& buff) {
        return std::ranges::find(buff->BuffTotalExcuteEffecters, effecter) == buff->BuffTotalExcuteEffecters.end();
    });
    return all;
}

BuffManager::BuffList BuffManager::GetCrossGameBuffs() const {
    BuffList all = m_Buffs.All();
    std::erase_if(all, [](const BuffPtr& buff) { return !buff->IsCrossGameBuff(); });
    return all;
}

AttributeAmounts BuffManager::GetAttributesByObserver(const ObserverRef& owner, BuffAttributeType attributeType) const {
    AttributeAmounts sum;
    for (const BuffPtr& buff : m_Buffs.Of(owner)) {
        sum.Add(attributeType == BuffAttributeType::Float ? buff->AccumulatedFloatAttributes
                                                          : buff->AccumulatedFixedAttributes);
    }
    return sum;
}

// Going

bool BuffManager::RemoveBuff(const ObserverRef& owner, BuffPtr buff) {
    RemoveBuffObserverNotActive(owner);
    if (!m_Buffs.Has(owner, buff.get())) return false;
    buff->SetCurrentLevel(0);
    buff->LostAttribute();
    buff->OnLost();
    m_Buffs.Remove(owner, buff.get());
    if (owner) Detach(owner->OnRemoveBuff(*buff));
    return true;
}

void BuffManager::RemoveAllBuff() {
    const BuffList all = m_Buffs.All();
    for (auto buff = all.rbegin(); buff != all.rend(); ++buff) RemoveBuff((*buff)->BuffObserver, *buff);
}

void BuffManager::PlayerReviveRemoveBuff(const ObserverRef& owner) {
    const BuffList all = m_Buffs.Of(owner);
    for (auto buff = all.rbegin(); buff != all.rend(); ++buff) {
        if ((*buff)->BuffDataConfig().IsDeadRemove) RemoveBuff(owner, *buff);
    }
}

void BuffManager::RemoveBuffObserverNotActive(const ObserverRef& owner) {
    if (TakesPart(owner)) return;
    const auto actsOnNobody = [](const BuffPtr& buff) { return buff->BuffLastExcuteEffectersAllNotActive(); };
    if (std::ranges::all_of(m_Buffs.Of(owner), actsOnNobody)) m_Buffs.RemoveAll(owner);
}

void BuffManager::CountDown(DurationType unit) {
    for (const BuffPtr& buff : m_Buffs.All()) {
        if (buff->BuffDataConfig().DurationType == unit && buff->CountDown()) RemoveBuff(buff->BuffObserver, buff);
    }
}

Value BuffManager::OnRoundOver(const Value& sender) {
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
    const ObserverRef who(info ? info->param1 : Value());
    RemoveBuffObserverNotActive(who);
    for (const BuffPtr& buff : m_Buffs.All()) buff->RemoveBuffEffecterNotActive(who);
    return sender;
}

// Acting

std::vector<int> BuffManager::GetAllBuffTriggerIds(const TriggerEventArgs& args) const {
    std::vector<int> ids;
    for (const BuffPtr& buff : m_Buffs.Waiting(args.TriggerType)) {
        const int id = buff->GetTrigger()->Id();
        if (TakesPart(buff->BuffObserver) && std::ranges::find(ids, id) == ids.end()) ids.push_back(id);
    }
    return ids;
}

Task<bool> BuffManager::TriggerBuff(std::vector<int> triggerIdList, std::shared_ptr<TriggerEventArgs> args,
                                    int taskId) {
    BuffList answering;
    for (const BuffPtr& buff : m_Buffs.Waiting(args->TriggerType)) {
        Trigger& trigger = *buff->GetTrigger();
        if (std::ranges::find(triggerIdList, trigger.Id()) == triggerIdList.end()) continue;
        // A buff that waits for its own coming isn't asked about others of its kind.
        const bool isOwnComing = args->TriggerBuff && trigger.TriggerConfig()->IsTriggerSelfbuff == 1 &&
                                 trigger.Id() == args->TriggerBuff->BuffDataConfig().TriggerId;
        if (isOwnComing && buff != args->TriggerBuff) continue;
        if (trigger.CheckTrigger(*args, trigger.Id(), buff.get())) answering.push_back(buff);
    }
    bool allAct = true;
    for (const BuffPtr& buff : answering) {
        buff->TaskId = taskId;
        const bool acts = co_await EnqueueBuff(buff, args->UserData);
        allAct = allAct && acts;
    }
    co_return allAct;
}

Task<bool> BuffManager::EnqueueBuff(BuffPtr buff, Value userData) {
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
    const auto tells = [&] { return provider && provider->IsSkillObserverActive() && buff->SkillBase; };
    if (tells()) co_await provider->BeforeSkillAddBuffExecute(*buff->SkillBase, *buff);
    if (owner) Detach(owner->OnTriggerBuff(*buff));
    Logger::Info("开始执行buff " + Described(*buff));
    buff->ExecuteAttribute();
    buff->UpdateBuffExcuteEffecters(GetBuffEffectersByBuff(*buff));

    auto event = engine::ReferencePool::Acquire<BuffStartExcuteEventArgs>();
    event->Buff = buff;
    event->Effecters = buff->BuffLastExcuteEffecters;
    event->UserData = userData;
    GameEntry::Event().Fire(this, event);
    if (tells()) co_await provider->OnSkillOwnerBuffPlay(event);

    co_await buff->Execute(userData);
    Logger::Info("buff执行完毕 " + Described(*buff));
    if (buff->BuffDataConfig().DurationType == DurationType::Time && buff->CountDown()) RemoveBuff(owner, buff);
    if (owner) Detach(owner->OnTriggerBuffDone(*buff));
    co_await buff->ExecuteDone(userData);
}

// Scenes

void BuffManager::OnEnterScene() {
    OnLeaveScene();
    auto& bus = GameEntry::Messenger();
    bus.RegisterEvent(AZorvEventName::EVENT_ON_ROUND_OVER, engine::On<&BuffManager::OnRoundOver>(this));
    bus.RegisterEvent(AZorvEventName::EVENT_ON_CYCLE_OVER, engine::On<&BuffManager::OnCycleOver>(this));
    bus.RegisterEvent(AZorvEventName::EVENT_ON_GAME_OVER, engine::On<&BuffManager::OnGameOver>(this));
    bus.RegisterEvent(AZorvEventName::EVENT_ON_BUFF_OBSERVER_DIE, engine::On<&BuffManager::OnBuffObserverDie>(this));
}

void BuffManager::OnLeaveScene() {
    m_Buffs.Clear();
    m_Queue.Clear();
    auto& bus = GameEntry::Messenger();
    bus.UnRegisterEvent(AZorvEventName::EVENT_ON_ROUND_OVER, engine::On<&BuffManager::OnRoundOver>(this));
    bus.UnRegisterEvent(AZorvEventName::EVENT_ON_CYCLE_OVER, engine::On<&BuffManager::OnCycleOver>(this));
    bus.UnRegisterEvent(AZorvEventName::EVENT_ON_GAME_OVER, engine::On<&BuffManager::OnGameOver>(this));
    bus.UnRegisterEvent(AZorvEventName::EVENT_ON_BUFF_OBSERVER_DIE, engine::On<&BuffManager::OnBuffObserverDie>(this));
}

}  // namespace game
