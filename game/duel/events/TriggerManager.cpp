#include "game/duel/events/TriggerManager.h"

#include <ranges>

#include <fmt/format.h>

#include "config/Tables.h"
#include "config/tables/SkillTables.h"
#include "engine/core/Ended.h"
#include "engine/event/EventComponent.h"
#include "game/Game.h"
#include "game/battle/heroes/PlayerEntityManager.h"
#include "game/battle/soldiers/SoldierManager.h"
#include "game/buff/BuffManager.h"
#include "game/duel/cards/PokerManager.h"
#include "game/duel/events/GameTaskManager.h"
#include "game/duel/skills/SkillManager.h"
#include "game/util/Collections.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/saves/GameConfig.h"

namespace game {

using config::SkillTriggerType;
using engine::NameOf;
using engine::Task;
using engine::Value;
using runtime::CustomGameEntry;
using runtime::GameEntry;

namespace {

using ArgsPtr = std::shared_ptr<TriggerEventArgs>;

/// The rows that could answer when the event arrived. What they ask is looked at when their task runs.
class TriggerTask : public GameTaskStartDataBase {
public:
    TriggerTask(std::vector<int> triggerIds, ArgsPtr args) : TriggerIds(std::move(triggerIds)), Args(std::move(args)) {}
    std::string Cause() const override { return TriggerManager::GetTriggerName(Args->TriggerType, Args->UserData); }

    Task<> DoGameTask() override {
        const Task<bool> answers = Answer();
        if (!answers.Done()) return Wait(answers);
        answers.Result();  // or its error
        return engine::Ended();
    }

protected:
    virtual Task<bool> Answer() = 0;

    std::vector<int> TriggerIds;
    ArgsPtr Args;

private:
    static Task<> Wait(Task<bool> answers) { co_await answers; }
};

class BuffRunnerGameTaskData : public TriggerTask {
public:
    using TriggerTask::TriggerTask;
    game::ChildTaskHelperType ChildTaskHelperType() const override {
        return ChildTaskHelperType::BuffRunnerGameTaskHelper;
    }
    Task<bool> Answer() override { return CustomGameEntry::Get<BuffManager>().TriggerBuff(TriggerIds, Args, TaskId); }
};

class SkillRunnerGameTaskData : public TriggerTask {
public:
    using TriggerTask::TriggerTask;
    game::ChildTaskHelperType ChildTaskHelperType() const override {
        return ChildTaskHelperType::SkillRunnerGameTaskHelper;
    }
    Task<bool> Answer() override { return CustomGameEntry::Get<SkillManager>().TriggerSkill(TriggerIds, Args, TaskId); }
};

std::vector<int> GetTriggerListByEventType(const TriggerEventArgs& args) {
    return Util::MergedAndDistinctList(CustomGameEntry::Get<SkillManager>().GetAllSkillTriggerIds(args),
                                       CustomGameEntry::Get<BuffManager>().GetAllBuffTriggerIds(args));
}

/// Of what happens at once, these are told to the rest of the game too.
bool NeedsPush(SkillTriggerType type) {
    switch (type) {
        case SkillTriggerType::OnDrawedOut:
        case SkillTriggerType::WinCard:
        case SkillTriggerType::LoseCard:
        case SkillTriggerType::CycleEndState:
        case SkillTriggerType::OnSoldierDead:
        case SkillTriggerType::OnSoldierHurt:
        case SkillTriggerType::OnSoldierKill:
        case SkillTriggerType::OnCharBeAttacked:
        case SkillTriggerType::OnGameStart:
        case SkillTriggerType::OnPokerToSoldier:
            return true;
        default:
            return false;
    }
}

bool IsAtOnce() {
    return CustomGameEntry::GameConfig().userDieImmediately();
}

}  // namespace

Task<> TriggerManager::AsyncTriggerEvent(Value sender, ArgsPtr args) {
    if (!args) return engine::Ended();
    if (IsAtOnce()) return AnswerAtOnce(std::move(args));
    GameEntry::Event().Fire(std::move(sender), std::move(args));
    return engine::Ended();
}

Task<> TriggerManager::AnswerAtOnce(ArgsPtr args) {
    if (NeedsPush(args->TriggerType)) GameEntry::Event().Fire(this, args);
    const std::vector<int> ids = GetTriggerListByEventType(*args);
    if (ids.empty() && args->TriggerType != SkillTriggerType::OnActiveSkill) co_return;
    co_await CustomGameEntry::Get<SkillManager>().TriggerSkill(ids, args, 0);
    co_await CustomGameEntry::Get<BuffManager>().TriggerBuff(ids, args, 0);
}

Task<> TriggerManager::Fire(SkillTriggerType type, ObserverRef about, Value userData) {
    auto args = TriggerEventArgs::Create(about, type, std::move(userData));
    return CustomGameEntry::Get<TriggerManager>().AsyncTriggerEvent(std::move(about), std::move(args));
}

Task<> TriggerManager::FireAndWait(SkillTriggerType type, ObserverRef about, Value userData) {
    const Task<> raised = Fire(type, std::move(about), std::move(userData));
    return IsAtOnce() ? raised : CustomGameEntry::Get<GameTaskManager>().WaitTaskDone();
}

void TriggerManager::OnTriggerEvent(const Value&, const ArgsPtr& args) {
    if (IsAtOnce() || args->SerialId <= m_LastOfFormerScene) return;
    const std::vector<int> ids = GetTriggerListByEventType(*args);
    // A skill that the player uses always has its turn: it is what tells him why it can't be used.
    if (ids.empty() && args->TriggerType != SkillTriggerType::OnActiveSkill) return;
    auto& tasks = CustomGameEntry::Get<GameTaskManager>();
    tasks.AddGameTask(std::make_shared<BuffRunnerGameTaskData>(ids, args));
    tasks.AddGameTask(std::make_shared<SkillRunnerGameTaskData>(ids, args));
}

Observer* TriggerManager::GetTriggerObserverByUniqueID(const std::string& uniqueID) {
    std::vector<std::string> parts;
    for (const auto part : uniqueID | std::views::split('+')) parts.emplace_back(part.begin(), part.end());
    if (parts.size() != 3 || parts[2].empty()) return nullptr;
    const auto camp = Util::GetEnumValue<CampType>(parts[0]);
    switch (Util::GetEnumValue<TriggerObserverType>(parts[1])) {
        case TriggerObserverType::Soldier:
            return CustomGameEntry::Get<SoldierManager>().GetSoldierByUniqueID(uniqueID);
        case TriggerObserverType::Poker:
            return Cards().GetPokerByObserverUniqueID(uniqueID);
        case TriggerObserverType::GameBuffOwner:
            return nullptr;
        case TriggerObserverType::Character:
            break;
    }
    auto& heroes = Heroes();
    Observer* const enemy = heroes.CharacterEnemyEntityLogic();
    if (camp != CampType::Player) return enemy;
    for (Observer* hero : {static_cast<Observer*>(heroes.CharacterEntityLogic()), enemy}) {
        if (hero && hero->LocalizationId() == parts[2]) return hero;
    }
    return nullptr;
}

std::string TriggerManager::GetTriggerName(SkillTriggerType skillTriggerType, const Value& userData) {
    const auto* row = Tables().TbTrigger->GetOrDefault(static_cast<int>(skillTriggerType));
    if (skillTriggerType == SkillTriggerType::None || !row) return "";
    const std::string type = NameOf(skillTriggerType);
    const auto* card = ObserverRef(userData).As<Poker>();
    switch (skillTriggerType) {
        case SkillTriggerType::OnPokerDraw:
        case SkillTriggerType::OnPokerDrop:
        case SkillTriggerType::OnDrawedOut:
            if (card) return fmt::format("{} {} {}", type, row->TriggerName, card->CardId());
            break;
        case SkillTriggerType::OnGetBuff:
            if (userData.Is<int>()) return fmt::format("{} {} {} ", type, userData.As<int>(), row->TriggerName);
            break;
        default:
            break;
    }
    return type + " " + row->TriggerName;
}

void TriggerManager::OnEnterScene() {
    GameEntry::Event().Subscribe<TriggerEventArgs>(engine::On<&TriggerManager::OnTriggerEvent>(this));
}

void TriggerManager::OnLeaveScene() {
    m_LastOfFormerScene = TriggerEventArgs::LastSerialId();
    GameEntry::Event().Unsubscribe<TriggerEventArgs>(engine::On<&TriggerManager::OnTriggerEvent>(this));
}

}  // namespace game
