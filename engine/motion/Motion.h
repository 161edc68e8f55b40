#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "engine/core/Clock.h"
#include "engine/core/Flow.h"
#include "engine/core/Handle.h"
#include "engine/motion/Curve.h"
#include "engine/motion/Ease.h"
#include "engine/scene/Component.h"

namespace engine {
class Turn;
}

/// What stands behind the handles `Tween` and `Sequence`. Only engine/motion uses it.
namespace engine::motion {

/// A change that takes time: it can be put to any moment of its own time and shows there.
class Motion : public std::enable_shared_from_this<Motion> {
public:
    enum class State { Playing, Paused, Ended, Cancelled };

    virtual ~Motion() = default;

    Ref<Tracked> owner;
    bool hasOwner = false;
    int id = 0;
    double delay = 0, length = 0;
    int loops = 1;  // 0 or less: endless
    bool yoyo = false;
    Ease ease = Ease::OutQuad;
    std::optional<Curve> curve;  // in its place
    bool relative = false;
    bool isForShow = false;
    CancelToken token;
    std::function<void()> onUpdate, onEnd;

    State Now() const { return m_State; }
    TimeKind Clock() const { return m_Clock; }
    void UseClock(TimeKind clock);
    bool IsAlive() const { return m_State == State::Playing || m_State == State::Paused; }
    bool IsGone() const { return hasOwner ? !owner : IsEmpty(); }
    double Total() const;

    /// Goes on by that much. Errors of callbacks end it.
    void Advance(double seconds, bool isSeen);
    /// Shows what was left out while nobody looked.
    void CatchUp();
    /// Shows that moment, with all that lies between it and the last one. Only for those that aren't gone.
    void Seek(double time);
    void Rewind();
    void Pause();
    /// Stands at its end: there is nothing left to play.
    bool HasRun() const { return m_HasRun; }
    /// Shows its end; an endless one, the end of its present pass.
    void Complete();
    /// Ends it where it stands. Whoever awaits it goes on, or is cancelled.
    void Stop(bool cancel);
    void Finish();
    Task<> Wait();

protected:
    /// Takes the start values; called once, when it first runs.
    virtual void Begin() {}
    /// Shows one pass as if so much of it were done, from 0 to 1. Some eases go a little beyond both.
    virtual void Show(float done) = 0;
    /// Goes back to the beginning of a pass, without callbacks.
    virtual void Reset() = 0;
    virtual void Stopped(bool cancel) {}
    /// Nothing is left that it could change.
    virtual bool IsEmpty() const { return false; }

private:
    friend class Runner;
    friend class Series;

    template <class Work>
    void Guarded(const Work& work);
    void TellUpdate();
    void ShowEased(double done);
    void Release(bool cancel);

    State m_State = State::Playing;
    TimeKind m_Clock = TimeKind::Game;
    bool m_Listed = false;   // the runner knows it
    bool m_Nested = false;   // a sequence moves it
    bool m_Dropped = false;  // that sequence leaves it alone
    bool m_Begun = false;
    bool m_HasRun = false;
    bool m_Lags = false;  // it goes on, but doesn't show it
    int m_Pass = 0;
    double m_Time = 0;
    engine::Clock::Nanoseconds m_Last = 0;
    std::optional<Source<>> m_Waiters;
};

/// Steps all motions of the application, in the order in which they were started.
class Runner : public FrameworkComponent {
public:
    /// Also moves one that was paused or has ended behind all others.
    void Add(const std::shared_ptr<Motion>& motion);
    /// Those that run or are paused, and fit.
    template <class Fits>
    std::vector<std::shared_ptr<Motion>> All(const Fits& fits) const {
        std::vector<std::shared_ptr<Motion>> found;
        for (const auto& motion : m_Motions) {
            if (motion && !motion->m_Nested && motion->IsAlive() && fits(*motion)) found.push_back(motion);
        }
        return found;
    }
    /// Puts all where a picture would show them now.
    void Show();

    float speed = 1;

    void Attached() override;

private:
    void Run();

    std::vector<std::shared_ptr<Motion>> m_Motions;
    std::shared_ptr<Turn> m_EachFrame;
};

/// Motions and calls one after the other or side by side.
class Series : public Motion {
public:
    void Put(double at, const std::shared_ptr<Motion>& motion);
    void Put(double at, std::function<void()> call);
    void Extend(double seconds);
    double LastStart() const { return m_LastStart; }

protected:
    void Show(float done) override;
    void Reset() override;
    void Stopped(bool cancel) override;
    bool IsEmpty() const override;

private:
    struct Item {
        double at;
        std::shared_ptr<Motion> motion;  // or
        std::function<void()> call;
        bool passed = false;

        double End() const { return at + (motion ? motion->Total() : 0); }
    };
    void Put(Item item);
    void Forward(Item& item, double place);
    void Back(Item& item, double place);

    std::vector<Item> m_Items;  // by their start
    double m_LastStart = 0;
    double m_Place = 0;
};

}  // namespace engine::motion
