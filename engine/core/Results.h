#pragma once

#include <cstdint>
#include <functional>
#include <memory>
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

    /// Step 3 of a frame. An error in a report is logged and holds up no other.
    void Deliver();

    /// Reports and work not yet delivered.
    std::size_t Pending() const;

private:
    struct Posted {
        std::int64_t frame;
        std::int64_t due;
        Report report;
    };

    void TakeFinished();

    const Clock& m_Clock;
    std::vector<Posted> m_Posted;
    std::vector<std::shared_ptr<Work>> m_Work;
    struct Threads;  // what holds them apart; its headers are long
    std::unique_ptr<Threads> m_Threads;
};

}  // namespace engine
