#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Alarm.h"
#include "engine/core/Clock.h"
#include "engine/core/Handle.h"
#include "engine/math/Vector.h"
#include "engine/motion/Clip.h"

namespace engine {

class ClipRunner;
class Object;

/// A component beside the animator that hears the events inside clips.
struct ClipListener {
    virtual ~ClipListener() = default;
    virtual void OnClipEvent(const std::string& name) = 0;
};

/// A component beside the animator that knows the poses of clips itself: a puppet.
struct ClipPoser {
    virtual ~ClipPoser() = default;
    /// Seconds since it began; those of a looping clip go on past its length.
    virtual void Show(std::string_view clip, float time) = 0;
};

/// One clip as it runs on an object and its children, by a clock. The animator and the clip player are made of it.
///
/// What any clip of the controller changes is written at each step that is seen, from where the parts stood at the
/// first one; all else on them is free for others.
class ClipRun {
public:
    explicit ClipRun(std::function<void()> step) : m_Step(std::move(step)) {}

    void Use(Object& object, std::shared_ptr<const AnimationController> controller);
    const std::shared_ptr<const AnimationController>& Controller() const { return m_Controller; }

    /// From now on the given step is called in frames; it lets the clip `Go` on. Frames in which nobody would notice
    /// anything are left out.
    void Start();
    /// Leaves all as it stands now.
    void Halt();
    /// The same where nobody sees how it is left, and all begins anew when somebody does.
    void Drop();
    bool IsRunning() const { return m_Runner; }
    /// There is something new to do: the step is called in the next frame.
    void Wake();

    float Speed() const { return m_Speed; }
    void SetSpeed(float speed);
    TimeKind Clock() const { return m_Clock; }
    void UseClock(TimeKind clock);

    /// Null for the parts at rest.
    void Begin(const AnimationClip* clip, double time = 0);
    /// Shows the present moment and calls the events on the way to it. An event may end or destroy all of this.
    void Go();

    const AnimationClip* Clip() const { return m_Clip; }
    /// Since it began; grows past the length.
    double Time() const { return m_Time + Passed(); }
    /// Past its end, which a looping clip never is.
    bool HasEnded() const;

private:
    friend class ClipRunner;

    struct Moment {
        Vector3 offset, angles, size{1, 1, 1};
        std::optional<engine::Color> color;
        std::optional<float> opacity;
        const std::string* sprite = nullptr;
    };
    struct Part {
        Ref<Object> object;
        unsigned touched = 0;  // which properties any clip changes, a bit each
        Vector3 position, scale;
        Quaternion rotation;
        engine::Color color;
        float opacity = 1;
        std::string sprite;
        Moment now;

        void TakeRest();
        void Write();
        template <class... Properties>
        bool Touches(Properties... properties) const {
            return (touched & ((1u << static_cast<unsigned>(properties)) | ...)) != 0;
        }
    };

    /// Seconds on the clip since it last moved.
    double Passed() const;
    void Move();
    void Step();
    /// The place on the clip where something happens next that others notice.
    double Next() const;
    void Bind();
    void CallEvents(double from, double to);
    void Show();
    /// Shows what was left out while nobody looked.
    void CatchUp();

    Ref<Object> m_Object;
    std::shared_ptr<const AnimationController> m_Controller;
    bool m_Bound = false;
    std::vector<Part> m_Parts;
    std::vector<std::vector<std::size_t>> m_PartsOfClip;  // for each clip, for each of its parts
    const AnimationClip* m_Clip = nullptr;
    double m_Time = 0;
    double m_Called = 0;   // events up to here have been called
    unsigned m_Begun = 0;  // how many clips have begun: an event may begin another
    bool m_IsNew = true;   // the clip has begun and not gone on yet

    const std::function<void()> m_Step;
    ClipRunner* m_Runner = nullptr;  // while it runs
    float m_Speed = 1;
    TimeKind m_Clock = TimeKind::Game;
    engine::Clock::Nanoseconds m_Last = 0;
    bool m_IsDue = false;  // the next step has something to do
    Alarm m_Next{[this] { Wake(); }};
};

}  // namespace engine
