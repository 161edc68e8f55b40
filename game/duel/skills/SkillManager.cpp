/*
 * Stores the skills of each observer and leads an event to those that answer it.
 * GetAllSkillTriggerIds collects the trigger rows that could answer; TriggerSkill picks the skills
 * for a list of such rows. Answer sends them one by one through EnqueueSkill, which checks each
 * again and adds it to m_Queue, and the queue calls Act to run it. Skills used by hand enter
 * through Use, which raises an OnActiveSkill event. The ends of cycles and games and deaths, heard
 * from OnEnterScene to OnLeaveScene, lift cooldowns or remove skills.
 */
#include "game/duel/skills/SkillManager.h"

#include <algorithm>

#include <fmt/format.h>

#include "boot/events/MessengerInfo.h"
#include "boot/log/Logger.h"
#include "engine/core/Ended.h"
#include "engine/core/Log.h"
#include "engine/event/EventComponent.h"
#include "game/Game.h"
#include "game/battle/heroes/CharacterEnemy.h"
#include "game/battle/heroes/CharacterPlayer.h"
#include "game/battle/heroes/PlayerEntityManager.h"
#include "game/duel/events/GameTaskManager.h"
#include "game/duel/events/TriggerManager.h"
#include "game/duel/skills/PotionUse.h"
#include "game/flow/GuideManager.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"

namespace game {

using boot::Logger;
using boot::MessengerInfo;
using config::SkillTriggerType;
using engine::Task;
using engine::Value;
using runtime::AZorvEventName;
using runtime::CustomGameEntry;
using runtime::GameEntry;

namespace {

// The fields are filled before Fire, because the event is handed over there and can't be touched
// afterwards.
template <class T>
void Fire(SkillManager* sender, std::shared_ptr<SkillBase> skill, Value userData) {
    auto event = engine::ReferencePool::Acquire<T>();
    event->Skill = std::move(skill);
    event->UserData = std::move(userData);
    GameEntry::Event().Fire(sender, std::move(event));
}

}  // namespace

// The queue reaches Act through `this`, so the manager mustn't move once it is built.
SkillManager::SkillManager()
    : m_Queue([this](SkillPtr skill, Value userData) { return Act(std::move(skill), std::move(userData)); }) {}

void SkillManager::InitSkill(SkillConfigType skillConfigType, const std::vector<int>& skillIds,
                             ObserverRef skillObserver, bool removeOldSkill) {
    // Has to come first, or the old skills would be taken for duplicates below.
    if (removeOldSkill) m_Skills.RemoveAll(skillObserver);
    // Tells earlier skills from those of this call. With m_SerId at 7, the list {4, 4} gives the
    // first skill number 8; the second finds 8, which is above 7, and is added without complaint.
    // A skill 4 that already had number 5 is reported, and the new one is added all the same.
    const int before = m_SerId;
    for (const int id : skillIds) {
        const SkillPtr known = SkillObserverHasSkill(skillObserver, id);
        if (known && known->SkillType() == config::SkillType::PotionActiveSkill) continue;  // he has two of a kind
        // Merged from two that have it, somebody has it twice.
        if (known && known->InitSerId <= before) {
            Logger::Error<SkillManager>(fmt::format("技能已经被初始化过了，又初始化了一次：{}skillId:{}技能名称：{}",
                                                    known->MonsterSkillData() ? "Monster " : "", id,
                                                    known->SkillName()));
        }
        const SkillPtr skill = SkillBase::Create(skillConfigType, id, skillObserver);
        // Skills added before the unknown id stay.
        if (!skill) return;
        skill->InitSerId = ++m_SerId;
        m_Skills.Add(skillObserver, skill);
    }
}

// Takes the first one with this id only; if he has it twice, the other stays. Does nothing when he
// doesn't have it.
void SkillManager::RemoveSkill(const ObserverRef& skillObserver, int skillId) {
    if (const SkillPtr skill = SkillObserverHasSkill(skillObserver, skillId)) {
        m_Skills.Remove(skillObserver, skill.get());
    }
}

SkillManager::SkillPtr SkillManager::SkillObserverHasSkill(const ObserverRef& skillObserver, int skillId) const {
    const auto& skills = m_Skills.Of(skillObserver);
    const auto found = std::ranges::find(skills, skillId, &SkillBase::SkillId);
    return found == skills.end() ? nullptr : *found;
}

SkillManager::SkillPtr SkillManager::GetInitSkillBySkillId(const ObserverRef& skillObserver, int skillId) const {
    SkillPtr skill = SkillObserverHasSkill(skillObserver, skillId);
    if (!skill) Logger::Error(fmt::format("技能ID {} 没有初始化", skillId));
    return skill;
}

// Each row comes once, however many skills wait on it. CanExecute is asked without tips, since
// nobody has tried to use anything yet.
std::vector<int> SkillManager::GetAllSkillTriggerIds(const TriggerEventArgs& args) const {
    std::vector<int> ids;
    for (const SkillPtr& skill : m_Skills.Waiting(args.TriggerType)) {
        const int id = skill->GetTrigger()->Id();
        // An id gets into the list only when a skill passed. If two skills share row 5 and the
        // first can't act, the second is still asked.
        if (std::ranges::find(ids, id) != ids.end()) continue;
        const ObserverRef& who = skill->SkillObserver();
        if (who && who->IsSkillObserverActive() && skill->CanExecute(args.UserData, false, args.TriggerType)) {
            ids.push_back(id);
        }
    }
    return ids;
}

// A skill used by hand is found by its id and its user, and neither the list nor CheckTrigger
// matters for it. For other events a skill needs both: its row in the list and a trigger that
// accepts the arguments. The picking is done during the call itself; only Answer waits.
Task<bool> SkillManager::TriggerSkill(const std::vector<int>& triggerIdList, std::shared_ptr<TriggerEventArgs> args,
                                      int taskId) {
    std::vector<SkillPtr> answering;
    if (args->TriggerType == SkillTriggerType::OnActiveSkill) {
        if (!args->SKillId) Logger::Error<SkillManager>("主动技能释放必须传入技能ID");
        const SkillPtr used = args->SKillId ? GetInitSkillBySkillId(args->TriggerObserver, args->SKillId) : nullptr;
        if (!used) return engine::Ended<false>();
        answering.push_back(used);
    } else {
        for (const SkillPtr& skill : m_Skills.Waiting(args->TriggerType)) {
            const int id = skill->GetTrigger()->Id();
            if (std::ranges::find(triggerIdList, id) != triggerIdList.end() &&
                skill->GetTrigger()->CheckTrigger(*args, id, nullptr)) {
                answering.push_back(skill);
            }
        }
    }
    // An event that nobody answers is no refusal, so it gives true.
    return answering.empty() ? engine::Ended<true>() : Answer(std::move(answering), args->UserData, taskId);
}

// Takes its arguments by value because it is suspended while skills act, and the caller's may be
// gone by then.
Task<bool> SkillManager::Answer(std::vector<SkillPtr> answering, Value userData, int taskId) {
    bool allAct = true;
    for (const SkillPtr& skill : answering) {
        // Set before the skill runs, as Execute passes it on to effects and buffs.
        skill->TaskId = taskId;
        const bool acts = co_await EnqueueSkill(skill, userData);
        // The skill was awaited before this, so one refusal makes the result false but doesn't
        // keep the later ones from acting.
        allAct = allAct && acts;
    }
    co_return allAct;
}

// Checks once more, because skills that acted since the picking may have changed targets, money or
// cooldowns. True means that these checks were passed; Execute may still find that the price is
// gone.
Task<bool> SkillManager::EnqueueSkill(SkillPtr skill, Value userData) {
    // A reference into the skill, so it mustn't be used after the skill is moved into the queue.
    const ObserverRef& who = skill->SkillObserver();
    if (!who || !who->IsSkillObserverActive()) {
        Logger::Info("技能观察者未激活，无法释放");
        co_return false;
    }
    if (!skill->CanExecute(userData, true, SkillTriggerType::None)) {
        skill->Status = ExecutableStatus::Error;
        Logger::Info(fmt::format("Skill {} Can't Execute", skill->SkillName()));
        co_return false;
    }
    co_await m_Queue.Add(std::move(skill), std::move(userData));
    co_return true;
}

// The observer hears of it before the start event and, at the end, before the skill's own
// ExecuteDone and the done event. That end is also reached when Execute stopped early, for want of
// the price or because the skill was taken back.
Task<> SkillManager::Act(SkillPtr skill, Value userData) {
    const ObserverRef who = skill->SkillObserver();
    if (who) co_await who->BeforeSkillExecute(*skill);
    if (who) who->OnSkillExecute(*skill);
    // Reached only after the checks in EnqueueSkill, so a refused potion isn't begun. It comes
    // before Execute, so the effects find the slot already emptied.
    if (auto* potion = userData.Find<PotionUse>()) potion->Begin();
    // Spares looking up and formatting the name when such lines aren't kept.
    if (engine::Log::Keeps(engine::LogLevel::Info)) {
        Logger::Info(fmt::format("技能 {} 开始执行", skill->SkillName()));
    }
    Fire<SkillStartExcuteEventArgs>(this, skill, userData);
    co_await skill->Execute(userData);
    if (who) who->OnSkillExecuteDone(*skill);
    co_await skill->ExecuteDone(userData);
    Fire<SkillExcuteDoneEventArgs>(this, skill, userData);
}

// True says only that somebody alive was there to use it. Whether the skill was refused isn't
// passed on.
Task<bool> SkillManager::Use(Character* who, std::string name, int skillId, Value userData) {
    if (!who || who->IsDie) {
        Logger::Error<SkillManager>(fmt::format(" 无法释放主动技能 {} is {}", name, who ? "die" : "null"));
        co_return false;
    }
    auto args = TriggerEventArgs::Create(who, SkillTriggerType::OnActiveSkill, std::move(userData), skillId);
    co_await CustomGameEntry::Get<TriggerManager>().AsyncTriggerEvent(this, std::move(args));
    // The event only sets the work going; waiting here lets callers continue when the tasks are
    // done.
    co_await CustomGameEntry::Get<GameTaskManager>().WaitTaskDone();
    co_return true;
}

Task<> SkillManager::PlayerActiveSkill(int skillId) {
    Character* hero = Heroes().CharacterEntityLogic();
    const bool isUsed = co_await Use(hero, "player", skillId, {});
    if (isUsed) Logger::Info(" 释放主动技能完毕");
}

Task<> SkillManager::EnemyActiveSkill(int skillId) {
    Character* enemy = Heroes().CharacterEnemyEntityLogic();
    const bool isUsed = co_await Use(enemy, "enemy", skillId, {});
    if (isUsed) Logger::Info("敌人 释放主动技能完毕");
}

Task<> SkillManager::PotionActiveSkill(int skillId, Value potionItem) {
    Character* hero = Heroes().CharacterEntityLogic();
    const bool isUsed = co_await Use(hero, "player", skillId, std::move(potionItem));
    if (!isUsed) co_return;
    Logger::Info("药水技能执行完了");
    CustomGameEntry::Get<GuideManager>().TriggerGuide(15);
}

// Active observers other than soldiers keep their skills and have their round cooldowns lifted;
// all others lose theirs. A message without the expected content leaves CurrentCycle as it was,
// but the rest still happens.
Value SkillManager::OnCycleOver(const Value& sender) {
    if (const auto* info = sender.Find<MessengerInfo>()) CurrentCycle = info->intParam1;
    // A separate list, since RemoveAll changes the store during the loop.
    const std::vector<ObserverRef> owners = m_Skills.Owners();
    for (const ObserverRef& who : owners) {
        const bool stays =
            who && who->IsSkillObserverActive() && who->GetTriggerObserverType() != TriggerObserverType::Soldier;
        if (!stays) m_Skills.RemoveAll(who);
        for (const SkillPtr& skill : m_Skills.Of(who)) skill->OnCycleOver();
    }
    return sender;
}

// Lifts round and cycle cooldowns. Those counted in games run on, and nobody loses a skill.
Value SkillManager::OnGameOver(const Value& sender) {
    for (const ObserverRef& who : m_Skills.Owners()) {
        for (const SkillPtr& skill : m_Skills.Of(who)) skill->OnGameOver();
    }
    return sender;
}

// Somebody who is still active keeps his skills in spite of the message. Without usable content
// `who` is empty and nothing happens.
Value SkillManager::OnObserverDie(const Value& sender) {
    const auto* info = sender.Find<MessengerInfo>();
    const ObserverRef who(info ? info->param1 : Value());
    if (who && !who->IsSkillObserverActive()) m_Skills.RemoveAll(who);
    return sender;
}

// One list serves for both signing up and signing off, so the two can't drift apart.
void SkillManager::Listen(boot::Listening to) {
    to(AZorvEventName::EVENT_ON_CYCLE_OVER, engine::On<&SkillManager::OnCycleOver>(this));
    to(AZorvEventName::EVENT_ON_GAME_OVER, engine::On<&SkillManager::OnGameOver>(this));
    to(AZorvEventName::EVENT_ON_BUFF_OBSERVER_DIE, engine::On<&SkillManager::OnObserverDie>(this));
}

// Leaves first, so that entering twice neither doubles the listeners nor keeps old skills.
void SkillManager::OnEnterScene() {
    OnLeaveScene();
    Listen({true});
}

void SkillManager::OnLeaveScene() {
    m_Skills.Clear();
    m_Queue.Clear();
    Listen({false});
}

}  // namespace game
