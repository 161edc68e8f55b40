#include "engine/motion/Motion.h"

#include <algorithm>
#include <limits>
#include <string>

#include "engine/core/Application.h"
#include "engine/core/Log.h"
#include "engine/draw/Screen.h"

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
    if (!onUpdate) return;
    const auto update = onUpdate;
    update();
}

void Motion::Advance(double seconds, bool isSeen) {
    const double time = m_Time + seconds, total = Total();
    const bool ends = time >= total - Tolerance;
    m_Lags = isForShow && !isSeen && m_Begun && !ends;
    if (m_Lags) {
        m_Time = time;
        return;
    }
    Guarded([&] {
        Seek(ends ? total : time);
        if (m_State == State::Playing) TellUpdate();
    });
    if (m_State == State::Playing && ends) Finish();
}

void Motion::CatchUp() {
    if (!IsAlive() || !std::exchange(m_Lags, false) || IsGone()) return;
    Guarded([this] { Seek(m_Time); });
}

void Motion::Seek(double time) {
    m_Time = time;
    if (time < delay) {
        if (m_Begun) Reset();
        return;
    }
    if (!m_Begun) {
        m_Begun = true;
        Begin();
    }
    if (length < ShortestPass) {
        Show(1);
        return;
    }
    const double passes = (time - delay) / length;
    int pass = static_cast<int>(std::min(passes, 2e9));
    if (loops > 0) pass = std::min(pass, loops - 1);
    m_Pass = std::max(m_Pass, pass - 1);
    for (; m_Pass < pass; ++m_Pass) {
        ShowEased(yoyo && m_Pass % 2 ? 0 : 1);
        if (!yoyo) Reset();
    }
    m_Pass = pass;
    const double done = std::min(passes - pass, 1.0);
    ShowEased(yoyo && pass % 2 ? 1 - done : done);
}

void Motion::ShowEased(double done) {
    const auto time = static_cast<float>(done);
    Show(curve ? curve->At(time) : Eased(ease, time));
}

void Motion::Rewind() {
    if (m_Begun && !IsGone()) Reset();
    m_Pass = 0;
    m_Time = 0;
    m_HasRun = false;
    m_State = State::Paused;  // also after its end: it can be awaited before it plays again
}

void Motion::Pause() {
    if (m_State != State::Playing) return;
    CatchUp();
    m_State = State::Paused;
}

void Motion::Complete() {
    if (!IsAlive()) return;
    const int passes = loops;
    if (loops <= 0) loops = m_Pass + 1;
    Guarded([&] {
        if (!IsGone()) Seek(Total());
    });
    loops = passes;
    if (IsAlive()) Finish();
}

void Motion::Stop(bool cancel) {
    m_Dropped = m_Nested;
    CatchUp();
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

void Runner::Attached() {
    m_EachFrame = Application::The().During(Phase::Tweens, [this] { Run(); });
}

void Runner::Add(const std::shared_ptr<Motion>& motion) {
    if (motion->m_Nested) return;
    if (std::exchange(motion->m_Listed, true)) std::find(m_Motions.begin(), m_Motions.end(), motion)->reset();
    motion->m_State = Motion::State::Playing;
    motion->UseClock(motion->m_Clock);
    m_Motions.push_back(motion);
    m_EachFrame->SetIdle(false);
}

void Runner::Show() {
    for (std::size_t i = 0; i < m_Motions.size(); ++i) {
        if (m_Motions[i]) m_Motions[i]->CatchUp();
    }
}

void Runner::Run() {
    const Clock& clock = Application::The().Clock();
    const bool isSeen = Screen::IsSeen();
    const std::size_t count = m_Motions.size();
    bool allPlay = true;
    for (std::size_t i = 0; i < m_Motions.size(); ++i) {
        Motion* const motion = m_Motions[i].get();  // the list keeps it until all have gone on
        allPlay = allPlay && motion && !motion->m_Nested && motion->m_State == Motion::State::Playing;
        if (!motion || motion->m_Nested || !motion->IsAlive()) continue;
        if (motion->IsGone() || motion->token.Fired()) {
            motion->Stop(false);
            continue;
        }
        const Clock::Nanoseconds now = clock.Now(motion->m_Clock);
        const double passed = static_cast<double>(now - std::exchange(motion->m_Last, now)) * 1e-9 * speed;
        if (motion->m_State != Motion::State::Playing) continue;
        if (i < count) {
            motion->Advance(passed, isSeen);
        } else if (motion->delay <= 0) {
            // Started by one of these: it shows its beginning before anything is drawn, and goes on in the next frame.
            if (i > count + 1000) break;
            motion->Guarded([&] { motion->Seek(motion->m_Time); });
        }
    }
    if (allPlay) return;  // who ended in this step leaves in the next one
    std::erase_if(m_Motions, [](const std::shared_ptr<Motion>& motion) {
        if (!motion) return true;
        const bool isForgotten =
            motion->m_State == Motion::State::Paused && motion.use_count() == 1 && !motion->m_Waiters;
        if (!motion->m_Nested && motion->IsAlive() && !isForgotten) return false;
        motion->m_Listed = false;
        return true;
    });
    m_EachFrame->SetIdle(m_Motions.empty());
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

bool Series::IsEmpty() const {
    bool moves = false;
    for (const Item& item : m_Items) {
        if (!item.motion) continue;
        if (!item.motion->IsGone()) return false;
        moves = true;
    }
    return moves;
}

void Series::Show(float done) {
    const double place = std::clamp(length * done, 0.0, length);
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
    if (!item.motion->IsGone()) item.motion->Seek(std::max(place - item.at, 0.0));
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
