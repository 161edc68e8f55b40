/*
 * Queues reports and runs them in a later frame. Post stamps each with its frame and due time;
 * work from Begin joins the same queue once its thread has called Finish. DeliverPosted first
 * collects finished work, then runs what is due and keeps the rest. The lock is held only while
 * work is finished or collected, not while reports run.
 */
#include "engine/core/Results.h"

#include <algorithm>
#include <condition_variable>
#include <iterator>
#include <mutex>
#include <utility>

#include "engine/core/Clock.h"
#include "engine/core/Log.h"

namespace engine {

struct Results::Threads {
    std::mutex lock;
    std::condition_variable finished;
};

Results::Results(const Clock& clock) : m_Clock(clock), m_Threads(std::make_unique<Threads>()) {}
Results::~Results() = default;

void Results::Post(Report report, std::int64_t afterMilliseconds) {
    // Now counts in nanoseconds here, hence the factor; a negative delay counts as none.
    const std::int64_t due = m_Clock.Now(TimeKind::Real) + std::max<std::int64_t>(afterMilliseconds, 0) * 1'000'000;
    m_Posted.push_back({m_Clock.Frame(), due, std::move(report)});
}

std::shared_ptr<Results::Work> Results::Begin() {
    auto work = std::make_shared<Work>();
    work->owner = this;
    m_Work.push_back(work);
    return work;
}

void Results::Work::Finish(Report what, std::int64_t afterMilliseconds) {
    // Report, delay and flag change under one lock, so TakeFinished can't see the flag without its
    // report.
    const std::scoped_lock hold(owner->m_Threads->lock);
    report = std::move(what);
    after = afterMilliseconds;
    finished = true;
    owner->m_Threads->finished.notify_all();
}

void Results::TakeFinished() {
    std::unique_lock hold(m_Threads->lock);
    if (m_Clock.IsVirtual()) {
        // Waiting releases the lock, which lets the threads get into Finish.
        m_Threads->finished.wait(hold, [this] { return std::ranges::all_of(m_Work, &Work::finished); });
    }
    std::erase_if(m_Work, [this](const std::shared_ptr<Work>& work) {
        if (!work->finished) return false;
        // The delay starts here, when the work is collected, not when its thread finished.
        Post(std::move(work->report), work->after);
        // Lets it pass the frame check in this same delivery; a delay still holds it back.
        m_Posted.back().frame = -1;  // it has been under way since an earlier frame
        return true;
    });
}

void Results::DeliverPosted() {
    if (!m_Work.empty()) TakeFinished();
    const std::int64_t frame = m_Clock.Frame(), now = m_Clock.Now(TimeKind::Real);
    // What the reports post belongs to the next frame, and goes behind what is not due yet.
    std::vector<Posted> batch = std::exchange(m_Posted, {}), kept;
    for (Posted& next : batch) {
        // Something posted in frame 5 runs in frame 6 at the earliest, even without a delay.
        if (next.frame >= frame || next.due > now) {
            kept.push_back(std::move(next));
            continue;
        }
        try {
            next.report();
        } catch (...) {
            Log::Failure("A result could not be handled");
        }
    }
    // Puts the waiting ones in front of what the reports have just posted, which keeps the order
    // of posting.
    m_Posted.insert(m_Posted.begin(), std::make_move_iterator(kept.begin()), std::make_move_iterator(kept.end()));
}

std::size_t Results::Pending() const {
    return m_Posted.size() + m_Work.size();
}

}  // namespace engine
