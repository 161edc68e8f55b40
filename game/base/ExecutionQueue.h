#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <utility>

#include <fmt/format.h>

#include "boot/log/Logger.h"
#include "engine/core/Ended.h"
#include "engine/core/Log.h"
#include "game/base/IExecutable.h"

namespace game {

/// Lets skills, or buffs, act one after the other. An error of one is logged, and the next has its turn. Those that set
/// each other off without end are cut, with an error line.
template <std::derived_from<IExecutable> T>
class ExecutionQueue {
public:
    using Work = std::function<engine::Task<>(std::shared_ptr<T> what, engine::Value userData)>;

    explicit ExecutionQueue(Work work) : m_Work(std::move(work)) {}

    /// Goes on when the queue has run empty. While something acts, it goes on at once instead: what comes from inside
    /// an action has its turn after it.
    engine::Task<> Add(std::shared_ptr<T> what, engine::Value userData) {
        what->Status = ExecutableStatus::Waiting;
        m_Run->waiting.push_back({std::move(what), std::move(userData)});
        return m_Run->current ? engine::Ended() : WorkOff(m_Run);
    }
    /// Forgets all that wait. What acts just now acts to its end, but nothing follows it.
    void Clear() {
        m_Run->waiting.clear();
        m_Run = std::make_shared<Run>();
    }

    T* Current() const { return m_Run->current.get(); }

private:
    struct Entry {
        std::shared_ptr<T> what;
        engine::Value userData;
    };
    struct Run {
        std::deque<Entry> waiting;
        std::shared_ptr<T> current;
    };
    /// However an action ends, also with its scope: nobody acts any more.
    struct Turn {
        Turn(Run& run, std::shared_ptr<T> what) : run(run) { run.current = std::move(what); }
        ~Turn() { run.current = nullptr; }
        Run& run;
    };

    engine::Task<> WorkOff(std::shared_ptr<Run> run) {
        for (int done = 0; !run->waiting.empty(); ++done) {
            if (done == LongestChain) {
                boot::Logger::Error(
                    fmt::format("{} abilities without a pause; {} are dropped", done, run->waiting.size()));
                run->waiting.clear();
                co_return;
            }
            const Entry next = std::move(run->waiting.front());
            run->waiting.pop_front();
            const Turn turn(*run, next.what);
            next.what->Status = ExecutableStatus::IsExecuting;
            try {
                co_await m_Work(next.what, next.userData);
                next.what->Status = ExecutableStatus::Done;
            } catch (...) {
                engine::Log::Failure("An ability failed");
                next.what->Status = ExecutableStatus::Error;
            }
        }
    }

    Work m_Work;
    std::shared_ptr<Run> m_Run = std::make_shared<Run>();
};

}  // namespace game
