#pragma once

#include <deque>
#include <memory>
#include <vector>

#include "engine/core/Flow.h"
#include "engine/core/HandlerList.h"
#include "engine/core/Value.h"
#include "engine/data/Enum.h"
#include "engine/scene/Component.h"
#include "game/base/ISceneManager.h"

namespace game {

ENUM(ChildTaskHelperType, None, TestChildGameTaskHelper, SkillRunnerGameTaskHelper, BuffRunnerGameTaskHelper);
ENUM(GameTaskStatus, Todo, Doing, Done, Error);

/// What a task does.
class GameTaskStartDataBase : public engine::Shared {
public:
    /// Set when it starts.
    int TaskId = 0;

    virtual game::ChildTaskHelperType ChildTaskHelperType() const = 0;
    /// What set it off, for log lines.
    virtual std::string Cause() const = 0;
    virtual engine::Task<> DoGameTask() = 0;
};

struct GameTask {
    int SerialId;
    int Priority;
    float Timeout;
    std::shared_ptr<GameTaskStartDataBase> Data;
    GameTaskStatus Status = GameTaskStatus::Todo;
};

/// Does what the moments of a duel set off, one task at a time, in the order in which it came.
///
///     co_await triggers.AsyncTriggerEvent(this, event);
///     co_await tasks.WaitTaskDone();                       // all that the event set off is over
///
/// A task that fails is logged, and the next one begins. What a task started without waiting for it runs on after it.
/// All of it ends when the scene is left. A chain of tasks that never ends is cut, with an error line.
class GameTaskManager : public engine::FrameworkComponent, public ISceneManager {
public:
    /// Seconds of real time that a new task may take; it is given up afterwards.
    float Timeout = 300;
    engine::HandlerList<void(const GameTask&)> GameTaskStart, GameTaskSuccess, GameTaskFailure;

    /// It begins in a later frame, before all waiting tasks of lower priority. The result is its number.
    int AddGameTask(std::shared_ptr<GameTaskStartDataBase> data, int priority = 1);
    /// Goes on when no task is left, in the next frame at the earliest: what was raised just before has then become
    /// tasks. Inside a task it goes on at once, for a task can't wait for itself; what it raised comes after it.
    engine::Task<> WaitTaskDone();
    /// Whether there is any task, be it waiting, running or just over.
    bool IsTaskRunning() const { return m_Running || !m_Waiting.empty(); }
    int WaitingTaskCount() const { return static_cast<int>(m_Waiting.size()); }

    /// As long as this is held, the time of the running task rests: while the player picks a card, say.
    [[nodiscard]] std::shared_ptr<void> Pause();

    void OnEnterScene() override {}
    void OnLeaveScene() override;
    void Step() override;

private:
    using TaskPtr = std::shared_ptr<GameTask>;

    engine::Task<> Rest();
    engine::Task<> Run(TaskPtr task);
    /// The running one is over; an empty error for a success.
    void Finish(const std::string& error);

    std::deque<TaskPtr> m_Waiting;
    TaskPtr m_Running;
    engine::Scope m_Scene;                      // of whatever tasks start
    engine::Scope m_Task;                       // of the running one, inside it
    engine::Clock::Nanoseconds m_Deadline = 0;  // of the running one, in unscaled time
    std::int64_t m_LastFrame = 0;               // of the task that has just ended
    std::weak_ptr<void> m_Pause;
    int m_Chain = 0;  // tasks since there were none
};

}  // namespace game
