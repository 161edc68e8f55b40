#include "engine/motion/Motion.h"

#include <algorithm>
#include <limits>
#include <string>

#include "engine/core/Application.h"
#include "engine/core/Log.h"

namespace engine::motion {

namespace {

/// The lengths of frames are rounded: what is that close has been reached.
constexpr double Tolerance = 1e-6;
/// A pass shorter than this is only its end.
constexpr double ShortestPass = 1e-4;

}  // namespace

double Motion::Total() const {
    return loops > 0 ? delay + length * loops : std::numeric_limits<double>::infinity();
}

void Motion::UseClock(TimeKind clock) {
    m_Clock = clock;
    m_Last = Application::The().Clock().Now(clock);
}

template <class Work>
void Motion::Guarded(const Work& work) {
    try {
        work();
    } catch (...) {
        Log::Failure("A tween's callback failed");
        Stop(false);
    }
}

/// The action may replace itself.
void Motion::TellUpdate() {
    if (const auto update = onUpdate) update();
}

void Motion::Advance(double seconds) {
    const double time = m_Time + seconds, total = Total();
    const bool ends = time >= total - Tolerance;
    Guarded([&] { Seek(ends ? total : time); });
    if (m_State == State::Playing) Guarded([this] { TellUpdate(); });
    if (m_State == State::Playing && ends) Finish();
}

void Motion::Seek(double time) {
    m_Time = time;
    if (time < delay) {
        if (m_Begun) Reset();
        return;
    }
    if (IsGone()) return;
    if (!m_Begun) {
        m_Begun = true;
        Begin();
    }
    if (length < ShortestPass) {
        Show(length);
        return;
    }
    const double run = time - delay;
    int pass = static_cast<int>(std::min(run / length, 2e9));
    if (loops > 0) pass = std::min(pass, loops - 1);
    m_Pass = std::max(m_Pass, pass - 1);
    for (; m_Pass < pass; ++m_Pass) {
        ShowEased(yoyo && m_Pass % 2 ? 0 : length);
        if (!yoyo) Reset();
    }
    m_Pass = pass;
    const double place = std::min(run - pass * length, length);
    ShowEased(yoyo && pass % 2 ? length - place : place);
}

void Motion::ShowEased(double place) {
    const auto done = static_cast<float>(place / length);
    Show(length * (curve ? curve->At(done) : Eased(ease, done)));
}

void Motion::Rewind() {
    if (m_Begun && !IsGone()) Reset();
    m_Pass = 0;
    m_Time = 0;
    m_HasRun = false;
    m_State = State::Paused;  // also after its end: it can be awaited before it plays again
}

void Motion::Pause() {
    if (m_State == State::Playing) m_State = State::Paused;
}

void Motion::Complete() {
    if (!IsAlive()) return;
    const int passes = loops;
    if (loops <= 0) loops = m_Pass + 1;
    Guarded([&] { Seek(Total()); });
    loops = passes;
    if (IsAlive()) Finish();
}

void Motion::Stop(bool cancel) {
    m_Dropped = m_Nested;
    if (IsAlive()) Release(cancel);
}

void Motion::Release(bool cancel) {
    m_State = cancel ? State::Cancelled : State::Ended;
    Stopped(cancel);
    if (auto waiters = std::exchange(m_Waiters, std::nullopt)) cancel ? waiters->Cancel() : waiters->Complete();
}

void Motion::Finish() {
    m_State = State::Ended;
    m_HasRun = true;
    auto waiters = std::exchange(m_Waiters, std::nullopt);
    const auto self = shared_from_this();
    // It may replace itself, or start this motion anew.
    if (const auto end = onEnd) Guarded(end);
    if (waiters) waiters->Complete();
}

Task<> Motion::Wait() {
    if (IsAlive()) {
        if (!m_Waiters) m_Waiters.emplace();
        return m_Waiters->Wait();
    }
    Source<> over;
    m_State == State::Cancelled ? over.Cancel() : over.Complete();
    return over.Wait();
}

void Runner::Add(const std::shared_ptr<Motion>& motion) {
    if (motion->m_Nested) return;
    if (std::exchange(motion->m_Listed, true)) std::find(m_Motions.begin(), m_Motions.end(), motion)->reset();
    motion->m_State = Motion::State::Playing;
    motion->UseClock(motion->m_Clock);
    m_Motions.push_back(motion);
    if (!m_EachFrame) m_EachFrame = Application::The().During(Phase::Tweens, [this] { Run(); });
}

std::vector<std::shared_ptr<Motion>> Runner::All(const std::function<bool(const Motion&)>& fits) const {
    std::vector<std::shared_ptr<Motion>> found;
    for (const auto& motion : m_Motions) {
        if (motion && !motion->m_Nested && motion->IsAlive() && fits(*motion)) found.push_back(motion);
    }
    return found;
}

void Runner::Run() {
    const Clock& clock = Application::The().Clock();
    const std::size_t count = m_Motions.size();
    for (std::size_t i = 0; i < m_Motions.size(); ++i) {
        const std::shared_ptr<Motion> motion = m_Motions[i];
        if (!motion || motion->m_Nested || !motion->IsAlive()) continue;
        if (motion->IsGone() || motion->token.Fired()) {
            motion->Stop(false);
            continue;
        }
        const Clock::Nanoseconds now = clock.Now(motion->m_Clock);
        const double passed = static_cast<double>(now - std::exchange(motion->m_Last, now)) * 1e-9 * speed;
        if (motion->m_State != Motion::State::Playing) continue;
        if (i < count) {
            motion->Advance(passed);
        } else if (motion->delay <= 0) {
            // Started by one of these: it shows its beginning before anything is drawn, and goes on in the next frame.
            if (i > count + 1000) break;
            motion->Guarded([&] { motion->Seek(motion->m_Time); });
        }
    }
    std::erase_if(m_Motions, [](const std::shared_ptr<Motion>& motion) {
        if (!motion) return true;
        const bool isForgotten =
            motion->m_State == Motion::State::Paused && motion.use_count() == 1 && !motion->m_Waiters;
        motion->m_Listed = !motion->m_Nested && motion->IsAlive() && !isForgotten;
        return !motion->m_Listed;
    });
    if (m_Motions.empty()) m_EachFrame.reset();
}

void Series::Put(double at, const std::shared_ptr<Motion>& motion) {
    motion->m_Nested = true;
    motion->loops = std::max(motion->loops, 1);
    Put(Item{at, motion, {}});
}

void Series::Put(double at, std::function<void()> call) {
    Put(Item{at, nullptr, std::move(call)});
}

void Series::Put(Item item) {
    m_LastStart = item.at;
    length = std::max(length, item.End());
    const auto behind = std::upper_bound(m_Items.begin(), m_Items.end(), item.at,
                                         [](double at, const Item& other) { return at < other.at; });
    m_Items.insert(behind, std::move(item));
}

void Series::Extend(double seconds) {
    m_LastStart = length;
    length += seconds;
}

bool Series::IsGone() const {
    if (Motion::IsGone()) return true;
    // Without an owner it ends when nothing is left that it could move.
    bool moves = false;
    for (const Item& item : m_Items) {
        if (!item.motion) continue;
        if (!item.motion->IsGone()) return false;
        moves = true;
    }
    return moves && !hasOwner;
}

void Series::Show(double place) {
    place = std::clamp(place, 0.0, length);
    const double before = std::exchange(m_Place, place);
    if (place >= before) {
        for (std::size_t i = 0; i < m_Items.size() && m_Items[i].at <= place + Tolerance && IsAlive(); ++i) {
            if (!m_Items[i].passed) Forward(m_Items[i], place);
        }
    } else {
        for (std::size_t i = m_Items.size(); i > 0; --i) Back(m_Items[i - 1], place);
    }
}

void Series::Forward(Item& item, double place) {
    item.passed = place >= item.End() - Tolerance;
    if (!item.motion) {
        const auto call = item.call;  // it may put more into this list
        call();
        return;
    }
    const std::shared_ptr<Motion> motion = item.motion;
    if (motion->m_Dropped) return;
    if (motion->IsGone()) return motion->Stop(false);
    const bool ends = item.passed;
    motion->m_State = State::Playing;
    motion->Seek(ends ? motion->Total() : std::max(place - item.at, 0.0));
    motion->TellUpdate();
    if (ends && motion->IsAlive()) motion->Finish();
}

void Series::Back(Item& item, double place) {
    if (!item.motion) {
        if (item.passed && place < item.at) {
            item.passed = false;
            const auto call = item.call;
            call();
        }
        return;
    }
    if (place >= item.End() || (!item.passed && item.motion->m_Time <= 0) || item.motion->m_Dropped) return;
    item.passed = false;
    item.motion->Seek(std::max(place - item.at, 0.0));
}

void Series::Reset() {
    for (std::size_t i = m_Items.size(); i > 0; --i) {
        if (m_Items[i - 1].motion) m_Items[i - 1].motion->Rewind();
        m_Items[i - 1].passed = false;
    }
    m_Place = 0;
}

void Series::Stopped(bool cancel) {
    for (std::size_t i = 0; i < m_Items.size(); ++i) {
        if (m_Items[i].motion && !m_Items[i].passed) m_Items[i].motion->Release(cancel);
    }
}

}  // namespace engine::motion
