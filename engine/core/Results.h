#pragma once

#include <atomic>
#include <cstdint>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

namespace engine {

class Clock;

/// The one queue through which everything that was started earlier reports: loaded assets, opened forms, web answers.
///
/// Nothing completes inside the call that starts it. What is posted in one frame runs in step 3 of a later one, in the
/// order of posting.
class Results {
public:
    using Report = std::function<void()>;

    explicit Results(const Clock& clock);
    ~Results();

    /// Runs the report in step 3 of the next frame, or after that many more milliseconds of real time.
    void Post(Report report, std::int64_t afterMilliseconds = 0);

    /// Work that another thread does: a request, a download, a file. The thread calls `Finish` once, from anywhere.
    ///
    /// While such work is under way, a virtual clock stands still: the frame waits for it before it delivers, and the
    /// reports come in the order in which the work was begun. With real time they come as they arrive.
    /// Whoever begins work ends its thread before the application ends.
    class Work {
    public:
        void Finish(Report report, std::int64_t afterMilliseconds = 0);

    private:
        friend class Results;
        Results* owner = nullptr;
        bool finished = false;
        Report report;
        std::int64_t after = 0;
    };
    std::shared_ptr<Work> Begin();

    /// Runs the report at the end of step 3 of each frame that finds the flag set, by whatever thread.
    void Watch(const std::atomic<bool>& flag, Report report) { m_Watched.push_back({&flag, std::move(report)}); }

    /// Step 3 of a frame. An error in a report is logged and holds up no other.
    void Deliver() {
        if (!m_Posted.empty() || !m_Work.empty()) DeliverPosted();
        for (const Watched& watched : m_Watched) {
            if (*watched.flag) watched.report();
        }
    }

    /// Reports and work not yet delivered.
    std::size_t Pending() const;

private:
    struct Posted {
        std::int64_t frame;
        std::int64_t due;
        Report report;
    };

    struct Watched {
        const std::atomic<bool>* flag;
        Report report;
    };

    void TakeFinished();
    void DeliverPosted();

    const Clock& m_Clock;
    std::vector<Posted> m_Posted;
    std::vector<std::shared_ptr<Work>> m_Work;
    std::vector<Watched> m_Watched;
    struct Threads;  // what holds them apart; its headers are long
    std::unique_ptr<Threads> m_Threads;
};

}  // namespace engine
