#include "game/duel/events/GameTaskManager.h"

#include <algorithm>

#include <fmt/format.h>

#include "boot/log/Logger.h"
#include "engine/core/Application.h"
#include "engine/core/Ended.h"
#include "game/base/IExecutable.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/saves/GameConfig.h"

namespace game {

using boot::Logger;
using engine::NameOf;
using engine::Task;
using engine::TimeKind;
using runtime::AZorvEventName;
using runtime::CustomGameEntry;
using runtime::GameEntry;

namespace {

void Tell(auto& listeners, const GameTask& task) {
    for (const auto& listener : listeners.Snapshot()) listener(task);
}

engine::Clock::Nanoseconds Nanoseconds(float seconds) {
    return static_cast<engine::Clock::Nanoseconds>(seconds * 1e9);
}

}  // namespace

int GameTaskManager::AddGameTask(std::shared_ptr<GameTaskStartDataBase> data, int priority) {
    static int serial = 0;
    if (!data) throw engine::InvalidOperation("gameTaskStartDataBase is invalid.");
    const auto lower = [priority](const TaskPtr& waiting) { return waiting->Priority < priority; };
    const auto task = std::make_shared<GameTask>(GameTask{++serial, priority, Timeout, std::move(data)});
    const bool isFirst = !IsTaskRunning();
    SetIdle(false);
    m_Waiting.insert(std::ranges::find_if(m_Waiting, lower), task);
    if (isFirst) GameEntry::Messenger().SendEvent(AZorvEventName::EVENT_ON_FIRST_SKILL_RUN);
    return task->SerialId;
}

Task<> GameTaskManager::WaitTaskDone() {
    if (CustomGameEntry::GameConfig().userDieImmediately() || m_Task.IsCurrent()) return engine::Ended();
    return Rest();
}

Task<> GameTaskManager::Rest() {
    co_await engine::Until([this] { return !IsTaskRunning(); });
}

std::shared_ptr<void> GameTaskManager::Pause() {
    auto pause = m_Pause.lock();
    if (!pause) m_Pause = pause = std::make_shared<char>();
    SetIdle(false);
    return pause;
}

void GameTaskManager::OnLeaveScene() {
    m_Waiting.clear();
    m_Running = nullptr;
    m_Chain = 0;
    const engine::Scope::Use inside(WhileAlive());
    m_Scene = engine::Scope();
}

void GameTaskManager::Step() {
    const engine::Clock& clock = engine::Application::The().Clock();
    if (m_Running && m_Running->Status == GameTaskStatus::Doing) {
        if (!m_Pause.expired()) {
            m_Deadline += Nanoseconds(clock.Delta(TimeKind::Unscaled));
            return;
        }
        if (clock.Now(TimeKind::Unscaled) < m_Deadline) return SleepUntil(m_Deadline);
        m_Task.End();
        Finish("Timeout");
        return;
    }
    // What it raised in its last moment becomes tasks in the next frame; until then it isn't over.
    if (m_Running && m_LastFrame == clock.Frame()) return;
    m_Running = nullptr;
    if (m_Waiting.empty()) {
        m_Chain = 0;
        return SetIdle(true);
    }
    if (++m_Chain > LongestChain) {
        Logger::Error<GameTaskManager>(fmt::format("{} tasks without a pause; {} are dropped, the first of them for {}",
                                                   LongestChain, m_Waiting.size(), m_Waiting.front()->Data->Cause()));
        m_Waiting.clear();
        return;
    }
    m_Running = std::move(m_Waiting.front());
    m_Waiting.pop_front();
    m_Deadline = clock.Now(TimeKind::Unscaled) + Nanoseconds(m_Running->Timeout);
    const engine::Scope::Use untilTheSceneEnds(m_Scene);
    m_Task = engine::Scope();
    const engine::Scope::Use inside(m_Task);
    Detach(Run(m_Running));
}

Task<> GameTaskManager::Run(TaskPtr task) {
    task->Status = GameTaskStatus::Doing;
    task->Data->TaskId = task->SerialId;
    std::string error;
    try {
        Tell(GameTaskStart, *task);
        co_await task->Data->DoGameTask();
    } catch (const std::exception& failure) {
        error = failure.what();
    } catch (const engine::Cancelled&) {
        error = "Cancelled";
    }
    if (task != m_Running) co_return;  // it has left the scene itself
    m_Task.Release();
    Finish(error);
}

void GameTaskManager::Finish(const std::string& error) {
    const TaskPtr task = m_Running;
    SetIdle(false);
    m_LastFrame = engine::Application::The().Clock().Frame();
    task->Status = error.empty() ? GameTaskStatus::Done : GameTaskStatus::Error;
    if (error.empty()) {
        Tell(GameTaskSuccess, *task);
        if (m_Waiting.empty()) GameEntry::Messenger().SendEvent(AZorvEventName::EVENT_ON_ALL_SKILL_DONE);
        return;
    }
    Logger::Warning(fmt::format(
        "有一个任务失败了, serial id '{}', GameTaskStartDataBase.ChildTaskHelperType '{}', error message '{}'.",
        task->SerialId, NameOf(task->Data->ChildTaskHelperType()), error));
    Tell(GameTaskFailure, *task);
}

}  // namespace game
